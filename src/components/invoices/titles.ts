import type { UnitDetails } from '@/api/invoices'

/** The five fields of a unit, each as a text. Without a title they are all empty. */
export const unitDetailsOf = (head: Partial<UnitDetails> = {}): UnitDetails => ({
  // Chinese keyboards begin with small letters.
  invoiceTaxNo: String(head.invoiceTaxNo ?? '').toUpperCase(),
  vatCompanyAddress: head.vatCompanyAddress ?? '',
  vatTelphone: head.vatTelphone ?? '',
  vatBankName: head.vatBankName ?? '',
  vatBankAccount: head.vatBankAccount ?? '',
})
