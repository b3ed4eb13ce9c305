import { shallowRef } from 'vue'
import { UseType, type OfflineCoupon, type PackageEntry, type RefundBatch } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { refundApply, refundCheckbalance, refundCheckpackage } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { ask, tell } from '@/platform/dialogs'
import { readAgain } from '@/store/steps'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

const isRefundable = ({ canRefund }: { canRefund?: string }) => canRefund === 'Y'

/** Refunds a bought store coupon: a red packet by its batches, a package as a whole, any other by itself. */
export function useRefund(coupon: () => OfflineCoupon, onRefunded: () => unknown) {
  /** Set while the member has to choose a batch. */
  const batches = shallowRef<RefundBatch[]>()
  /** Set when the refund of a package is refused: the coupons that are the reason. */
  const obstacles = shallowRef<PackageEntry[]>()

  const { submit: send } = useStep({
    on: (refunded: OfflineCoupon, _purchase: RefundBatch) => targets.storeCoupon(refunded.couponNo),
    send: ({ couponNo, combcouponcode }, { srcOrderno, batchId }) =>
      unwrap(
        whileShowing(
          '退款中',
          refundApply({
            accntNo: couponNo ?? '',
            oriOrderId: srcOrderno ?? '',
            packageId: combcouponcode ?? '',
            batchId: batchId ?? '',
          }),
        ),
      ),
    said: '优惠券已退款',
    async done() {
      await tell('退款成功')
      onRefunded()
    },
  })

  async function apply(purchase?: RefundBatch) {
    const refunded = coupon()
    await send(refunded, purchase ?? refunded)
    // The other coupons of its package have gone too.
    if (refunded.combcouponcode) void readAgain(targets.storeCoupon.all)
  }

  async function refundRedPacket({ groupId = '', couponTypeCode = '' }: OfflineCoupon) {
    const check = await unwrap(refundCheckbalance({ groupId, typeId: couponTypeCode }))
    const refundable = listOf(check?.batchList).filter(isRefundable)
    if (refundable.length === 0) await tell('当前优惠券不支持退款')
    else if (refundable.length > 1) batches.value = refundable
    else if (await ask('确定是否退款?')) await apply(refundable[0])
  }

  async function refundPackage({ srcOrderno, combcouponcode }: OfflineCoupon) {
    if (!(await ask('券包优惠券退款需要整体退款，是否继续退款?'))) return
    const request = { oriOrderId: srcOrderno ?? '', packageId: combcouponcode ?? '' }
    const check = await unwrap(whileShowing('退款中', refundCheckpackage(request)))
    if (check && isRefundable(check)) await apply()
    else obstacles.value = listOf(check?.packageList).filter((entry) => !isRefundable(entry))
  }

  /** Starts a refund, or goes on with the batch that was chosen. */
  const { submit: refund } = useSubmit(async (chosen?: RefundBatch) => {
    batches.value = undefined
    if (chosen) await apply(chosen)
    else if (coupon().useType === UseType.RedPacket) await refundRedPacket(coupon())
    else if (coupon().combcouponcode) await refundPackage(coupon())
    else if (await ask('确定是否退款')) await apply()
  })

  return { batches, obstacles, refund }
}
