import { segment } from './parts'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* Power banks, rented from cabinets in the stores. Their deposit is paid by `payPowerbank` of payments.ts. */

/** What a member of one tier pays. */
export interface FeeRule {
  freeMinutes?: Amount
  perMinuteFee?: Amount
  max24HourFee?: Amount
  maxDailyFee?: Amount
}

/** One rental. Each call fills the fields that its screen shows. */
export interface PowerbankOrder {
  id?: Id
  orderNo: string
  /** "7": the pay-score authorisation was granted. */
  status?: Amount
  /** 0 to 6; `rentStateOf` has their texts. */
  rentStatus?: Amount
  /** 1 by deposit, 2 on the pay score. */
  paymentType?: Amount
  paymentPrice?: Amount
  depositAmount?: Amount
  depositPaid?: Amount
  refundDeposit?: Amount
  /** The fee so far: in lists, and in the order's detail. */
  currentPrice?: Amount
  leaseFeeAmount?: Amount
  leaseFeePaid?: Amount
  totalPaid?: Amount
  paymentPointsPrice?: Amount
  paymentCouponPrice?: Amount
  rentTime?: string | number
  returnTime?: string
  rentPosition?: string
  returnPosition?: string
  /** The fee rules of all tiers as JSON, and the member's tier. */
  vipRule?: string
  custType?: Amount
  /* Texts of a row of the order list. */
  duration?: string
  amount?: Amount
  orderStatusMsg?: string
}

export interface PowerStore {
  id: Id
  name?: string
  latitude?: Amount
  longitude?: Amount
}

export interface PowerHome {
  points?: Amount
  pointDeductionPriority?: Amount
  /** Running rentals. */
  powerOrderVos?: PowerbankOrder[] | null
  powerbankStores?: PowerStore[] | null
}

export const getPowerBankHome = (options?: RequestOptions) =>
  request<PowerHome | null>('/mallapi/powerbank/index', 'get', undefined, options)

/** The cabinets report no ejection, so a rented power bank counts as out. */
export const getIsPop = (_orderNo: string) =>
  Promise.resolve({ code: 0, msg: undefined, data: true, ok: true })

/** Kept for a setting of the member: whether points pay first. */
export const updatePointDeductionPriority = (data: { pointDeductionPriority: 0 | 1 }) =>
  requestApi('/mallapi/powerbankuser/pointDeductionPriority', 'post', data)

/** Kept for the adverts of all power bank pages in one request. */
export const listImg = (data?: object) =>
  requestApi('/mallapi/advertisementinfo/list/?bigClass=POWER_BANK', 'get', data)

/* Renting */

export interface Cabinet {
  equipment?: { equipmentPosition?: string } | null
  billingRules?: string | null
  custType?: Amount
  actualDeposit?: Amount
  originalDeposit?: Amount
  reductionAmount?: Amount
  rulerUrl?: string
  /* The older pages read these at the top level, newer responses nest them. */
  equipmentNo?: string
  equipmentPosition?: string
  powerTotalNum?: Amount
  powerRemainNum?: Amount
  ruleId?: Id
}

/** The cabinet whose code was scanned. */
export const geteEquipment = (code: Id) =>
  requestApi<Cabinet | null>(`/mallapi/powerbank/scan/${segment(code)}`, 'get')

/** Orders a power bank. Despite its name, it pays no deposit: `payPowerbank` does. */
export const payDeposit = (data: { depositPaid: Amount; equipmentNo: string }) =>
  requestApi<PowerbankOrder | null>('/mallapi/powerbankorder/payDeposit', 'post', data)

/* Orders */

export const orderDetails = (orderNo: string, options?: RequestOptions) =>
  requestApi<PowerbankOrder | null>(`/mallapi/powerbankorder/${segment(orderNo)}`, 'get', undefined, options)

export const getPowerbankOrdePage = (query: PageQuery) =>
  requestApi<Records<PowerbankOrder> | null>('/mallapi/powerbankorder/page', 'get', query)

export const orderDelete = (id: Id) => requestApi(`/mallapi/powerbankorder/${segment(id)}`, 'delete')

/** Keeps a rented power bank for the price of its deposit. */
export const buyPowerbank = (data: { orderNo: string }) => requestApi('/mallapi/powerbank/buy', 'post', data)

/** Asks for the deposit back. */
export const refund = (data: { orderId: Id }) => requestApi('/mallapi/powerbankorder/refund', 'post', data)

/* Faults */

export interface FaultReply {
  id: Id
  createTime?: string
  replyContent?: string
}

export interface FaultFeedback extends FaultReply {
  questionType?: Amount
  replyList?: FaultReply[] | null
}

export const faultReport = (data: { orderNo: string; questionType: number }) =>
  requestApi('/mallapi/powerbank/fault/report', 'post', data)

/** The faults that were reported for a rental, with the replies. */
export const orderAnswers = (orderNo: string) =>
  requestApi<FaultFeedback[] | null>(`/mallapi/powerbankorder/fault/${segment(orderNo)}`, 'get')

/* Members */

export interface PowerMember {
  points?: Amount
  couponNum?: Amount
  redPackPrice?: Amount
  powerCardBalance?: Amount
  custTypeName?: string
  powerOrderVos?: PowerbankOrder[] | null
}

export const getMyInfo = (options?: RequestOptions) =>
  request<PowerMember | null>('/mallapi/powerbankuser/my', 'get', {}, options)

/** The deposit that the member has left with the store. */
export interface DepositAccount {
  balance?: Amount
  orderId?: Id
  changes?: { id: Id; createTime?: string; content?: string; isPending?: boolean }[] | null
}

export const getPowerbankuser = () => requestApi<DepositAccount | null>('/mallapi/powerbankuser/query', 'get')

export const getPowerbankrule = (query: { ruleId: Id; cust?: Amount }) =>
  request<{ vipFeeRules?: string } | null>('/mallapi/powerbankrule/query', 'get', query)

/** The deposit that a member of a tier pays. */
export const getPowerbankpay = (query: { cust?: Amount }) =>
  request<{ depositAmount?: Amount } | null>('/mallapi/powerbankdepositrule/query', 'get', query)

/* Stores and their cabinets */

export interface CabinetRow {
  id: Id
  equipmentName?: string
  equipmentPosition?: string
  equipmentImg?: string
  storeName?: string
  storeLatitude?: Amount
  storeLongitude?: Amount
  /** Metres. */
  distance?: Amount
  canRent?: boolean
  canReturn?: boolean
  isFault?: boolean
  /** 1 almost empty, 2 almost full. */
  leaseHealthStatus?: Amount
}

export const getStoreslist = () => requestApi<PowerStore[] | null>('/mallapi/powerbankstores/list', 'get')
/** Kept for a page about a single store. */
export const getStores = (id: Id) => requestApi(`/mallapi/powerbankstores/${segment(id)}`, 'get')
/** Kept for a page about the cabinets themselves. */
export const getPowerbankequipment = () => request('/mallapi/powerbankequipment/query', 'get')

/** Despite its name, the stores' cabinets. */
export const getStoresPage = (
  query: PageQuery & {
    floorId?: Id
    longitude?: number
    latitude?: number
    storeId?: Id
    filterType?: number
  },
) => requestApi<Records<CabinetRow> | null>('/mallapi/powerbankequipment/page', 'get', query)

export const getStorefloorList = (query: { storeId: Id }) =>
  requestApi<{ id: Id; name?: string }[] | null>('/mallapi/powerbankfloor/list', 'get', query)

/* Adverts */

export interface PowerAdvert {
  id?: Id
  advertisementPicUrl?: string
  skipApplet?: string
}

/** "1" home, running rentals and the older pages; "2" the member's tab; "3" the orders; "4" the rental screen. */
export type AdvertPosition = '1' | '2' | '3' | '4'

/** Quiet, since a missing advert needs no dialog. */
export const getAdvertisement = (query: { position: AdvertPosition }) =>
  requestApi<PowerAdvert[] | null>('/mallapi/powerbankadvertisement/query', 'get', query, { quiet: true })
