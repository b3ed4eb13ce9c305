import { getCurrentTitle } from '@/analytics/titles'
import { failReason, senTrack, type Properties } from '@/analytics/track'
import { attempt } from './errors'
import { segment, succeeded, withClickId } from './parts'
import type { CouponInfo, CouponUser } from './records/coupon'
import type { GoodsSpu } from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import type { GoodsFilters } from './records/search'
import { request, requestApi, type RequestOptions } from './request'

/* Coupons of the online mall */

/** Receives a coupon. A quiet call that fails is not reported to analytics either. */
export async function couponUserSave(
  { couponId }: { couponId: Id },
  { quiet = false }: Pick<RequestOptions, 'quiet'> = {},
) {
  // The server is told whether the call is quiet.
  const body = withClickId({ couponId, ...(quiet && { errModalHide: true }) })
  try {
    const response = await requestApi<CouponUser | null>('/mallapi/couponuser', 'post', body, { quiet })
    // A refusal that names the coupon is reported too.
    if ('data' in response && response.data)
      reportReceipt(couponId, response.data, { is_success: succeeded(response), fail_reason: '' })
    return response
  } catch (reason) {
    if (!quiet) void reportRefusal(couponId, reason)
    throw reason
  }
}

const couponPath = (id: Id) => `/mallapi/couponinfo/${segment(id)}`

/** Reports a view of the coupon's page to analytics, unless `track` is false. */
export async function getCouponInfo(id: Id, { track = true, quiet = false } = {}) {
  const response = await request<CouponInfo>(couponPath(id), 'get', undefined, { quiet })
  if (track && succeeded(response) && response.data)
    senTrack('CouponDetailPageView', described(response.data.id, response.data))
  return response
}

const USES: Record<string, string> = {
  1: '全部商品可用',
  2: '指定商品可用',
  3: '指定商品不可用',
  4: '指定商品可用',
}

const described = (couponId: Id, coupon: CouponInfo): Properties => ({
  page_name: getCurrentTitle(),
  coupon_id: couponId,
  coupon_platform: '线下券',
  coupon_name: coupon.name,
  coupon_type: '电子券',
  coupon_use_method: USES[String(coupon.suitType)] ?? '',
  effect_time: coupon.validBeginTime,
  expire_time: coupon.validEndTime,
  coupon_buy_amount: 0,
  coupon_threshold_amount: coupon.premiseAmount,
  coupon_amount: Number(coupon.reduceAmount) ? coupon.reduceAmount : coupon.discount,
})

const reportReceipt = (couponId: Id, coupon: CouponInfo, outcome: Properties) =>
  senTrack('CouponReceive', { ...described(couponId, coupon), ...outcome })

/** The response to a refused call doesn't describe the coupon, so it is looked up for the event. */
async function reportRefusal(couponId: Id, reason: unknown) {
  const response = await attempt(request<CouponInfo>(couponPath(couponId), 'get', undefined, { quiet: true }))
  if (succeeded(response) && response.data)
    reportReceipt(couponId, response.data, { is_success: false, fail_reason: failReason(reason) })
}

/** The coupons that the user has received. */
export const couponUserPage = (query: PageQuery & { status?: string; group?: number | string }) =>
  request<Records<CouponUser>>('/mallapi/couponuser/page', 'get', query)

/** The coupons that the mall offers. */
export const couponInfoPage = (query: PageQuery & { shopId?: Id; spuId?: Id }) =>
  request<Records<CouponInfo>>('/mallapi/couponinfo/page', 'get', query)

/** The goods that a coupon applies to. */
export const getGoodsInfoByCouponId = (query: PageQuery & Partial<GoodsFilters> & { couponId: Id }) =>
  request<Records<GoodsSpu>>('/mallapi/couponinfo/getGoodsInfoByCouponId', 'get', query)

export interface RecommendedCoupon {
  /** 1 a mall coupon that the user holds, 2 a store coupon, 3 a mall coupon still to be taken. */
  type?: number | string
  couponId?: Id
  couponName?: string
  usageDesc?: string
  /** What it saves. */
  discount?: number | string
}

export const getRecommendCoupon = () =>
  requestApi<RecommendedCoupon | null>('/mallapi/couponuser/recommended-coupons', 'get')
