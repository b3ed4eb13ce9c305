import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import type { DeliveryRequest } from '@/api/records/checkout'
import { isPointsGoods, type GoodsSpu } from '@/api/records/goods'
import type { Amount, Id } from '@/api/records/result'
import { stockOf } from '@/components/goods/sale'
import type { Loader } from '@/composables/loader'
import { appConfig } from '@/config/settings'
import { showToast } from '@/platform/dialogs'
import { isOn, listOf } from '@/utils/values'
import type { Day } from './time-slots'

export enum Mode {
  Express = '0',
  PickUp = '1',
  SameCity = '2',
}

const MODES = [
  { value: Mode.Express, label: '快递发货' },
  { value: Mode.SameCity, label: '同城配送' },
  { value: Mode.PickUp, label: '到店自提' },
]

/**
 * The tabs of the allowed modes, which come as a list of codes or as a text of their digits. An order's list has "-1" for goods
 * that are not delivered. Goods with that text are still picked up: without a mode the SKU selector can't sell them.
 */
export function offeredModes(allowed?: Amount | Amount[] | null) {
  const codes = Array.isArray(allowed) ? allowed.map(String) : String(allowed ?? '')
  return MODES.filter(({ value }) => codes.includes(value))
}

/** What the delivery of some goods depends on. */
export type DeliveredGoods = Partial<GoodsSpu>

export type Place = Partial<ShopTakeAddress & Pick<UserAddress, 'userName'>>

/** What the time picker shows: no text while its times load, after a failure, and when the server has none. */
export interface PickedTime {
  text: string
  times: Loader<Day[]>
}

/** What the delivery chooser shows. */
export interface DeliveryChoice {
  distributionMode: Mode
  /** Undefined until the mode's list has loaded; an empty record when the buyer has no address. */
  address?: Place
  time?: PickedTime
  /** Loads the places and times again: an order may have been refused because one of them is gone. */
  reread?: () => void
}

export const timeTitle = (mode: Mode) => (mode === Mode.SameCity ? '同城配送' : '上门自提')

export const pickUpPromise = (shopId?: Id) =>
  `【下单后${String(shopId) === appConfig.teacherDeliveryShopId ? '请等待老师送货' : '30分钟可提货'}】`

/** The chosen time, under the name that it has in this mode. */
export function timeField(mode?: Mode, time?: PickedTime): DeliveryRequest {
  const text = time?.text || undefined
  if (mode === Mode.PickUp) return { takeTime: text }
  return mode === Mode.SameCity ? { deliveryTime: text } : {}
}

/**
 * Whether an order can be placed with this time. No time is only allowed if the server offers none. Otherwise the buyer
 * is told to wait, and times that failed to load are loaded again.
 */
export function isTimeKnown(time?: PickedTime) {
  const state = time?.times.state
  if (state !== 'loading' && state !== 'failed') return true
  if (state === 'failed') void time!.times.reload()
  void showToast('可选时间加载中，请稍后再提交')
  return false
}

/** Whether the SKU selector, opened in this mode, sells the goods itself. */
export function isSoldInline(goods: DeliveredGoods | undefined, modalSkuType?: string) {
  if (!goods) return false
  if (modalSkuType === '3' || isPointsGoods(goods)) return true
  const skus = listOf(goods.skus)
  const hasStock = (skus.length ? skus : [goods]).some((each) => stockOf(each) > 0)
  const isOnSale = isOn(goods.shelf) && isOn(goods.verifyStatus) && !isOn(goods.presaleType)
  return modalSkuType === '2' && isOnSale && hasStock
}
