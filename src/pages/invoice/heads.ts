import { UNIT, type InvoiceHead, type InvoiceType } from '@/api/invoices'
import { unitDetailsOf } from '@/components/invoices/titles'

/** The newest first. */
export const headsOf = (heads: InvoiceHead[], type: InvoiceType) =>
  heads.filter(({ invoiceType }) => Number(invoiceType) === type).reverse()

/** Titles carry their type as text. */
export const emptyHead = (type: InvoiceType = UNIT): InvoiceHead => ({
  invoiceTitle: '',
  invoiceType: String(type),
  ...unitDetailsOf(),
})
