import { isPointsGoods, type GoodsSku, type GoodsSpu } from '@/api/records/goods'
import { isLimited } from '@/components/goods/marks'
import { isAvailable, isCanBuy, isOnSale, isOutOfStock, isPriced } from '@/components/goods/sale'
import { readDate } from '@/utils/date'

/**
 * What the bottom bar offers. `level`: the viewer's member level is too low. Guests have none yet. They are offered all that is
 * not for certain levels, and sign in to buy it.
 */
export function offerOf(goods: GoodsSpu, sku?: GoodsSku, { isGuest = false } = {}) {
  if (!isCanBuy(goods) && (!isGuest || isLimited(goods))) return 'level'
  if (isPointsGoods(goods))
    return isOutOfStock(goods) || (sku && !isAvailable(sku)) ? 'exchanged-out' : 'exchange'
  if (!isOnSale(goods)) return 'reminder'
  if (isOutOfStock(goods)) return goods.newCustomerGoods ? 'sold-out' : 'reminder'
  return isPriced(goods, sku && [sku]) ? 'buy' : 'unpriced'
}

const LEVELS: Record<string, string | undefined> = {
  102: '仅限金卡以上专享',
  103: '仅限钻石以上专享',
  108: '仅限黑钻以上专享',
}

export const levelText = ({ memberLevelLimit = '' }: GoodsSpu) => LEVELS[memberLevelLimit] ?? '会员等级不够'

/** The two lines on the button of an announced pre-sale: "01月08日" and "10:00 开售". */
export function presaleLines({ goodsSpuInfoVo }: GoodsSpu) {
  const start = readDate(goodsSpuInfoVo?.presaleStartTime)
  return start ? [start.format('MM月DD日'), start.format('HH:mm [开售]')] : ['即将开售']
}
