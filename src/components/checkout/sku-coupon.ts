import { computed, ref, shallowRef, watch } from 'vue'
import type { GoodsSku } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { useCouponOfPrice } from '@/components/coupons/receive'
import { useLatest } from '@/composables/latest'

const bestCouponOf = (sku: Partial<GoodsSku>) => sku.estimatedPriceVo?.apiCouponNameIdVO ?? {}

/**
 * Finds the coupon that a SKU's estimated price counts on, and receives it if the buyer does not have it yet. It does
 * so again when the SKU or its coupon changes.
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
  /** The SKU and coupon that were selected last. They aren't selected again: the buyer may have unticked the coupon. */
  let taken = ''
  const receive = useCouponOfPrice({ settles: true })
  const begin = useLatest()

  async function infoCoupon() {
    const isLatest = begin()
    const asked = estimate.value
    doneFor.value = ''
    if (!asked) return
    const sku = skuOf()!
    const held = await receive(bestCouponOf(sku))
    if (!isLatest()) return
    const found = [sku.id, held].join()
    if (found !== taken) couponIds.value = held ? [held] : []
    taken = found
    doneFor.value = asked
  }

  watch(estimate, infoCoupon, { immediate: true })

  return { couponIds, isReady: computed(() => estimate.value !== '' && doneFor.value === estimate.value) }
}
