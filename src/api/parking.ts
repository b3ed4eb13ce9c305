import type { PayRequest } from './records/coupon'
import type { Amount, Id } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/*
 * The stores' car parks. Every call identifies the caller; `openId` is the device id when the user has none, and
 * `store` is the code of the chosen car park.
 */

interface Caller {
  channel: 'QINGHE'
  custId: Id
  openId: string
}

const park =
  <Body extends object | void, Data = unknown>(method: string) =>
  (body: Body, options?: RequestOptions) =>
    requestApi<Data>(`/vrm-park-api/rest?method=vrm.park.${method}`, 'post', body, options)

export interface ParkStore {
  store: string
  storeName?: string
  cityName?: string
  address?: string
  /** "Y": only members may use it. */
  mustLogin?: string
  /** Pre-fills the plate input. */
  platePrefix?: string
  enableEtc?: Amount
  parkFeePic?: string
  /** Metres from the phone; set by `getNearestDistance`. */
  distance?: number
  latitude?: Amount
  longitude?: Amount
  [field: string]: unknown
}

export const getstorelist = park<void, ParkStore[]>('info.store')

/* Plates */

export interface Plate {
  id?: Id
  /** Seven characters, eight for a new-energy car. */
  plateNo: string
  /** "FIX" for a plate that the member has bound. */
  plateType?: string
  /** 1: ETC payment is open for it. */
  isEtc?: Amount
}

/** Binds a plate to the member. */
export const getbindcar = park<Caller & { plateNo: string; plateType: 'FIX' }>('plate.bind')
/** The plates that the member has bound. */
export const getcarlist = park<Caller & { plateType: '' }, { dataList?: Plate[] | null }>('plate.search')
/** Returns "OK" when the plate is unbound. */
export const delcar = park<Caller & Pick<Plate, 'plateNo' | 'plateType'>, string>('plate.disbind')

/* What a member gets */

export interface ParkingBenefits {
  points?: Amount
  /** Parking coupons that the member holds. */
  moneyCouponCount?: Amount
  freeHours?: Amount
}

/** The member's points, parking coupons and free hours in a car park; without a store, in general. */
export const Memberexclusive = park<Caller & { store?: string }, ParkingBenefits>('info.customer')

interface PageOf {
  pageNo: number
  pageSize: number | string
}

export interface ParkingCoupon {
  /** The face value in yuan. */
  balance?: Amount
  typeName?: string
  effDate?: string
  expDate?: string
}

interface ParkingCoupons {
  custAccnts?: ParkingCoupon[] | null
  rowsCount: number
}

/** The member's parking coupons. Status "0" not yet used, "02" used, "03" expired. */
export const getlist = park<Caller & PageOf & { status: string }, ParkingCoupons>('coupon.getlist')

/* Fees */

/** What the car park takes off a fee. */
export interface ParkingDeduction {
  deductMode?: string
  /** "P": `amount` says how many points it took; "C": its money shows without a minus. */
  deductSource?: string
  deductName?: string
  money: Amount
  amount?: Amount
}

/** An earlier stay that was not paid. */
export interface ParkingDebt {
  parkFee: Amount
  enterTime?: string
  leaveTime?: string
}

/** The order for one stay. Each call fills the fields that its page shows. */
export interface ParkingOrder {
  orderId: Id
  /** "N" to be paid, "Y" paid, "F" failed, "E" left to ETC at the exit; "C" and anything else is cancelled. */
  orderStatus?: 'N' | 'Y' | 'F' | 'E' | 'C'
  store?: string
  parkName?: string
  plateNo?: string
  /* Times, as the server writes them. */
  enterTime?: string
  leaveTime?: string
  /** When the fee was asked for, the order submitted, and the money paid. */
  checkTime?: string
  costTime?: string
  payTime?: string
  /** Until when a new order must be paid, or the car of a paid one must leave. */
  delayTime?: string
  parkMinutes?: Amount
  /** What the stay costs before any deduction. */
  totalFee?: Amount
  /** As `totalFee`, in a row of the records. */
  parkFee?: Amount
  prePaid?: Amount
  details?: ParkingDeduction[] | null
  debts?: ParkingDebt[] | null
  /** Points that the member may spend: so many a step, for so much money. */
  point?: Amount
  pointRate?: Amount
  pointMoney?: Amount
  /** 1: ETC payment is open for the plate. */
  isPlateEtc?: Amount
  /** 1: the car park takes ETC. */
  enableEtc?: Amount
  parkFeePic?: string
  /** 1: paid by ETC, or left to it. */
  isEtc?: Amount
  isETC?: Amount
  costMoney?: Amount
  costPoints?: Amount
  /** Spelled so in the records. */
  costPointmoney?: Amount
}

interface FeeCall extends Caller {
  store: string
  plateNo: string
  custType: ''
  parkCode: ''
  mobile: string
  /** The scene in the code that has opened the car-park pages. */
  sceneCode?: string
}

/** Code 90001: an earlier order is still to be paid; 90002: there is nothing to pay. */
export const parkfee = park<FeeCall, ParkingOrder | null>('charge.check')

interface FeePayment {
  channel: 'QINGHE'
  openId: string
  mobile: string
  orderId: Id
  costPoints: Amount
  costPointMoney: Amount
  costMoney: Amount
  /** 1 leaves the rest to ETC, 0 says that nothing is due; left out when money is paid. */
  isETC?: 0 | 1
}

/** Settles a stay with points, money or ETC. Returns a payment request when money is due. */
export const paysubmit = park<FeePayment, { payRequest?: PayRequest | null } | null>('charge.submit')

type OrderCall = Pick<Caller, 'channel'> & { orderId: Id }

/** The payment request of an order that is still to be paid. */
export const parkPayOrder = park<OrderCall & { custId: Id }, { payRequest?: PayRequest | null } | null>(
  'charge.payorder',
)
/** Cancels an order that is still to be paid, or was left to ETC. */
export const restorder = park<OrderCall & { cancelSource: 'MANUAL'; cancelBy: Id }>('charge.cancel')
/** The member's parking orders. */
export const parklists = park<Caller & PageOf, { dataList?: ParkingOrder[] | null; rowsCount: number }>(
  'charge.getlist',
)
export const feedetail = park<OrderCall, ParkingOrder | null>('charge.getinfo')

interface GateCall extends Caller {
  store: ''
  mobile: string
  passWay: string
  passType: string
  parkCode: string
}

/** Admits a car without a plate at the gate whose code was scanned; at an exit, returns its fee. */
export const unlicensedvehicle = park<GateCall, ParkingOrder | null>('charge.channel')

/* Finding a space, and the car */

type StoreCall = Pick<Caller, 'channel'> & { store: string }

export interface ParkedCar {
  plateNo?: string
  floorCode?: string
  spaceNo?: string
  carPics?: string[] | null
  enterTime?: string
  parkMinutes?: Amount
}

interface Found {
  dataList?: ParkedCar[] | null
  rowsCount: number
}

export interface FreeSpaces {
  free?: Amount
  parks?:
    | {
        parkName?: string
        free?: Amount
        floors?: { floorName?: string; free?: Amount }[] | null
      }[]
    | null
}

/** The free spaces in a store's car parks. */
export const noelate = park<StoreCall, FreeSpaces>('info.search')
/** Finds a parked car by its plate. */
export const carinfo = park<StoreCall & { plateNo: string }, Found>('info.carinfo')
/** The cars that entered in this hour, 1 to 24. */
export const entrytime = park<StoreCall & { pageNum: number; pageSize: number; entryTime: string }, Found>(
  'info.entrytime',
)

/* The eastgate store's car park, which runs a system of its own */

export interface EastgateFee {
  parkRecord?: {
    parkName?: string
    spaceCode?: string
    carNo?: string
    orderNo?: Id
    inTime?: string
  } | null
  /** Earlier stays that were not paid. */
  ovingList?: { owingAmount?: Amount; inTime?: string; parkTime?: Amount }[] | null
  preAmount?: Amount
  payRequest?: PayRequest | null
}

interface EastgateCall {
  orderNo: string
  custId: Id
  openId: string
  phone: string
}

/** What a stay in the eastgate store's car park costs, with its payment request. */
export const getPrePayRequest = (order: EastgateCall, options?: RequestOptions) =>
  request<EastgateFee | null>('/vrm-park-api/ownpark/getPrePayRequest', 'post', order, options)

/* Invoices */

/** A paid parking order. */
export interface ParkInvoiceOrder {
  orderId: Id
  plateNo?: string
  storeName?: string
  costTime?: string
  costMoney?: Amount
  /** The state of the invoice that covers this order: "P" being issued, "Y" issued, "F" failed. */
  invoiceFlag?: string
}

type InvoiceCall = Pick<Caller, 'channel' | 'custId'> & PageOf

interface InvoiceableOrders {
  dataList?: ParkInvoiceOrder[] | null
  /* Totals of everything that the member can invoice, not only of this page. Ids and plates are joined by commas. */
  total?: Amount
  totalOrderId?: string
  totalPlateNo?: string
  totalCostMoney?: Amount
}

const PARK_INVOICES = '/vrm-park-api/rest?method=vrm.park.invoice'

/** The parking orders that the member can invoice. */
export const restApi = (body: InvoiceCall) =>
  request<InvoiceableOrders | null>(`${PARK_INVOICES}.getlist`, 'post', body)

/** The orders that one invoice covers. */
export const restTwoApi = (body: InvoiceCall & { invoiceId: Id }) =>
  requestApi<{ dataList?: ParkInvoiceOrder[] | null } | null>(`${PARK_INVOICES}.getbyinvoice`, 'post', body)
