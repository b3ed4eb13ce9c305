import type { SeckillInfo } from '@/api/campaigns'

export const SECKILL_LIST = '/pages/seckill/seckill-list/index'
export const BARGAIN_LIST = '/pages/bargain/bargain-list/index'

/** The link to a flash-sale hall. The list would take `id` as its category if the link named none. */
export const seckillLink = ({ id, seckillHallId }: SeckillInfo, category?: string) =>
  category
    ? `${SECKILL_LIST}?id=${id}&seckillHallId=${seckillHallId}&categoryId=${encodeURIComponent(category)}`
    : `${SECKILL_LIST}?seckillHallId=${seckillHallId}`

/** The id that the detail page needs. In some records only their hall's record has it. */
export const entryIdOf = ({ seckillHallInfo, seckillHallInfoId }: SeckillInfo) =>
  seckillHallInfo?.id ?? seckillHallInfoId
