import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { giftCardShop } from '../../shops'

const SMS_TYPE = '1'

const passwords: Area = ({ members, payPasswords }) => ({
  'GET /mallapi/paypaymentuserpassword': ({ member }) => {
    const { password, ...settings } = payPasswords.of(member())
    return { ...settings, isActive: password ? '1' : '0', phone: member().phone, shopId: giftCardShop.id }
  },

  'POST /mallapi/paypaymentuserpassword': ({ member, body }) => {
    if (payPasswords.of(member()).password) refuse('您已设置过支付密码')
    payPasswords.set(member(), body.password)
  },

  'PUT /mallapi/paypaymentuserpassword': ({ member, body }) => {
    if (!payPasswords.of(member()).password) refuse('请先设置支付密码')
    payPasswords.set(member(), body.password)
  },

  'POST /mallapi/paypaymentuserpassword/passwordCheck': ({ member, body }) =>
    payPasswords.check(member(), body.password),

  'POST /mallapi/paypaymentuserpassword/check': ({ member, body }) => {
    if (body.phone !== member().phone) refuse('手机号与账号不符')
    members.checkCode(member().phone, SMS_TYPE, body.code)
  },

  'POST /mallapi/paypaymentuserpassword/confidentiality': ({ member, body }) => {
    payPasswords.check(member(), body.password)
    payPasswords.of(member()).isPasswordless = body.isPasswordless === '1' ? '1' : '0'
  },
})

export default passwords
