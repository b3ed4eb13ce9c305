import { randomInt } from 'node:crypto'
import { refuse } from '../../protocol'
import { unsigned, type Area } from '../../routes'
import { idsAfter, timeText } from '../../state/basics'

/** The member code, and one-code pay, for which only the first member has signed. */
const area: Area = ({ members, notices }) => {
  const nextReceipt = idsAfter(7200202600000)

  return {
    'GET /mallapi/userinfo/getCardList': ({ member }) => {
      const code = `${member().erpCardno}${randomInt(1e5, 1e6)}`
      return JSON.stringify({
        vipCardMessageList: [{ qrcode: `QH${code}`, barcode: code, cust_type: member().erpCustType }],
      })
    },

    'GET /mallapi/unionpay/querySign': ({ member }) =>
      member() === members.first
        ? { signStatus: '1', bankName: '岚城银行储蓄卡', bankCardNo: '6200000000004821' }
        : { signStatus: '-1' },

    'POST /mallapi/unionpay/cardManage': ({ member, body, call }) => {
      if (!member() || !body.deviceID) refuse('缺少设备信息')
      return `http://${call.headers.host}/cfshop-h5/agreement/wallet.html`
    },

    /** A till charges the member whose code is on screen. */
    'GET /mallapi/demo/member-till': unsigned(({ query: { amount = '128' } }) => {
      const payer = members.all.find(notices.isListening) ?? refuse('请先出示会员码')
      const txnAmt = Math.round(Number(amount) * 100)
      const payment = { txnAmt, discountAmount: 0, orderId: nextReceipt(), createTime: timeText() }
      notices.send(payer, { notifyType: 'UNIONPAY', notifyContent: JSON.stringify(payment) })
      return payment
    }),
  }
}

export default area
