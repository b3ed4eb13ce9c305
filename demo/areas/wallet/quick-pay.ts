import { bankOf, QUICK_PAY_BANKS } from '../../bank/banks'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { idsAfter } from '../../state/basics'
import { isCardNumber, isIdNumber } from '../../state/wallet'

const BINDING = 'quick-pay'
const DEBIT = '1'
const CREDIT = '2'

/** Debit cards that pay without the bank's own page. */
const area: Area = ({ members, wallet }) => {
  const nextId = idsAfter(88000000)
  const bankNamed = (name: string) => QUICK_PAY_BANKS.find((bank) => bank.name === name)

  /** The app sends the same body twice; only the second time with the SMS code. */
  function check({ accountNo, accountName, certNo }: Record<string, unknown>) {
    if (!isCardNumber(accountNo)) refuse('银行卡号有误，请核对')
    if (!accountName || !isIdNumber(certNo)) refuse('姓名或证件号有误')
    const { name, isCredit } = bankOf(String(accountNo))
    if (isCredit) refuse('暂不支持信用卡')
    return bankNamed(name) ?? refuse('暂不支持该银行')
  }

  return {
    'GET /mallapi/payBankCard/getCardDetail/:number': ({ params: { number } }) => {
      if (!isCardNumber(number)) refuse('银行卡号有误，请核对')
      const { name, isCredit } = bankOf(number)
      return { id: bankNamed(name)?.id, bankName: name, cardType: isCredit ? CREDIT : DEBIT }
    },

    'POST /mallapi/payBankCard/bindBankCard': ({ member, body }) => {
      check(body)
      members.sendCode(String(body.mobileNo), BINDING, 6)
      return { phoneToken: `T${member().id}`, oritranFlow: `F${body.accountNo}` }
    },

    'POST /mallapi/payBankCard/authorizeBankCard': ({ member, body }) => {
      const { name, art } = check(body)
      if (body.phoneToken !== `T${member().id}` || body.oritranFlow !== `F${body.accountNo}`)
        refuse('签约信息有误')
      members.checkCode(String(body.mobileNo), BINDING, body.phoneverCode)
      const cards = wallet.of(member()).quickPayCards
      if (cards.some(({ accountNo }) => accountNo === body.accountNo)) refuse('该银行卡已添加')
      cards.push({
        id: nextId(),
        bankName: name,
        accountNo: String(body.accountNo),
        bankLogo: pictured(`wallet/banks/${art}`),
      })
    },

    'GET /mallapi/paybank/getPayBank': () => [
      ...QUICK_PAY_BANKS.map(({ id, name, art, limit }) => ({
        id,
        cardType: DEBIT,
        bankName: name,
        bankLogo: pictured(`wallet/banks/${art}`),
        debitCardLimit: limit,
      })),
      {
        id: '8804',
        cardType: CREDIT,
        bankName: '岚城银行',
        bankLogo: pictured('wallet/banks/lancheng'),
        creditCardLimit: '单笔 5000 元',
      },
    ],

    'GET /mallapi/paybankaccount/getPaybankaccount': ({ member }) => wallet.of(member()).quickPayCards,
  }
}

export default area
