import { attempt } from '@/api/errors'
import { getInvoiceTitleInfoApi, type InvoiceHead, type UnitDetails } from '@/api/invoices'
import { unwrap } from '@/api/request'
import { unitDetailsOf } from './titles'

/** Completes a form with what the tax register knows of the company that it names. */
export function useRegister(form: InvoiceHead) {
  let running: Promise<void> | undefined

  async function find(invoiceTitle: string) {
    const company = await attempt(unwrap(getInvoiceTitleInfoApi({ invoiceTitle })))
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
    // What was typed meanwhile stays.
    for (const field of Object.keys(found) as (keyof UnitDetails)[]) form[field] ||= found[field]
  }

  return {
    lookUp: (invoiceTitle: string) => void (running = find(invoiceTitle)),
    /** Resolves once the company that was picked last has been looked up. */
    settled: () => running,
  }
}
