import type { PayRequest } from './coupon'
import type { Amount, Id } from './result'

/* Records of the middle platform, which keeps the coupons of the physical stores. */

export const UseType = {
  RedPacket: '01',
  Gift: '03',
  Discount: '04',
  Package: '08',
  Parking: '09',
  Points: '12',
  Gym: '14',
} as const

export const StoreCouponStatus = {
  Usable: '01',
  Used: '02',
  Expired: '03',
  Voided: '04',
  NotYetValid: '05',
  BeingGiven: '07',
  NotActivated: '08',
} as const

/** A store coupon that a member holds. */
export interface OfflineCoupon {
  /** The account number; requests call it `accntNo`. */
  couponNo: string
  couponName?: string
  couponTypeCode?: string
  couponPicUrl?: string
  groupId?: Id
  useType?: string
  useTypeName?: string
  status?: string
  /** Position within the page of a list. */
  rowNo?: Amount

  /** Yuan, points, or the rate of a discount (0.85). `facevalue` stands in when it is zero. */
  amount?: Amount
  facevalue?: Amount
  balance?: Amount
  /** The unit of a parking coupon: "2" yuan, "3" hours. */
  facemode?: string
  /** "N": `typeDesc` is shown instead of a value. */
  showValue?: string
  typeDesc?: string
  condAmount?: Amount
  expiringAmount?: Amount

  /** When the member got it, and its validity: each a date and a time with a blank between them. */
  srcDate?: string
  effDate?: string
  expDate?: string

  simpleUsageRule?: string
  /** Lists and the detail spell this field differently. */
  simple_usage_desc?: string
  simpleUsageDesc?: string
  detailUsageRule?: string
  detailUsageDesc?: string
  marketDim3?: string
  /** How it is activated. */
  activeDesc?: string

  /** Texts of the write-off code and of the member's bar code. */
  qrcode?: string
  custQrcode?: string

  canPresent?: string
  presentTimes?: Amount
  canRefund?: string
  srcOrderno?: Id
  batchId?: Id
  /** Set when it was bought in a package. */
  combcouponcode?: string
}

export interface CashGiftAccount {
  type_name?: string
  balance?: Amount
  eff_date?: string
  exp_date?: string
}

export interface CouponBaseData {
  /** "appcat" categories, "appmkt" stores, "usetype" use types. */
  typeName: string
  /** A category with `str4` 12 belongs to local life. */
  records?: { name: string; code: string; str4?: Amount }[] | null
}

/** A campaign whose coupons get a tab of their own in the wallet. */
export interface CouponSchedule {
  evtscdId: Id
  evtscdName: string
  categorys?: { code: string; name: string }[] | null
}

export interface ActivatedCoupon {
  /** 1: its schedule `evtscd` has a tab in the wallet. */
  popFlag?: Amount
  evtscd?: Id
  useType?: string
}

export const EventType = { Cash: 1, Grab: 2, Free: 3, Points: 4, PointsAndCash: 5 } as const

/** An activity in which store coupons are taken or bought. */
export interface CouponEvent {
  eventId?: Id
  /** One of `EventType`. */
  eventTypeCode?: string
  /** Despite its name, the activity's title. */
  eventTypeName?: string
  /** Despite its name, the page that "去使用" opens. */
  eventPicUrl?: string
  /** "Y" while this member can take it. The app sets "A" after a take. */
  status?: string
  statusDesc?: string

  /** The coupon's kind. */
  typeId?: Id
  typeName?: string
  typeDesc?: string
  useType?: string
  useTypeName?: string
  /** URLs joined by ",". */
  couponPicUrl?: string
  faceValue?: Amount
  showValue?: string
  /** -1: no threshold line is shown. */
  condAmount?: Amount
  simpleUsageRule?: string
  detailUsageDesc?: string
  validityDesc?: string

  /** The price of one coupon. */
  cash?: Amount
  points?: Amount
  enableGiftCard?: string
  giftCardBalance?: Amount
  pendingOrders?: Pick<CouponOrder, 'id'>[] | null

  eventEffDatetime?: string
  eventExpDatetime?: string
  eventEffDate?: string
  eventExpDate?: string
  /** The time of day at which a daily grab ends. */
  eventExpTime?: string
  weekDesc?: string

  totalNum?: Amount
  grabbedNum?: Amount
  restNum?: Amount
  /** 0 without a daily quota. */
  restNumDay?: Amount
  /** How many this member may still take; 0 with status "Y" is no limit. */
  custRestNum?: Amount
}

export interface CouponCategory {
  groupCode: string
  groupName?: string
  categoryCode: string
  categoryName: string
}

export interface IssuedCoupon {
  accntNo?: string
  typeName?: string
  useTypeName?: string
  amount?: Amount
  effDate?: string
  expDate?: string
}

/** An order of a coupon activity. */
export interface CouponOrder extends Pick<
  CouponEvent,
  'couponPicUrl' | 'typeName' | 'useType' | 'faceValue' | 'eventTypeCode' | 'points' | 'detailUsageDesc'
> {
  id: string
  orderStatus?: string
  amount?: Amount
  giftCardAmount?: Amount
  num?: Amount
  createDate?: string
  detailUsageRule?: string
  canRefund?: string
  details?: IssuedCoupon[] | null
}

export interface OrderPayment {
  orderId?: Id
  /** Set when money is due. */
  payRequest?: PayRequest | null
}

/** One purchase of a red-packet coupon. */
export interface RefundBatch {
  canRefund?: string
  srcOrderno?: Id
  batchId?: Id
  balance?: Amount
  effDate?: string
  expDate?: string
}

export interface PackageEntry {
  id?: Id
  canRefund?: string
  shouldRefundAmt?: Amount
  typeName?: string
  useTypeName?: string
}

/** A voucher of the short-video platform, with the coupons that it turns into. */
export interface TiktokCoupon {
  couponNo?: string
  couponTypeCode?: string
  couponTypeName?: string
  qty?: Amount
  details?: { typeName?: string; detailUsageDesc?: string }[] | null
}

export const PresentMode = { Lucky: '1', Plain: '2' } as const
export const PresentStatus = { AllTaken: '1', Open: '2', Returned: '3' } as const

export interface PresentRow {
  faceValue?: Amount
  typeName?: string
  simpleUsageRule?: string
  expDate?: string
  /** The taker; empty while the coupon is untaken. */
  receiveCustId?: Id | null
  receiveNickName?: string
  receiveHeadUrl?: string
  createDate?: string
}

/** Coupons that a member gives to friends. */
export interface PresentBill {
  id: Id
  custId?: Id
  presentNickname?: string
  presentHeadUrl?: string
  presentDesc?: string
  presentMode?: string
  status?: string
  couponGetNum?: Amount
  couponTotalNum?: Amount
  createDate?: string
  details?: PresentRow[] | null
}
