import { createDecipheriv, createHash } from 'node:crypto'
import { refuse } from '../protocol'
import type { Area } from '../routes'

const MOBILE = /^1[3-9]\d{9}$/

/** What an SMS code is for. */
const SIGN_IN = '1'
const REGISTER = '2'
const NEW_PASSWORD = '4'

/** The phone's own number, which travels encrypted. */
function decryptNumber(text: string, passphrase: string) {
  try {
    const [vector, cipher] = text.split(':').map((part) => Buffer.from(part, 'base64'))
    const key = createHash('sha256').update(passphrase).digest('hex').slice(0, 32)
    const decipher = createDecipheriv('aes-256-cbc', key, vector)
    return Buffer.concat([decipher.update(cipher), decipher.final()]).toString()
  } catch {
    refuse('一键登录失败，请使用验证码登录')
  }
}

const users: Area = ({ members }, env) => ({
  'GET /mallapi/userinfo': ({ user }) => user && members.signIn(user),

  'GET /mallapi/phone/code': ({ query: { phone, type, codeSize } }) => {
    if (!MOBILE.test(phone)) refuse('手机号码格式错误')
    const isKnown = members.ofPhone(phone) !== undefined
    if (type === REGISTER && isKnown) refuse('该手机号已注册，请直接登录')
    if (type === NEW_PASSWORD && !isKnown) refuse('该手机号尚未注册')
    members.sendCode(phone, type, Number(codeSize) || undefined)
  },

  'POST /mallapi/userinfo/phone/login': ({ body }) => {
    const phone = String(body.phone)
    members.checkCode(phone, SIGN_IN, body.code)
    return members.enter(phone)
  },

  'POST /mallapi/userinfo/login': ({ body }) =>
    members.enterByPassword(String(body.phone), String(body.password)),

  'POST /mallapi/userinfo/phone/autologin': ({ body }) =>
    members.enter(decryptNumber(String(body.encryptedData), env.VITE_NUMBER_PASSPHRASE)),

  /** Makes an account, and gives one that there is a new password; the code says which. */
  'POST /mallapi/userinfo/register': ({ body }) => {
    const phone = String(body.phone)
    members.checkCode(phone, members.ofPhone(phone) ? NEW_PASSWORD : REGISTER, body.code)
    members.setPassword(phone, String(body.password))
  },

  'GET /mallapi/wxuser/config': () => ({
    selfLimitDay: 7,
    platWxCustomerUrl: 'https://chat.qinghe.example/service',
  }),

  'POST /mallapi/userinfo/logout': ({ member }) => members.signOut(member()),

  'POST /mallapi/userinfo/accountCancel': ({ member, body }) => {
    members.checkCode(member().phone, SIGN_IN, body.code)
    members.cancel(member())
  },

  'GET /mallapi/userinfo/getGiftList': () => [],
})

export default users
