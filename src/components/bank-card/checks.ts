import { checkForm } from '@/composables/form-checks'
import type { BankCardForm } from '@/store/bank-card'

/** Whether the form is complete. It says what is missing first; the bank checks the rest. */
export const checkBankCard = ({ cifName, idNo, tAcNo, mobilePhone, messageCode }: BankCardForm) =>
  checkForm(
    { failsIf: !cifName, message: '请输入中文姓名' },
    { failsIf: !idNo, message: '请输入身份证号' },
    { failsIf: !tAcNo, message: '请输入银行卡号' },
    { failsIf: !mobilePhone, message: '请输入正确的手机号码' },
    { failsIf: !messageCode, message: '请输入手机号码验证码' },
  )
