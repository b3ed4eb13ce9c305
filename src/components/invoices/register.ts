import { ref, watch } from 'vue'
import { attempt } from '@/api/errors'
import { getInvoiceTitleInfoApi, type InvoiceHead, type UnitDetails } from '@/api/invoices'
import { unwrap } from '@/api/request'
import { unitDetailsOf } from './titles'

/** Completes a form with what the tax register knows of the company that it names. */
export function useRegister(form: InvoiceHead) {
  /** The title that is being looked up. */
  const sought = ref<string>()
  /** Whether the look-up is still needed: not if the user has changed the title, or typed a tax number. */
  const isAwaited = () =>
    sought.value !== undefined && form.invoiceTitle === sought.value && !form.invoiceTaxNo

  async function lookUp(invoiceTitle: string) {
    sought.value = invoiceTitle
    const company = await attempt(unwrap(getInvoiceTitleInfoApi({ invoiceTitle })))
    if (sought.value === invoiceTitle) sought.value = undefined
    // Another title was chosen meanwhile.
    if (!company || form.invoiceTitle !== invoiceTitle) return
    form.invoiceTitle = company.taxpayerName || invoiceTitle
    const found = unitDetailsOf({
      invoiceTaxNo: company.taxpayerNo,
      vatCompanyAddress: company.taxpayerAddress,
      vatTelphone: company.taxpayerTelephone,
      vatBankName: company.taxpayerBankName,
      vatBankAccount: company.taxpayerBankAccount,
    })
    // Fields that the user has filled in meanwhile stay.
    for (const field of Object.keys(found) as (keyof UnitDetails)[]) form[field] ||= found[field]
  }

  /** Waits for the company that was picked last. False if the user has changed the form instead, and may still type. */
  async function settled() {
    if (!isAwaited()) return true
    await new Promise<void>((resolve) => {
      watch(isAwaited, () => resolve(), { once: true })
    })
    return sought.value === undefined
  }

  return { lookUp, settled }
}
