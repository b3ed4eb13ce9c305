import { bankOf } from '../../bank/banks'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import { StoreResponse, type Area } from '../../routes'
import { LEAST_AMOUNT, type Withdrawal, type WithdrawAccount } from '../../state/commissions'
import type { Member } from '../../state/members'

const SMS_TYPE = '1'
const TO_CARD = '1'

/** The account that an affiliate has typed in, or nothing when the money goes to the bound one. */
function typedAccount({ paymentDetail, bankName, remarks }: Record<string, unknown>): Partial<Withdrawal> {
  if (paymentDetail === undefined) return {}
  const [bankCardNo] = /\d{16,19}/.exec(String(paymentDetail).replace(/(\d)\s+(?=\d)/g, '$1')) ?? []
  if (!bankCardNo) refuse('请填写姓名和正确的银行卡号')
  return {
    paymentDetail: String(paymentDetail),
    bankCardNo,
    bankName: String(bankName || bankOf(bankCardNo).name),
    remarks: String(remarks ?? ''),
  }
}

const area: Area = ({ commissions, members, payPasswords }) => {
  const accountRecord = (member: Member, account: WithdrawAccount) => ({
    id: account.id,
    bankCardNo: account.bankCardNo,
    bankName: account.bankName,
    examineStatus: commissions.reviewOf(account),
    existsPassWord: Boolean(payPasswords.of(member).password),
  })

  const withdrawalRecord = ({
    paidAt: _paidAt,
    takes: _takes,
    isReported: _isReported,
    ...record
  }: Withdrawal) => ({
    ...record,
    applyAmount: record.applyAmount.toFixed(2),
    userWithdrawStatus: record.status,
    withdrawType: TO_CARD,
    paymentMethod: TO_CARD,
  })

  return {
    'GET /mallapi/userwithdrawbankaccount/getUserWithdrawBankAccount': ({ member }) => {
      const { account } = commissions.of(member())
      return account ? accountRecord(member(), account) : null
    },

    'POST /mallapi/userwithdrawbankaccount/saveOrUpdateWithdrawBankAccount': ({ member, body }) => {
      const { userName, cardId, phone, bankCardNo, code } = body as Record<string, string>
      members.checkCode(phone, SMS_TYPE, code)
      const { name: bankName } = bankOf(String(bankCardNo))
      return accountRecord(
        member(),
        commissions.bind(member(), { userName, cardId, phone, bankCardNo, bankName }),
      )
    },

    /** The bank's own refusal comes as a message of a call that succeeded. */
    'DELETE /mallapi/userwithdrawbankaccount/:id': ({ member, params }) => {
      const isPaying = commissions.of(member()).withdrawals.some(({ status }) => status === '0')
      if (isPaying)
        return new StoreResponse(200, { code: 0, msg: '您有一笔提现正在处理，暂时不能解绑', data: null })
      commissions.unbind(member(), params.id)
    },

    /** Reports the latest withdrawal while it is running, and once more when it has ended. */
    'GET /mallapi/userwithdrawbankaccount/getBankDistributionTotalAmount': ({ member }) => {
      const { account, withdrawals } = commissions.of(member())
      const [latest] = withdrawals as (Withdrawal | undefined)[]
      const reported = latest?.isReported ? undefined : latest
      if (reported && reported.status !== '0') reported.isReported = true
      return {
        commissionTotalAmount: commissions.sums(member()).withdrawable.toFixed(2),
        commissionMinAmount: LEAST_AMOUNT,
        userWithdrawStatus: reported?.status ?? '',
        applyAmount: reported?.applyAmount.toFixed(2),
        reason: reported?.status === '0' ? '银行正在处理，预计2-3个工作日到账' : reported?.verifyDetail,
        userWithdrawBankAccount: account && { bankCardNo: account.bankCardNo, bankName: account.bankName },
      }
    },

    'POST /mallapi/userwithdrawrecord': ({ member, body }) =>
      withdrawalRecord(commissions.withdraw(member(), Number(body.applyAmount), typedAccount(body))),

    'PUT /mallapi/userwithdrawrecord': ({ member, body }) =>
      withdrawalRecord(commissions.change(member(), body.id, Number(body.applyAmount), typedAccount(body))),

    'GET /mallapi/userwithdrawrecord/page': ({ member, query: { userWithdrawStatus, ...page } }) =>
      pageOf(
        commissions
          .of(member())
          .withdrawals.filter(({ status }) => !userWithdrawStatus || status === userWithdrawStatus)
          .map(withdrawalRecord),
        page,
      ),

    'GET /mallapi/userwithdrawrecord/:id': ({ member, params }) => {
      const found = commissions.of(member()).withdrawals.find(({ id }) => id === params.id)
      return found ? withdrawalRecord(found) : null
    },
  }
}

export default area
