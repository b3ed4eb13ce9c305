import { shallowRef } from 'vue'
import { UNIT, type InvoiceHead, type InvoiceTitle, type InvoiceType, type UnitDetails } from '@/api/invoices'
import { useForm } from '@/composables/form'
import { checkForm } from '@/composables/form-checks'
import { useSubmit } from '@/composables/submit'
import { validateEmail, validateMobile } from '@/utils/validate'
import { useRegister } from './register'
import { unitDetailsOf } from './titles'

export type InvoiceFields = Required<InvoiceTitle>

/** Whom an invoice is for. `submit` checks the fields, and `toConfirm` then holds what the member is to confirm. */
export function useInvoiceForm({ badPhone = '请先输入正确手机号码哦~' } = {}) {
  const form = useForm<InvoiceFields>(
    { invoiceType: UNIT, invoiceTitle: '', notifyPhone: '', email: '', ...unitDetailsOf() },
    '',
    { isSecret: true },
  )
  const toConfirm = shallowRef<InvoiceTitle>()
  const register = useRegister(form)

  /** A saved title is complete. One that was just found in the register is only a name. */
  function takeTitle(head: InvoiceHead) {
    Object.assign(form, unitDetailsOf(head))
    form.invoiceTitle = head.invoiceTitle ?? ''
    if (head.id === undefined && form.invoiceTitle) void register.lookUp(form.invoiceTitle)
  }

  function toggleType(type: InvoiceType) {
    if (type === form.invoiceType) return
    form.invoiceType = type
    takeTitle({ invoiceTitle: '' })
  }

  const { busy, submit } = useSubmit(async () => {
    if (!(await register.settled())) return
    const { invoiceType, invoiceTitle, notifyPhone, email } = form
    const isValid = checkForm(
      { failsIf: !invoiceTitle.trim(), message: '抬头名称不能为空哦~' },
      { failsIf: !validateMobile(notifyPhone), message: badPhone },
      { failsIf: email !== '' && !validateEmail(email), message: '电子邮箱格式不正确哦~' },
    )
    if (!isValid) return
    const unit: Partial<UnitDetails> = invoiceType === UNIT ? unitDetailsOf(form) : {}
    toConfirm.value = { invoiceType, invoiceTitle: invoiceTitle.trim(), notifyPhone, email, ...unit }
  })

  return { form, toConfirm, takeTitle, toggleType, busy, submit }
}
