import { refuse } from '../protocol'
import type { Area } from '../routes'

const AGREEMENT = 'wallet-agreement'

/** Wallet change can pay once its owner has confirmed an SMS code. */
const walletAgreement: Area = ({ members, wallet }) => ({
  'GET /mallapi/purse/signAgreementPayment': ({ member }) => {
    const { id, phone, nickName } = member()
    members.sendCode(phone, AGREEMENT, 6)
    return {
      oritranFlow: `F${id}`,
      accountNo: `62${phone}`,
      accountName: nickName,
      certType: '01',
      certNo: `C${id}`,
      phoneToken: `T${id}`,
    }
  },

  'POST /mallapi/purse/authorizeAgreementPayment': ({ member, body }) => {
    const { id, phone } = member()
    if (body.mobileNo !== phone || body.oritranFlow !== `F${id}`) refuse('签约信息有误')
    members.checkCode(phone, AGREEMENT, body.phoneverCode)
    wallet.of(member()).purseStatus = '2'
  },
})

export default walletAgreement
