import type { ShopDesign, ShopInfo } from '@/api/shops'
import type { PosterConfig, PosterText, ShareParams } from '@/components/sharing/records'
import { pageUrl, type ShareCard } from '@/platform/pages'
import type { UserInfo } from '@/store/user'
import { formatImg360, formatImg750 } from '@/utils/filters'
import { isOn } from '@/utils/values'

const SLOGAN = '发现一个好店铺，推荐给你呀'

/** What the bar's share button sends. */
export function shareCardOf(
  shop: { id: string; name?: string },
  settings: ShopDesign['pageComponent'],
  user: UserInfo | undefined,
): ShareCard {
  const designed = isOn(settings?.shareShow) ? settings : undefined
  return {
    title: designed?.shareTitle || shop.name || '',
    imageUrl: designed?.shareImageUrl ? `${designed.shareImageUrl}-jpg_w360_q90` : '',
    path: pageUrl('/pages/shop/shop-detail/index', {
      id: shop.id,
      sharer_user_code: user?.userCode || undefined,
    }),
  }
}

const ONE_LINE = { baseLine: 'middle', width: 570, lineNum: 1, zIndex: 200 } as const
const DETAIL = { ...ONE_LINE, fontSize: 28, color: '#666666' }
const HEADING = { baseLine: 'top', fontSize: 38, color: '#080808' } as const

function posterOf(shop: ShopInfo, user: UserInfo | undefined): PosterConfig {
  const avatar = user?.headimgUrl
  const nickName: PosterText = {
    x: 123,
    y: 61,
    text: user?.nickName,
    baseLine: 'middle',
    fontSize: 32,
    color: '#8d8d8d',
  }
  return {
    width: 750,
    height: 1280,
    backgroundColor: '#fff',
    debug: false,
    blocks: [
      { x: 30, y: 183, width: 690, height: 808, borderWidth: 2, borderColor: '#f0c2a0', borderRadius: 20 },
      { x: 59, y: 770, width: 634, height: 74, backgroundColor: '#fff', opacity: 0.5, zIndex: 100 },
    ],
    images: [
      { x: 59, y: 210, width: 634, height: 634, url: formatImg750(shop.imgUrl) },
      { x: 92, y: 1020, width: 230, height: 230, url: '', qrCodeName: 'qrCodeName' },
      ...(avatar
        ? [{ x: 40, y: 30, width: 62, height: 62, borderRadius: 62, url: formatImg360(avatar) }]
        : []),
    ],
    texts: [
      { ...HEADING, x: 40, y: 113, text: SLOGAN },
      { ...HEADING, ...ONE_LINE, x: 92, y: 810, text: shop.name },
      { ...DETAIL, x: 82, y: 900, text: shop.address },
      { ...DETAIL, x: 82, y: 950, text: shop.phone },
      { ...DETAIL, x: 540, y: 950, text: `${shop.collectCount ?? 0}人已收藏` },
      { ...HEADING, x: 360, y: 1065, text: '长按识别二维码' },
      { x: 360, y: 1123, text: '超值好货快来购买', baseLine: 'top', fontSize: 28, color: '#929292' },
      ...(avatar ? [nickName] : []),
    ],
  }
}

/** What the info block's share sheet offers. */
export const shareParamsOf = (shop: ShopInfo, user: UserInfo | undefined): ShareParams => ({
  title: SLOGAN,
  desc: shop.name,
  imgUrl: formatImg360(shop.imgUrl),
  scene: shop.id,
  page: 'pages/shop/shop-detail/index',
  posterConfig: posterOf(shop, user),
})
