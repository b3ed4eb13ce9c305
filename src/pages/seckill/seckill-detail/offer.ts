import type { SeckillInfo } from '@/api/campaigns'
import { hasAmount, priceCut } from '@/utils/money'
import { listOf, numberOf } from '@/utils/values'
import { isSoldOut, phaseOf } from '../halls'

/* What can be bought on the page, and for how much. */

const BUTTONS = { announced: '即将开始', running: '立即购买', ended: '已结束' }

/** The button that buys at the flash price. An item without a hall has none, and sells at its retail price. */
export function flashOffer(item: SeckillInfo) {
  const phase = item.seckillHall ? phaseOf(item.seckillHall) : 'ended'
  const soldOut = phase !== 'announced' && isSoldOut(item)
  return {
    phase,
    isOpen: phase === 'running' && !soldOut && hasAmount(item.seckillPrice),
    text: soldOut ? '已售罄' : BUTTONS[phase],
  }
}

/** Why the item can't be bought at the flash price; undefined when it can. */
export function flashObstacle(item: SeckillInfo) {
  if (flashOffer(item).phase !== 'running') return '当前时间不能发起秒杀！'
  if (!hasAmount(item.seckillPrice)) return '该商品暂时不能购买'
  if (numberOf(item.goodsSku?.stock) <= 0) return '秒杀商品库存不足'
  return isSoldOut(item) ? '卖出数量已达限量' : undefined
}

/** What the flash price saves, with one decimal; nothing when it is not lower. */
export function savingOf({ goodsSku, seckillPrice }: SeckillInfo) {
  const saving = priceCut(goodsSku?.salesPrice, seckillPrice)
  return saving > 0 ? saving.toFixed(1) : undefined
}

export const specText = ({ goodsSku }: SeckillInfo) =>
  listOf(goodsSku?.specs)
    .map(({ specValueName }) => specValueName)
    .join(';')
