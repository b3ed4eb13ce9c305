import { getCurrentTitle } from '@/analytics/titles'
import { failReason, senTrack, type Properties } from '@/analytics/track'
import { getUserInfo } from '@/store/user'
import { accMul } from '@/utils/money'
import { attempt } from './errors'
import { succeeded } from './parts'
import type { Amount, ApiResult, Id, PageQuery } from './records/result'
import type {
  ActivatedCoupon,
  CashGiftAccount,
  CouponBaseData,
  CouponCategory,
  CouponEvent,
  CouponOrder,
  CouponSchedule,
  OfflineCoupon,
  OrderPayment,
  PackageEntry,
  RefundBatch,
  TiktokCoupon,
} from './records/store-coupon'
import { IN_BACKGROUND, requestApi, unwrap, type RequestOptions } from './request'

/*
 * Store coupons, which the middle platform keeps. It identifies users by member id; the caller's fields override
 * the defaults unless a function says otherwise.
 */

type Call = Record<string, unknown>

const member = () => ({ channel: 'QINGHE', custId: getUserInfo()?.erpCid ?? undefined })
const phone = () => getUserInfo()?.phone ?? undefined

const post = <Data>(url: string, data: object, options?: RequestOptions) =>
  requestApi<Data>(url, 'post', data, options)
const activity = (method: string) => `/vrm-activity-api/rest?method=vrm.activity.api.${method}`

/** One page of a list. Some endpoints spell the rows `datalist`, others `dataList`. */
export interface DataPage<Row> {
  datalist?: Row[] | null
  dataList?: Row[] | null
  rowsCount?: Amount
  pageCount?: Amount
}

/** Such a page as `usePagedList` takes it. With a `pageCount`, that alone says whether more comes. */
export async function unwrapPage<Row>(call: Promise<ApiResult<DataPage<Row> | null>>, pageNo: number) {
  const { datalist, dataList, pageCount } = (await unwrap(call)) ?? {}
  return {
    records: datalist ?? dataList,
    hasMore: pageCount == null ? undefined : pageNo < Number(pageCount),
  }
}

/* Activities in which coupons can be had */

/** The categories of the coupon centre. */
export const getCentreType = () =>
  post<CouponCategory[] | null>(activity('info.getcategory'), { channel: 'QINGHE' })

/** Lists activities. Position "01" is the coupon centre, "04" a shop's counter, "05" the points exchange. */
export const getTypeDetail = (data: Call = {}) =>
  post<DataPage<CouponEvent> | null>(activity('info.getlist'), {
    pageSize: 10,
    ...member(),
    custType: getUserInfo()?.erpCustType,
    ...data,
  })

interface EventCall extends Call {
  eventId: Id
  inviter?: string
}

/** One activity, with what this member may still take. It is reported as seen, unless `track` is false. */
export async function getActiveDetails(data: EventCall, track = true, options?: RequestOptions) {
  const response = await post<CouponEvent>(activity('info.getinfo'), { ...member(), ...data }, options)
  if (track && succeeded(response) && response.data) reportView(response.data)
  return response
}

const BUY_METHODS: Record<string, string> = { 5: '人民币+积分', 4: '积分', 1: '人民币' }

const described = (event: CouponEvent): Properties => ({
  page_name: getCurrentTitle(),
  coupon_id: event.typeId ?? '',
  coupon_name: event.typeName ?? '',
  coupon_type: event.useTypeName ?? '',
  coupon_platform: '线下券',
  coupon_use_method: event.eventTypeName ?? '',
  effect_time: event.eventEffDatetime ?? '',
  expire_time: event.eventExpDatetime ?? '',
  coupon_threshold_amount: Number(event.condAmount) > 0 ? event.condAmount : 0,
  coupon_amount: event.faceValue,
})

const priced = ({ eventTypeCode, points, cash }: CouponEvent, number: number): Properties => {
  const method = BUY_METHODS[eventTypeCode ?? '']
  return method
    ? {
        coupon_buy_method: method,
        coupon_buy_integral: Number(points ?? 0) * number,
        coupon_buy_amount: accMul(cash, number),
      }
    : {}
}

const reportView = (event: CouponEvent) =>
  senTrack('CouponDetailPageView', { ...described(event), ...priced(event, 1) })

/* Taking a coupon */

/** What the coupons cost, after what a gift card pays. */
export interface CouponCharge {
  num: number
  amount: Amount
  points: Amount
  giftCardAmount?: number
}

export interface Submission extends Partial<CouponCharge> {
  eventId: Id
  inviter?: string
  sceneCode?: string
}

/** `countsAsView`: taking a coupon also reports a view of its page. */
export const submitting =
  (countsAsView: boolean) => async (data: Submission, options?: Pick<RequestOptions, 'quiet'>) => {
    const body = { ...member(), mobile: phone(), num: 1, amount: 0, points: 0, ...data }
    const report = (is_success: boolean, fail_reason: string, { isView }: { isView: boolean }) =>
      void reportReceipt(data, { coupon_buy_number: body.num, is_success, fail_reason }, isView)
    try {
      const response = await post<OrderPayment | null>(activity('exec.submit'), body, options)
      report(succeeded(response), '', { isView: countsAsView })
      return response
    } catch (reason) {
      report(false, failReason(reason), { isView: true })
      throw reason
    }
  }

/** Takes a coupon. Code 90001 says that an earlier one is still to be paid. */
export const submitInfo = submitting(true)

/** The response does not describe the coupon, so it is looked up for the event. */
async function reportReceipt(data: Submission, outcome: Properties, isView: boolean) {
  const response = await attempt(
    post<CouponEvent | null>(activity('info.getinfo'), { ...member(), ...data }, IN_BACKGROUND),
  )
  const event = succeeded(response) && response.data
  if (!event) return
  if (isView) reportView(event)
  senTrack('CouponReceive', {
    ...described(event),
    ...outcome,
    ...priced(event, Number(outcome.coupon_buy_number)),
  })
}

/* Orders of coupons that cost something */

/** The member's coupon orders, paid or not. */
export const nopayList = (data: Call = {}, options?: RequestOptions) =>
  post<DataPage<CouponOrder> | null>(
    activity('exec.getorderlist'),
    { ...member(), pageNo: 1, pageSize: 20, ...data },
    options,
  )

/** One coupon order, paid or not. */
export const nopayDetail = (orderId: Id, options?: RequestOptions) =>
  post<CouponOrder | null>(activity('exec.getorderdetail'), { ...member(), orderId }, options)

export const nopayCancel = (data: { orderId: Id }) =>
  post(activity('exec.cancel'), {
    ...member(),
    mobile: phone(),
    cancelSource: '1',
    cancelRemark: '顾客自行取消',
    ...data,
  })

/** The payment request of a coupon order that is still to be paid. */
export const payorder = (data: { orderId: Id }) =>
  post<OrderPayment | null>(activity('exec.payorder'), { ...member(), ...data })

/** As `payorder`, for an order that was placed at a till. Anyone with its code can pay it. */
export const searchpayorder = (
  data: { channel: 'TENANT'; custId: '0'; orderId: Id },
  options?: RequestOptions,
) => post<OrderPayment | null>(activity('exec.payorder'), data, options)

/** Refunds a whole coupon order. */
export const refund = (data: { oriOrderId: Id }) =>
  post(activity('exec.refund_order'), { ...member(), ...data })

/** Refunds one coupon, a whole package, or a batch of a red packet. */
export const refundApply = (data: { accntNo: string; oriOrderId: Id; packageId: Id; batchId: Id }) =>
  post(activity('exec.refund_apply'), { ...member(), ...data })

/** Whether a package can be refunded, and which of its coupons prevent that. */
export const refundCheckpackage = (data: { oriOrderId: Id; packageId: Id }) =>
  post<{ canRefund?: string; packageList?: PackageEntry[] | null } | null>(
    activity('exec.refund_checkpackage'),
    {
      ...member(),
      ...data,
    },
  )

/** The batches in which a red packet was bought, and whether each can be refunded. */
export const refundCheckbalance = (data: { groupId: Id; typeId: Id }) =>
  post<{ batchList?: RefundBatch[] | null } | null>(activity('exec.refund_checkbalance'), {
    ...member(),
    ...data,
  })

/* The member's own coupons. The member id can't be overridden in these calls. */

/** Activates a coupon by its number. */
export const activeAccntNo = (accntNo: string) =>
  post<ActivatedCoupon[] | null>('/vrm-coupon-admin/batchcoupon/activebyaccntno', {
    ...member(),
    accntNo,
  })

/** The dictionaries of categories, stores and use types. The request says "useType", the response "usetype". */
export const getByType = (type = 'appcat,appmkt,useType') =>
  post<CouponBaseData[] | null>('/vrm-coupon-admin/basedata/getByType', { type })

/** The campaigns whose coupons get a tab of their own in the wallet. */
export const getpopevtscd = () =>
  requestApi<CouponSchedule[] | null>('/vrm-coupon-admin/evtscd/getpopevtscd', 'get', { entId: 0 })

type CouponList = DataPage<OfflineCoupon> | null

/** The member's store coupons. */
export const getEvtscdList = (data: Call = {}) =>
  post<CouponList>('/vrm-accnt-api/rest?method=vrm.coupon.getlist', {
    ...data,
    entId: '0',
    status: data.status || '01,02,05',
    ...member(),
  })

/** The store coupons that the member can give to friends. */
export const getcanpresentlist = (data: Call = {}) =>
  post<CouponList>('/vrm-accnt-api/rest?method=vrm.coupon.getcanpresentlist', {
    ...data,
    entId: '0',
    ...member(),
  })

/** One of the member's store coupons. */
export const getEvtscdDetails = (data: { couponNo: string }, options?: RequestOptions) =>
  post<OfflineCoupon | null>(
    '/vrm-accnt-api/rest?method=vrm.coupon.getinfo',
    { ...data, ...member() },
    options,
  )

/** Accounts of cash gifts. */
export const vipTicket = (query: PageQuery = {}) =>
  requestApi<{ cust_accnts?: CashGiftAccount[] | null; rowsCount?: Amount } | null>(
    '/mallapi/couponuser/vipTicket',
    'get',
    { ...query, status: 0 },
  )

/* Vouchers of the short-video platform */

export const getTiktokCoupon = (data: { store: string; qrcode: string }, options?: RequestOptions) =>
  post<TiktokCoupon | null>(
    '/vrm-accnt-api/rest?method=vrm.coupon.checkdouyin',
    { ...member(), ...data },
    options,
  )

/** Turns a voucher into store coupons. */
export const exchangeTiktokCoupon = (data: { store: string; couponTypeCode?: string; couponNo?: string }) =>
  post('/vrm-accnt-api/rest?method=vrm.coupon.exchangedouyin', { ...member(), ...data })
