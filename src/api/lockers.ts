import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* Self-service bag lockers. Renting a box opens its door, and so does a paid take-back: there is no door command. */

/** Yuan an hour for each size, and the rules as HTML. */
export interface LockerRule {
  largePrice?: Amount | null
  mediumPrice?: Amount | null
  smallPrice?: Amount | null
  remark?: string | null
}

/** A group of boxes, known by the number that its code carries. */
export interface LockerEquipment {
  equipmentNo: string
  equipmentName?: string
  storeId?: Id
  floor?: string
  /** Where on the floor. */
  position?: string
  /** Free boxes now. */
  availableCabinetNum?: Amount
  lockerRule?: LockerRule | null
}

export interface LockerStore {
  storeCode: string
  latitude?: Amount
  longitude?: Amount
  /** Metres from the phone. */
  distance?: number
}

/** By size, for which the store picks a box, or for one box by its id. */
export type LockerRental = Pick<LockerEquipment, 'storeId' | 'floor'> & {
  equipmentNo: string
  cabinetPrice?: Amount | null
} & ({ cabinetType: string } | { number: string })

/** The box of a rental, as its order and its settlement describe it. */
export interface RentedBox {
  /** 1 large, 2 medium, 3 small. */
  cabinetType?: Amount
  cabinetPrice?: Amount
  storeName?: string
  floor?: string
  position?: string
  number?: string
  createTime?: string
  /** How long, as the server writes it. */
  rentalTime?: string
  paymentPrice?: Amount
}

export interface LockerOrder extends RentedBox {
  id: Id
  orderNo?: string
  /** 0 the bag is stored, 3 to be paid, otherwise closed. */
  orderType?: Amount
}

/** What taking a bag back costs. The server reckons it anew for every change of the points. */
export interface LockerSettlement extends RentedBox {
  orderId: Id
  orderKey?: string
  endTime?: string
  storeCode?: string
  amount?: Amount
  couponDeductionAmount?: Amount
  pointDeductionAmount?: Amount
  /** The points that this settlement counts in. */
  usedPoints?: Amount | null
  availMaxPoints?: Amount
  userPoints?: Amount
  /** So many points are worth `pointsPrice` yuan. */
  points?: Amount
  pointsPrice?: Amount
}

export type LockerOrderPayBO = Pick<
  LockerSettlement,
  | 'orderId'
  | 'endTime'
  | 'position'
  | 'amount'
  | 'paymentPrice'
  | 'couponDeductionAmount'
  | 'pointDeductionAmount'
  | 'storeCode'
  | 'usedPoints'
>

/* Groups and boxes */

export const getEquipmentByNo = (query: { equipmentNo: string }) =>
  requestApi<LockerEquipment | null>('/mallapi/lockerequipment/getEquipmentByNo', 'get', query)

/** Responds with a text when the group is full. */
export const getStateByNo = (query: { equipmentNo: string }) =>
  requestApi<string | null>('/mallapi/lockerequipment/getStateByNo', 'get', query)

export const getLockerequipmentPage = (query: PageQuery & { storeCode: string }) =>
  requestApi<Records<LockerEquipment> | null>('/mallapi/lockerequipment/page', 'get', query)

export const getStoreinfoPage = (query: PageQuery) =>
  requestApi<Records<LockerStore> | null>('/mallapi/storeinfo/page', 'get', query)

export interface FreeBoxes {
  lockerRule?: LockerRule | null
  /** Ids such as "BOX007". */
  availBoxes?: string[] | null
}

export const getAavailableBoxes = (query: { equipmentNo: string }) =>
  requestApi<FreeBoxes | null>('/mallapi/lockerequipment/getAavailableBoxes', 'get', query)

/** Rents a box. Code 0 with a `msg` is a refusal: there is no free box. */
export const getLockerorder = (rental: LockerRental) => requestApi('/mallapi/lockerorder', 'post', rental)

/* Taking a bag back */

export const getorderPage = (query: PageQuery) =>
  requestApi<Records<LockerOrder> | null>('/mallapi/lockerorder/page', 'get', query)

/** The newest rentals, without the loading indicator. */
export const newestRentals = (size: number, options?: RequestOptions) =>
  request<Records<LockerOrder> | null>(
    '/mallapi/lockerorder/page',
    'get',
    { current: 1, size, ascs: '', descs: 'create_time' },
    options,
  )

/** Calculates what taking a bag back costs. Nothing is paid yet. */
export const preOrder = (
  data: { orderId: Id; usedPoints?: Amount; orderKey?: string },
  options?: RequestOptions,
) => requestApi<LockerSettlement | null>('/mallapi/lockerorder/orderGenerate', 'post', data, options)

/** Takes a bag back: opens the box if nothing is due, otherwise responds with the data for WeChat Pay, as text. */
export const generateOrders = (data: { lockerOrderPayBO: LockerOrderPayBO }) =>
  requestApi<{ barCodePay?: string } | null>('/mallapi/lockerorder/payLockerOrder-zt', 'post', data)

/* Adverts */

export interface LockerAdvert {
  picUrl?: string
  /** The app's page that it opens. */
  skipApplet?: string
}

/** Quiet, since a missing advert needs no dialog. */
export const getAdvertising = (query: { type: number }) =>
  requestApi<LockerAdvert[] | null>('/mallapi/lockeradvertisement/livingList', 'get', query, { quiet: true })

/* Staff */

export interface StoredBag {
  cabinetCode: string
  phone?: string
  orderId: Id
}

export interface StaffedGroup {
  equipmentNo: string
  lockerUserCabinetVOList?: StoredBag[] | null
}

/** The bags that a customer has stored now. Responds with a boolean to anyone who is no administrator. */
export const getlockerCabinetExistList = (query: { phone: string; equipmentNo: string }) =>
  requestApi<StaffedGroup[] | boolean | null>(
    '/mallapi/lockeradministrator/getlockerCabinetExistList',
    'get',
    query,
  )

export const openLocker = (doors: { cabinetCode: string; equipmentNo: string; orderId: Id }[]) =>
  requestApi<{ code?: Amount } | null>('/mallapi/lockeradministrator/openLocker', 'post', doors)
