import type { GoodsSpu } from '@/api/records/goods'
import type { PosterConfig } from '@/components/sharing/records'
import { formatImg750 } from '@/utils/filters'
import { yuan } from '@/utils/money'

const WIDTH = 750
const MARGIN = 40
const PICTURE = WIDTH - 2 * MARGIN
const HEAD = 150
const CODE = 200

/** A goods item on a card, with a code that opens it. */
export function posterOf({ name, picUrls, priceDown }: GoodsSpu, sharer?: string): PosterConfig {
  const below = HEAD + PICTURE + 44
  const besideCode = PICTURE - CODE - MARGIN
  const grey = { fontSize: 26, color: '#6c6c76' }
  return {
    width: WIDTH,
    height: 1200,
    backgroundColor: '#ffffff',
    images: [
      {
        x: MARGIN,
        y: HEAD,
        width: PICTURE,
        height: PICTURE,
        url: formatImg750(picUrls?.[0]),
        borderRadius: 24,
      },
      { x: WIDTH - MARGIN - CODE, y: below, width: CODE, height: CODE, qrCodeName: 'goods' },
    ],
    texts: [
      {
        x: MARGIN,
        y: 44,
        text: sharer ? `${sharer} 推荐给您` : '好物推荐',
        fontSize: 38,
        fontWeight: 'bold',
        width: PICTURE,
      },
      { x: MARGIN, y: 98, text: '青禾悦选', ...grey },
      { x: MARGIN, y: below, text: name, fontSize: 32, width: besideCode, lineNum: 2 },
      {
        x: MARGIN,
        y: below + 108,
        text: yuan(priceDown, '￥'),
        fontSize: 48,
        color: '#e53c43',
        fontWeight: 'bold',
      },
      { x: MARGIN, y: below + 176, text: '扫码查看商品', ...grey },
    ],
  }
}
