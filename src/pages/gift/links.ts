import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl, type QueryValues } from '@/platform/pages'

export const GIFT_HOME = '/pages/gift/gift-card/index'
export const MY_CARDS = '/pages/gift/my-gift-card/index'
export const GIVE_LIST = '/pages/gift/give/list/index'
export const TRANSFERS = '/pages/gift/give/record-list/index'
export const RECEIVE = '/pages/gift/give/receive/index'
export const SHOP = '/pages/shop/shop-detail/index'

export const openRules = () => navigateTo(pageUrl('/pages/goods/goodsrules/goodsrules', { pageName: 'gift' }))

export function openCardShop(id: Id | undefined, query?: QueryValues) {
  if (id) toPage(SHOP, { query: { ...query, id } })
  else void showToast('礼品卡店铺不存在！')
}

export const CARD_SCAN_NEEDS = '扫描礼品卡上的二维码需要相机权限，识别本地图片需要照片权限'
