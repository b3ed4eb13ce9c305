import type { Advert } from '@/api/adverts'
import type { Amount } from '@/api/records/result'
import { pageUrl } from '@/platform/pages'
import { listOf } from '@/utils/values'

const PICTURE = 1
const FLASH_SALE = 2
const BARGAIN = 3

export const isPicture = ({ type }: Advert) => Number(type ?? PICTURE) === PICTURE

/** The first campaign advert with goods, which is shown in place of all pictures. */
export const campaignOf = (adverts: Advert[]) => adverts.find((advert) => cellsOf(advert).length)

/** 59 of 100 is "5.9折秒". */
function discountText(price?: Amount, original?: Amount) {
  const tenths = Math.round((Number(price) / Number(original)) * 100) / 10
  return Number.isFinite(tenths) ? `${tenths}折秒` : '秒杀'
}

/** The goods cells of a campaign advert. */
export function cellsOf({ type, seckillInfos, bargainInfos }: Advert) {
  if (Number(type) === FLASH_SALE) {
    return listOf(seckillInfos).map(({ id, picUrl, seckillPrice, originalPrice }, index) => ({
      picUrl,
      text: discountText(seckillPrice, originalPrice),
      content: `秒杀商品点击${index + 1}`,
      link: pageUrl('/pages/seckill/seckill-list/index', { id: Number(id) > 0 ? id : undefined }),
    }))
  }
  return listOf(Number(type) === BARGAIN ? bargainInfos : []).map(({ picUrl, needPeopleNum }, index) => ({
    picUrl,
    text: `最多邀请${needPeopleNum ?? 0}人`,
    content: `砍价商品点击${index + 1}`,
    link: pageUrl('/pages/bargain/bargain-list/index'),
  }))
}
