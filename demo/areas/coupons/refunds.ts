import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { yuan } from '../../state/basics'
import type { Member } from '../../state/members'
import type { HeldStoreCoupon } from '../../state/store-coupons'

const EXEC = 'POST /vrm-activity-api/rest?method=vrm.activity.api.exec'

const isRefundable = ({ canRefund, status }: HeldStoreCoupon) => canRefund === 'Y' && status !== '02'

/** Refunds of single coupons, red-packet batches and packages. */
const refunds: Area = ({ storeCoupons }) => {
  /** A red packet was bought in two batches. */
  const batches = new Map<HeldStoreCoupon, { batchId: string; balance: number }[]>()

  function batchesOf(coupon: HeldStoreCoupon) {
    const first = yuan((Number(coupon.amount) * 5) / 8)
    const balances = [first, yuan(Number(coupon.amount) - first)]
    if (!batches.has(coupon))
      batches.set(
        coupon,
        balances.map((balance, index) => ({ batchId: `B${index + 1}`, balance })),
      )
    return batches.get(coupon)!
  }

  const packageOf = (member: Member, orderId: unknown, packageId: unknown) =>
    storeCoupons.of(member).filter((each) => each.srcOrderno === orderId && each.combcouponcode === packageId)

  /** Returns whether anything is left of the coupon. */
  function refundBatch(coupon: HeldStoreCoupon, batchId: unknown) {
    const batch = batchesOf(coupon).find((each) => each.batchId === batchId) ?? refuse('退款批次不存在')
    batches.set(
      coupon,
      batchesOf(coupon).filter((each) => each !== batch),
    )
    coupon.amount = coupon.facevalue = yuan(Number(coupon.amount) - batch.balance)
    return coupon.amount > 0
  }

  return {
    [`${EXEC}.refund_checkbalance`]: ({ member, body }) => ({
      batchList: storeCoupons
        .of(member())
        .filter((coupon) => coupon.couponTypeCode === body.typeId)
        .flatMap((coupon) => {
          const { canRefund, srcOrderno, effDate, expDate } = coupon
          return batchesOf(coupon).map((batch) => ({ ...batch, canRefund, srcOrderno, effDate, expDate }))
        }),
    }),

    [`${EXEC}.refund_checkpackage`]: ({ member, body }) => {
      const coupons = packageOf(member(), body.oriOrderId, body.packageId)
      return {
        canRefund: coupons.every(isRefundable) ? 'Y' : 'N',
        packageList: coupons.map((coupon) => ({
          id: coupon.couponNo,
          canRefund: isRefundable(coupon) ? 'Y' : 'N',
          shouldRefundAmt: coupon.amount,
          typeName: coupon.couponName,
          useTypeName: coupon.useTypeName,
        })),
      }
    },

    [`${EXEC}.refund_apply`]: ({ member, body }) => {
      const coupon = storeCoupons.get(member(), body.accntNo)
      const coupons = body.packageId ? packageOf(member(), body.oriOrderId, body.packageId) : [coupon]
      if (!coupons.every(isRefundable)) refuse('当前优惠券不支持退款')
      if (coupon.status === '07') refuse('请先取消转赠')
      if (coupon.useType === '01' && refundBatch(coupon, body.batchId)) return
      for (const each of coupons) storeCoupons.refund(member(), each)
    },
  }
}

export default refunds
