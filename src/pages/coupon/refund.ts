import { shallowRef } from 'vue'
import { UseType, type OfflineCoupon, type PackageEntry, type RefundBatch } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { refundApply, refundCheckbalance, refundCheckpackage } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { ask, tell } from '@/platform/dialogs'
import { readAgain } from '@/store/steps'
import { partOf, targets } from '@/store/targets'
import { listOf } from '@/utils/values'

const isRefundable = ({ canRefund }: { canRefund?: string }) => canRefund === 'Y'

async function refundableBatches({
  groupId = '',
  couponTypeCode = '',
}: Pick<OfflineCoupon, 'groupId' | 'couponTypeCode'>) {
  const check = await unwrap(refundCheckbalance({ groupId, typeId: couponTypeCode }))
  return listOf(check?.batchList).filter(isRefundable)
}

/** Refunds a bought store coupon: a red packet by its batches, a package as a whole, any other by itself. */
export function useRefund(coupon: () => OfflineCoupon, onRefunded: () => unknown) {
  /** Set while the member has to choose a batch. */
  const batches = shallowRef<RefundBatch[]>()
  /** Set when the refund of a package is refused: the coupons that are the reason. */
  const obstacles = shallowRef<PackageEntry[]>()
  /** The last batch was refused, maybe because it was refunded already. The member then sees which ones are left. */
  let hasFailed = false

  const step = {
    send: ({ couponNo, combcouponcode }: OfflineCoupon, { srcOrderno, batchId }: RefundBatch) =>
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
  }

  const { submit: send } = useStep({
    ...step,
    on: (refunded: OfflineCoupon, _purchase: RefundBatch) => targets.storeCoupon(refunded.couponNo),
  })

  const {
    busy: isRefunding,
    unclear,
    submit: sendBatch,
  } = useStep({
    ...step,
    on: partOf(targets.storeCoupon(coupon().couponNo), 'batch'),
    note: ({ groupId, couponTypeCode }, { srcOrderno, batchId }) => ({
      packet: { groupId, couponTypeCode },
      batch: [srcOrderno, batchId].join(),
    }),
    /** A refund that seems to have failed would lead to the next batch being refunded too. */
    async find({ note: { packet, batch } }) {
      const left = await refundableBatches(packet)
      return left.some(({ srcOrderno, batchId }) => [srcOrderno, batchId].join() === batch) ? undefined : true
    },
    // What was spent meanwhile can't be refunded either.
    refusalStands: true,
    failed: () => void (hasFailed = true),
  })

  async function apply() {
    const refunded = coupon()
    await send(refunded, refunded)
    // The other coupons of its package have gone too.
    if (refunded.combcouponcode) void readAgain(targets.storeCoupon.all)
  }

  async function refundRedPacket(packet: OfflineCoupon) {
    // This only finds out what has become of the last batch, before the member agrees to another.
    if (unclear.value) return sendBatch(packet, packet)
    const refundable = await refundableBatches(packet)
    if (refundable.length === 0) await tell('当前优惠券不支持退款')
    else if (refundable.length > 1 || hasFailed) batches.value = refundable
    else if (await ask('确定是否退款?')) await sendBatch(packet, refundable[0])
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
    if (chosen) await sendBatch(coupon(), chosen)
    else if (coupon().useType === UseType.RedPacket) await refundRedPacket(coupon())
    else if (coupon().combcouponcode) await refundPackage(coupon())
    else if (await ask('确定是否退款')) await apply()
  })

  return { batches, obstacles, isRefunding, refund }
}
