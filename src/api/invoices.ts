import type { Amount, Id } from './records/result'
import { requestApi } from './request'

export const PERSON = 1
export const UNIT = 2
export type InvoiceType = typeof PERSON | typeof UNIT

/** What only a unit's invoice carries. */
export interface UnitDetails {
  invoiceTaxNo: string
  vatCompanyAddress: string
  vatTelphone: string
  vatBankName: string
  vatBankAccount: string
}

/** The name on an invoice: one that the member saved, or a company from the register. */
export interface InvoiceHead extends Partial<UnitDetails> {
  id?: Id
  invoiceType?: Amount
  invoiceTitle: string
}

export interface InvoiceRequest extends Partial<UnitDetails> {
  /** 1: an online order. */
  scene: number
  invoiceType: InvoiceType
  invoiceTitle: string
  notifyPhone: string
  email: string
  /** 1 goods in detail, 2 goods by category, 3 gift card. */
  invoiceClassification: number
}

interface Taxpayer {
  taxpayerName: string
  taxpayerNo?: string
  taxpayerAddress?: string
  taxpayerTelephone?: string
  taxpayerBankName?: string
  taxpayerBankAccount?: string
}

const INVOICES = '/mallapi/orderinvoice'

/** Registers the invoice of an order that was just created. */
export const onlineOrderPreInvoice = (data: InvoiceRequest & { orderId: Id; spuType?: Amount }) =>
  requestApi(`${INVOICES}/onlineOrderPreInvoice`, 'post', data)

export const fuzzyQueryInvoiceTitleApi = (data: { invoiceTitle: string }) =>
  requestApi<{ companyname: string }[] | null>(`${INVOICES}/fuzzyQueryInvoiceTitle`, 'post', data)

export const getInvoiceTitleInfoApi = (data: { invoiceTitle: string }) =>
  requestApi<Taxpayer | null>(`${INVOICES}/getInvoiceTitleInfo`, 'post', data)

export const getUserInvoicePage = () =>
  requestApi<InvoiceHead[] | null>('/mallapi/userinvoice/page', 'get', {}, { showLoading: false })
