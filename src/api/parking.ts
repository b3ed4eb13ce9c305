import type { PayRequest } from './records/coupon'
import type { Amount, Id } from './records/result'
import { request } from './request'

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
  (body: Body) =>
    request<Data>(`/vrm-park-api/rest?method=vrm.park.${method}`, 'post', body, { showLoading: true })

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
  plateNo: string
  plateType?: string
}

export const getbindcar = park<Caller & { plateNo: string; plateType: 'FIX' }>('plate.bind')
export const getcarlist = park<Caller & { plateType: '' }, { dataList: Plate[] }>('plate.search')
export const delcar = park<Caller & Plate, string>('plate.disbind')

/* What a member gets */

export const Memberexclusive = park<Caller & { store: string }, Record<string, unknown>>('info.customer')

interface PageOf {
  pageNo: number
  pageSize: number | string
}

interface ParkingCoupons {
  custAccnts: Record<string, unknown>[]
  rowsCount: number
}

export const getlist = park<Caller & PageOf & { status: string }, ParkingCoupons>('coupon.getlist')

/* Fees */

export interface ParkingOrder {
  orderId: Id
  costMoney?: Amount
  costPoints?: Amount
  costPointMoney?: Amount
  isPlateEtc?: string
  isETC?: string
  details?: { money: Amount; [field: string]: unknown }[]
  payRequest?: PayRequest
  [field: string]: unknown
}

interface FeeCall extends Caller {
  store: string
  plateNo: string
  custType: ''
  parkCode: ''
  mobile: string
  /** Of a launch code that led to the car park. */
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
  isETC?: string
}

/** Returns a payment request when money is due. */
export const paysubmit = park<FeePayment, { payRequest?: PayRequest } | null>('charge.submit')

type OrderCall = Pick<Caller, 'channel'> & { orderId: Id }

export const parkPayOrder = park<OrderCall & { custId: Id }, { payRequest: PayRequest }>('charge.payorder')
export const restorder = park<OrderCall & { cancelSource: 'MANUAL'; cancelBy: Id }>('charge.cancel')
export const parklists = park<Caller & PageOf, { dataList: ParkingOrder[]; rowsCount: number }>(
  'charge.getlist',
)
export const feedetail = park<OrderCall, ParkingOrder>('charge.getinfo')

interface GateCall extends Caller {
  store: ''
  mobile: string
  passWay: string
  passType: string
  parkCode: string
}

/** A car without a plate, at the gate whose code was scanned. */
export const unlicensedvehicle = park<GateCall, ParkingOrder | null>('charge.channel')

/* Finding a space, and the car */

type StoreCall = Pick<Caller, 'channel'> & { store: string }
type Found = { dataList: Record<string, unknown>[]; rowsCount: number }

export const noelate = park<StoreCall, Record<string, unknown>>('info.search')
export const carinfo = park<StoreCall & { plateNo: string }, Found>('info.carinfo')
export const entrytime = park<StoreCall & { pageNum: number; pageSize: number; entryTime: string }, Found>(
  'info.entrytime',
)
