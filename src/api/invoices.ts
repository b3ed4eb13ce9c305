import { segment } from './parts'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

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

/** The recipient of an invoice, and how to reach them. Only a company's or other unit's has its details. */
export interface InvoiceTitle extends Partial<UnitDetails> {
  invoiceType: InvoiceType
  invoiceTitle: string
  notifyPhone: string
  email: string
}

/** What an invoice lists. */
export const Content = { Goods: 1, Categories: 2, GiftCard: 3 } as const
/** What an invoice covers: online orders, receipts of the stores, parking charges. */
export const Scene = { Online: 1, Store: 2, Parking: 3 } as const

export interface InvoiceRequest extends InvoiceTitle {
  scene: number
  /** 1 goods in detail, 2 goods by category, 3 gift card. */
  invoiceClassification: number
}

/** An invoice that was asked for. */
export interface InvoiceRecord extends Partial<UnitDetails> {
  id: Id
  scene?: Amount
  /** 1 a person; anything else a unit. */
  invoiceType?: Amount
  invoiceTitle?: string
  invoiceAmount?: Amount
  notifyPhone?: string
  email?: string
  invoiceClassification?: Amount
  /** The receipts or parking orders that it covers, joined by commas. */
  callbackParameter?: string
  orderNum?: Amount
  /** The car parks' key of what it covers. */
  orderId?: Id
  /** 1 issued, 2 failed; `invoiceStateText` has them all. */
  status?: Amount
  /** Why it failed. */
  remark?: string
  invoicePdfUrl?: string
  createTime?: string
}

/** An online order that can be invoiced. */
export interface OnlineInvoiceOrder {
  id: Id
  shopInfo?: { name?: string } | null
  createTime?: string
  paymentPrice?: Amount
  freightPrice?: Amount
  quantity?: Amount
  amountToBeInvoiced?: Amount
  listOrderItem?:
    | {
        picUrl?: string
        spuName?: string
        salesPrice?: Amount
        quantity?: Amount
        amountToBeInvoiced?: Amount
      }[]
    | null
}

/** A receipt of a store's till. Its number is unique only together with the market code. */
export interface StoreReceipt {
  shbillno: string
  shmarket: string
  marketName?: string
  shsenddate?: string
  /** The till, and the receipt's number there. */
  shsyjid?: string
  shinvno?: string
  shoughtpay?: Amount
  sdsl?: Amount
  itemCount?: Amount
  amountToBeInvoiced?: Amount
  /** "是" when it can't be invoiced. */
  isno?: string
  /** 0 while it has no invoice. */
  isbill?: Amount
}

export interface ReceiptLine {
  gbcname?: string
  sdprice?: Amount
  sdsl?: Amount
  /** The discount, and the line's amount. */
  sdzkje?: Amount
  sdcjje?: Amount
}

export interface ReceiptDetail {
  shbillno?: string
  shsyjid?: string
  shoughtpay?: Amount
  amountToBeInvoiced?: Amount
  selldetailZtnewListGroup?: ReceiptLine[] | null
  sellpaymentZtnewList?: { name?: string }[] | null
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

/** Requests an invoice for online orders, or with its `id` a failed one again. */
export const onlineOrderInvoice = (
  data: InvoiceRequest & { invoiceAmount: Amount; listOrderInfo: OnlineInvoiceOrder[]; id?: Id },
) => requestApi(`${INVOICES}/onlineOrderInvoice`, 'post', data)

/** Replaces an issued invoice. */
export const changeInvoice = (data: InvoiceRequest & { invoiceAmount: Amount; id: Id }) =>
  requestApi(`${INVOICES}/changeInvoice`, 'post', data)

/** Requests an invoice for receipts of the stores. */
export const offlineOrderInvoice = (
  data: InvoiceRequest & { invoiceAmount: Amount; callbackParameter: string },
) => requestApi(`${INVOICES}/offlineOrderInvoice`, 'post', data)

/** Requests an invoice for parking charges. */
export const applyInvoiceApi = (
  data: InvoiceTitle & {
    scene: number
    invoiceAmount: Amount
    callbackParameter: string
    licensePlateNum: string
  },
) => requestApi(`${INVOICES}/applyInvoice`, 'post', data)

/** The invoices that the member has asked for. */
export const pageApi = (query: PageQuery, options?: RequestOptions) =>
  requestApi<Records<InvoiceRecord> | null>(`${INVOICES}/page`, 'get', query, options)

export const detailApi = (id: Id, options?: RequestOptions) =>
  requestApi<InvoiceRecord | null>(`${INVOICES}/${segment(id)}`, 'get', undefined, options)

/** Responds with a text for the member. */
export const sendEmailApi = (query: { invoiceId: Id; toEmail: string }) =>
  requestApi<string | null>(`${INVOICES}/sendEmail`, 'get', query)

/* What can be invoiced */

/** `orderInvoiceType`: "1" goods, "2" gift cards. */
export const onlineOrderPage = (query: PageQuery & { orderInvoiceType: string }) =>
  requestApi<Records<OnlineInvoiceOrder> | null>(`${INVOICES}/onlineOrder-page`, 'get', query)

/** The member's receipts from the stores. */
export const offlineGoodsListApi = (query: PageQuery) =>
  requestApi<{ rows?: StoreReceipt[] | null } | null>('/mallapi/offline/page', 'get', query)

export const offlineGoodsDetail = (query: { id: string; shmarket: string }) =>
  requestApi<ReceiptDetail | null>('/mallapi/offline/get', 'get', query)

/** How much of some receipts can be invoiced. They are joined by commas, each as market, "-" and number. */
export const getBills = (query: { shBillNos: string }) =>
  requestApi<Amount | null>('/mallapi/offline/getBills', 'get', query)

/* Titles */

/** Companies in the register whose names match a typed text. */
export const fuzzyQueryInvoiceTitleApi = (data: { invoiceTitle: string }) =>
  requestApi<{ companyname: string }[] | null>(`${INVOICES}/fuzzyQueryInvoiceTitle`, 'post', data)

/** A company's tax details in the register, by its name. */
export const getInvoiceTitleInfoApi = (data: { invoiceTitle: string }) =>
  requestApi<Taxpayer | null>(`${INVOICES}/getInvoiceTitleInfo`, 'post', data)

/** Despite its name, the titles that the member has saved. */
export const getUserInvoicePage = () => request<InvoiceHead[] | null>('/mallapi/userinvoice/page', 'get', {})

/** Reads a saved title. `putUserInvoice` changes it. */
export const editUserInvoice = (id: Id) =>
  request<InvoiceHead | null>(`/mallapi/userinvoice/${segment(id)}`, 'get')

/* These respond with something when it is done. */
export const addUserInvoice = (data: Partial<InvoiceHead> = {}) =>
  requestApi('/mallapi/userinvoice/', 'post', data)
export const putUserInvoice = (data: InvoiceHead) => requestApi('/mallapi/userinvoice', 'put', data)
export const delUserInvoice = (id: Id) => requestApi(`/mallapi/userinvoice/${segment(id)}`, 'delete')
