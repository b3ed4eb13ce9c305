import type { OrderTier } from '@/api/records/water-tree'
import { listOf } from '@/utils/values'

/** What orders pay by their amount. The last tier has no upper end. */
export const tierLines = (tiers: OrderTier[] | null | undefined, currency: string) =>
  listOf(tiers).map(({ minAmount, maxAmount, reward }, index, { length }) =>
    index < length - 1
      ? `订单金额满${minAmount}元至${maxAmount}元之间，奖励${reward}${currency},`
      : `订单金额满${minAmount}元以上，奖励${reward}${currency},`,
  )
