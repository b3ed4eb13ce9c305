import type { SeckillInfo } from '@/api/campaigns'

export const SECKILL_LIST = '/pages/seckill/seckill-list/index'
export const BARGAIN_LIST = '/pages/bargain/bargain-list/index'

/** The list of a goods item's hall. It would take an `id` for its category where the link names none. */
export const seckillLink = ({ id, seckillHallId }: SeckillInfo, category?: string) =>
  category
    ? `${SECKILL_LIST}?id=${id}&seckillHallId=${seckillHallId}&categoryId=${encodeURIComponent(category)}`
    : `${SECKILL_LIST}?seckillHallId=${seckillHallId}`
