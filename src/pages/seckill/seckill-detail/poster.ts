import type { SeckillInfo } from '@/api/campaigns'
import { withSharer } from '@/components/sharing/campaign-poster'
import type { PosterConfig } from '@/components/sharing/records'
import type { UserInfo } from '@/store/user'
import { formatImg750 } from '@/utils/filters'
import { exactYuan } from '@/utils/money'

const INK = '#080808'
const GREY = '#929292'
const RED = '#ec1731'

/** The share poster, in its own 750 × 1280 pixels. */
export function salePoster(item: SeckillInfo, user?: UserInfo): PosterConfig {
  const price = [
    { text: '秒杀价', fontSize: 28, color: RED },
    { text: exactYuan(item.seckillPrice), fontSize: 36, color: RED, marginLeft: 30 },
  ]
  const retail = `零售价 ${exactYuan(item.goodsSku?.salesPrice)}`
  const fitted = { width: 570, lineNum: 1, baseLine: 'middle' } as const
  const poster = {
    width: 750,
    height: 1280,
    backgroundColor: '#fff',
    debug: false,
    blocks: [
      { x: 30, y: 183, width: 690, height: 808, borderWidth: 2, borderColor: '#f0c2a0', borderRadius: 20 },
      { x: 59, y: 770, width: 634, height: 74, backgroundColor: '#fff', opacity: 0.5, zIndex: 100 },
    ],
    texts: [
      { x: 30, y: 113, baseLine: 'top', text: item.shareTitle, fontSize: 38, color: INK },
      { x: 92, y: 810, ...fitted, text: item.goodsSpu?.name, fontSize: 38, color: INK, zIndex: 200 },
      { x: 59, y: 895, baseLine: 'middle', text: price },
      { x: 522, y: 895, baseLine: 'middle', text: retail, fontSize: 28, color: GREY },
      { x: 59, y: 945, ...fitted, text: item.goodsSpu?.sellPoint, fontSize: 28, color: GREY },
      { x: 360, y: 1065, baseLine: 'top', text: '长按识别二维码', fontSize: 38, color: INK },
      { x: 360, y: 1123, baseLine: 'top', text: '限时秒杀，抢到就是赚到！', fontSize: 28, color: GREY },
    ],
    images: [
      { x: 59, y: 210, width: 634, height: 634, url: formatImg750(item.picUrl) },
      { x: 92, y: 1020, width: 230, height: 230, qrCodeName: 'qrCodeName' },
    ],
  } satisfies PosterConfig
  return withSharer(poster, user)
}
