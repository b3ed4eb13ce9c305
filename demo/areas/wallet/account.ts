import { bankOf } from '../../bank/banks'
import { addresses, occupations } from '../../bank/lists'
import { pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { refuse } from '../../protocol'
import { unsigned, type Area } from '../../routes'
import { storeTime, timeText, yuan } from '../../state/basics'
import type { Member } from '../../state/members'
import { isCardNumber } from '../../state/wallet'
import { formOf } from '../../upload'

const OPENING = 'C01'
const SIGNING = 'wallet-path'

const DETAILS = ['districtCode', 'street', 'occupation', 'company']

/** Five top-ups and forty payments of last month, which leave nothing. */
function lastMonth() {
  const start = storeTime().subtract(1, 'month').startOf('month')
  const payments = Array.from({ length: 39 }, (_, index) => 12 + ((index * 7) % 27))
  payments.push(1000 - payments.reduce((sum, amount) => sum + amount))
  const entries = payments.map((amount) => ({ amount: -amount, description: '青禾百货 消费' }))
  for (const index of [0, 9, 18, 27, 36]) entries.splice(index, 0, { amount: 200, description: '银行卡转入' })
  return entries.map((entry, index) => ({
    ...entry,
    createTime: timeText(start.add(index * 14 + 9, 'hour').add(index * 7, 'minute')),
  }))
}

/** What the mall passes on to the bank that keeps the wallets. */
const area: Area = ({ content, members, wallet }) => {
  for (const { amount, description, createTime } of lastMonth())
    wallet.add(members.first, amount, description, { createTime })
  content.addAdverts('WALLET_PAGES', { imgUrl: pictured('wallet/adverts/season'), linkUrl: SEASON })
  content.addAdverts('WALLET_SUCCESS', { imgUrl: pictured('wallet/adverts/credit-card') })

  /** Only money from another bank's card needs a code. */
  const pathOf = (member: Member) => (bankOf(wallet.accountOf(member).tAcNo).isOwn ? '10' : '20')

  return {
    'GET /mallapi/purse/page': ({ user }) => {
      const account = user && wallet.of(user).account
      if (!account) return null
      const { openType, idNo, cifName, firstInnerFlag } = account
      return { openType, idNo, cifName, firstInnerFlag }
    },

    'GET /mallapi/purse/purse-accountQuery': ({ member }) => {
      if (!wallet.of(member()).account) return null
      const { mobilePhone, tAcNo, cifName } = wallet.accountOf(member())
      return {
        available_balance: wallet.balance(member()).toFixed(2),
        mobile_phone: mobilePhone,
        t_ac_no: tAcNo,
        cif_name: cifName,
      }
    },

    'GET /mallapi/purse/purse-cardBin': ({ query: { tAcNo } }) => {
      if (!tAcNo) return null
      if (!isCardNumber(tAcNo)) refuse('银行卡号有误，请核对')
      const { name, isOwn, isCredit } = bankOf(tAcNo)
      return { bank_name: name, card_type: String((isOwn ? 0 : 2) + (isCredit ? 1 : 0)) }
    },

    'GET /mallapi/purse/purse-phoneCode': ({ member, query: { mobilePhone, templateId } }) => {
      if (!member() || templateId !== OPENING) refuse('短信模板不存在')
      members.sendCode(mobilePhone, OPENING, 6)
      return { message_task_id: `SMS${Date.now()}` }
    },

    'GET /mallapi/purse/purse-generateRand': ({ member }) => wallet.newRandom(member()),

    /** The bank sends the code for the signing at once. */
    'GET /mallapi/purse/purse-bankInnerPathQuery': ({ member }) => {
      const path = pathOf(member())
      if (path === '20') members.sendCode(wallet.accountOf(member()).mobilePhone, SIGNING, 6)
      return { best_path: path }
    },

    'GET /mallapi/purse/purse-bankInnerpathSign': ({ member, query: { bankInnerPath, messageCode } }) => {
      const account = wallet.accountOf(member())
      if (bankInnerPath !== pathOf(member())) refuse('签约路径有误')
      if (bankInnerPath === '20') members.checkCode(account.mobilePhone, SIGNING, messageCode)
      account.firstInnerFlag = '1'
    },

    'POST /mallapi/purse/purse-acnoTrsJnlQuery': ({ member, body }) => {
      const { yearMonth, beginNumber, queryNumber } = body as Record<string, string | number>
      wallet.accountOf(member())
      const entries = wallet
        .ledger(member())
        .filter(({ createTime }) => createTime.replace('-', '').startsWith(String(yearMonth)))
        .toSorted((a, b) => b.createTime.localeCompare(a.createTime))
      const first = Number(beginNumber) - 1
      return {
        total_count: String(entries.length),
        list: entries
          .slice(first, first + Number(queryNumber))
          .map(({ amount, description, createTime }) => ({
            payee_op_bank_no: description,
            trans_time: createTime.replace(/\D/g, ''),
            amount: yuan(amount).toFixed(2),
          })),
      }
    },

    'GET /mallapi/purseUser/page': ({ member }) => wallet.of(member()).review ?? null,

    /** The bank looks at the ID photos. It never likes the first ones. */
    'POST /mallapi/purseUser/authentication': unsigned(async ({ member, call }) => {
      const record = wallet.of(member())
      wallet.accountOf(member())
      const form = await formOf(call)
      const photos = ['idAPath', 'idBPath'].map((name) => form?.get(name))
      const arePictures = photos.every(
        (photo) => photo && typeof photo !== 'string' && photo.type.startsWith('image/'),
      )
      if (!arePictures) return { code: '1', msg: '请上传身份证正反面照片' }
      if (!record.hasFailedReview) {
        record.hasFailedReview = true
        return { code: '1', msg: '照片反光，请在光线均匀处重新拍摄' }
      }
      record.review = { status: '1', createTime: timeText() }
      return { code: '0', msg: '' }
    }),

    /** "N": nothing is left to be told. */
    'GET /mallapi/purse/purse-custInfoCheck': ({ member }) => {
      const flag = wallet.of(member()).details ? 'N' : 'Y'
      return { occupation_flag: flag, company_flag: flag, addr_flag: flag }
    },

    'GET /mallapi/purse/purse-addrList': () => ({ list: addresses }),
    'GET /mallapi/purse/purse-occupationList': () => ({ list: occupations }),

    'POST /mallapi/purse/purse-custInfoMainten': ({ member, body }) => {
      wallet.accountOf(member())
      if (!DETAILS.every((field) => body[field])) refuse('请完善个人信息')
      wallet.of(member()).details = body
    },
  }
}

export default area
