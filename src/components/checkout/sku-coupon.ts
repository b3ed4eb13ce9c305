import { promiseTimeout } from '@vueuse/core'
import { computed, ref, shallowRef, watch } from 'vue'
import { couponUserSave } from '@/api/coupons'
import { attempt } from '@/api/errors'
import type { GoodsSku } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'

/** The server needs a moment before a pricing sees a coupon that was just received. */
const SETTLING_TIME = 500

const bestCouponOf = (sku: Partial<GoodsSku>) => sku.estimatedPriceVo?.apiCouponNameIdVO ?? {}

/**
 * Finds the coupon that a SKU's estimate counts on, and receives it first if the buyer does not hold it. It does so
 * anew whenever there is a SKU again, and when the estimate counts on another coupon.
 */
export function useSkuCoupon(skuOf: () => Partial<GoodsSku> | undefined) {
  const couponIds = shallowRef<Id[]>([])
  const estimate = computed(() => {
    const sku = skuOf()
    if (!sku?.id) return ''
    const { couponId, couponUserId } = bestCouponOf(sku)
    return [sku.id, couponId, couponUserId].join()
  })
  const doneFor = ref('')
  /** SKUs share coupons, and a second request for the same one would be refused. */
  const receipts = new Map<string, Promise<Id | undefined>>()
  const begin = useLatest()

  async function receive(couponId: Id) {
    const coupon = await attempt(unwrap(couponUserSave({ couponId, errModalHide: true })))
    if (coupon) await promiseTimeout(SETTLING_TIME)
    else receipts.delete(String(couponId))
    return coupon?.couponId
  }

  async function infoCoupon() {
    const isLatest = begin()
    const asked = estimate.value
    doneFor.value = ''
    if (!asked) return
    const { couponId, couponUserId } = bestCouponOf(skuOf()!)
    let held = couponId
    if (couponId && !couponUserId) {
      if (!receipts.has(String(couponId))) receipts.set(String(couponId), receive(couponId))
      held = await receipts.get(String(couponId))
    }
    if (!isLatest()) return
    couponIds.value = held ? [held] : []
    doneFor.value = asked
  }

  watch(estimate, infoCoupon, { immediate: true })

  return { couponIds, isReady: computed(() => estimate.value !== '' && doneFor.value === estimate.value) }
}
