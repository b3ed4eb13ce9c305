import { pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { refuse } from '../../protocol'
import { unsigned, type Area } from '../../routes'
import { idsAfter, timeText } from '../../state/basics'
import { isIdNumber } from '../../state/wallet'

/** Paying with the member code, for which the first member has signed. */
const area: Area = ({ content, members, notices, wallet }) => {
  const nextReceipt = idsAfter(7200202600000)
  wallet.of(members.first).signing = { bankName: '岚城银行储蓄卡', bankCardNo: '6217000010014821' }
  content.addAdverts('QRCODE_PAY_SUCCESS', { imgUrl: pictured('wallet/adverts/season'), linkUrl: SEASON })

  return {
    'GET /mallapi/unionpay/querySign': ({ member }) => {
      const { signing } = wallet.of(member())
      return signing ? { signStatus: '1', ...signing } : { signStatus: '-1' }
    },

    'POST /mallapi/unionpay/identity': ({ member, body, call }) => {
      if (!body.deviceID) refuse('缺少设备信息')
      if (!body.username || body.userName !== body.username || !isIdNumber(body.cardID))
        refuse('姓名与身份证号不匹配')
      return `http://${call.headers.host}/cfshop-h5/bank/sign.html?ticket=${wallet.newTicket(member())}`
    },

    'POST /mallapi/unionpay/cardManage': ({ member, body, call }) => {
      if (!body.deviceID) refuse('缺少设备信息')
      if (!wallet.of(member()).signing) refuse('您还没有开通一码付')
      return `http://${call.headers.host}/cfshop-h5/bank/cards.html?ticket=${wallet.newTicket(member())}`
    },

    /** A till charges the member whose code is on screen. */
    'GET /mallapi/demo/member-till': unsigned(({ query: { amount = '128', discount = '0' } }) => {
      const payer = members.all.find(notices.isListening) ?? refuse('请先出示会员码')
      const payment = {
        txnAmt: Math.round(Number(amount) * 100),
        discountAmount: Math.round(Number(discount) * 100),
        orderId: nextReceipt(),
        createTime: timeText(),
      }
      notices.send(payer, { notifyType: 'UNIONPAY', notifyContent: JSON.stringify(payment) })
      return payment
    }),
  }
}

export default area
