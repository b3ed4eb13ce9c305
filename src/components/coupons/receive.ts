import { promiseTimeout } from '@vueuse/core'
import { shallowRef, watch } from 'vue'
import { couponUserPage, getCouponInfo } from '@/api/coupons'
import { attempt, withoutWords } from '@/api/errors'
import type { CouponUser } from '@/api/records/coupon'
import type { ApiResult, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { findCopy, receiveCopy } from '@/app/coupon-steps'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { addReader, stepState, whenOver } from '@/store/steps'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { listOf, numberOf } from '@/utils/values'

/** How many ms it takes until the server's prices include a coupon that was just received. */
export const SETTLING_TIME = 500

/** The coupon that was received last. Other open pages that offer it watch this. */
const newest = shallowRef<{ couponId: Id; copy: CouponUser }>()

/** The copies that were received since the last order, which may have used those before. An estimate may not know them yet. */
const received = new Map<string, CouponUser>()
const keyOf = (couponId: Id) => [getUserInfo()?.id, couponId].join()
addReader({ about: () => targets.purchase.all, read: () => received.clear() })

/** The usable copy that the user holds, if any. */
async function heldCopy(couponId: Id, options?: { quiet: boolean }) {
  const copy = await findCopy(couponId, options)
  return isUsable(copy) ? copy : usableCopy(couponId)
}

/** Receives a mall coupon; a user can hold one of each. `onReceived` is also called if another page has received it. */
export function useReceiving(couponId: Id, onReceived: (copy: CouponUser) => unknown = () => {}) {
  watch(newest, (last) => String(last?.couponId) === String(couponId) && onReceived(last!.copy), {
    flush: 'sync',
  })

  return useStep({
    on: targets.mallCoupon(couponId),
    send: () => receiveCopy(couponId),
    find: () => heldCopy(couponId),
    // The coupon that the user holds may be an old one, so it doesn't prove that this request has succeeded.
    refusalStands: true,
    async failed() {
      const copy = await attempt(heldCopy(couponId, { quiet: true }))
      if (copy) newest.value = { couponId, copy }
    },
    isFree: true,
    said: '优惠券已领取',
    happened: (copy) => received.set(keyOf(couponId), copy),
    done(copy) {
      void showToast('领取成功', { icon: 'success' })
      newest.value = { couponId, copy }
    },
  })
}

/** How many ms a purchase waits to hear of its coupon. */
const PATIENCE = 1500

/** What the server responds, without a message if it fails. Undefined while it can't tell. */
const inTime = <Data>(ask: () => Promise<ApiResult<Data>>) =>
  Promise.race([attempt(withoutWords(async () => unwrap(await ask()))), promiseTimeout(PATIENCE)])

const NEWEST = { searchCount: false, current: 1, size: 20, ascs: '', descs: 'create_time' }

/** The buyer's newest usable ("0") or used ("1") copies. Undefined while the server can't tell. */
async function copiesOf(status: '0' | '1') {
  const page = await inTime(() => couponUserPage({ ...NEWEST, status }))
  return page ? listOf(page.records) : undefined
}

/**
 * The coupon's record need not name the buyer's copy, but the list of the usable ones does. `assumed` is the copy for as long as
 * the list is late or may go on.
 */
export async function usableCopy(couponId: Id, assumed?: CouponUser) {
  const copies = await copiesOf('0')
  const copy = copies?.find((each) => String(each.couponId) === String(couponId))
  return copy ?? (copies && copies.length < NEWEST.size ? undefined : assumed)
}

export const isUsable = (copy?: CouponUser | null) => Boolean(copy) && numberOf(copy!.status) === 0

/**
 * Receives the coupon that an estimated price counts on, without telling the buyer. Resolves with the coupon's id if
 * the buyer holds it then, otherwise with undefined.
 * `settles`: it waits until a pricing sees a coupon that is new.
 */
export function useCouponOfPrice({ settles = false } = {}) {
  const { submit } = useStep({
    on: targets.mallCoupon,
    note: (couponId: Id) => couponId,
    send: (couponId) => receiveCopy(couponId, { quiet: true }),
    // One that the buyer has held for long serves as well.
    find: ({ note: couponId }) => heldCopy(couponId, { quiet: true }),
    isFree: true,
    said: '优惠券已领取',
    happened: (copy) => received.set(keyOf(copy.couponId), copy),
  })

  return async ({ couponId, couponUserId }: { couponId?: Id; couponUserId?: Id | null }) => {
    if (!couponId) return undefined
    const target = targets.mallCoupon(couponId)
    const latest = () => received.get(keyOf(couponId))
    const before = latest()
    /** The copies that the buyer holds, by their ids. */
    const held = [couponUserId, before?.id].filter(Boolean).map(String)

    /** The copy that the coupon's record names. */
    let recorded: CouponUser | null | undefined
    if (held.length) {
      // An order may have used them since, while the estimate has stayed on screen. The list is asked along with the record,
      // and waited for only if that names no usable copy.
      const usable = usableCopy(couponId)
      const coupon = await inTime(() => getCouponInfo(couponId, { track: false }))
      if (!coupon || isUsable(coupon.couponUser) || (await usable)) return couponId
      recorded = coupon.couponUser
    }

    // A second request for the same coupon would be refused.
    while (stepState(target) === 'pending') await whenOver(target, 'pending')
    const used = held.length ? copiesOf('1') : undefined
    if (latest() === before) await submit(couponId)
    if (latest() !== before) {
      if (settles) await promiseTimeout(SETTLING_TIME)
      return couponId
    }
    // There is no new one. The record may name an older copy than the buyer holds, or none at all.
    const spent = [recorded, ...((await used) ?? [])].map((copy) => String(copy?.id))
    return held.some((id) => !spent.includes(id)) ? couponId : undefined
  }
}
