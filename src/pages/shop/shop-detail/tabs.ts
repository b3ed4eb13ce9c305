import type { ShopDesign } from '@/api/shops'
import { imgUrl } from '@/utils/pictures'
import { listOf } from '@/utils/values'

/** The numbers are those of links (`cur=6`) and of the icons' files. */
export enum Tab {
  Home = 1,
  Goods = 2,
  Categories = 3,
  Posts = 4,
  Member = 6,
}

/** The boutique brand tells its story in two pictures, in place of posts. */
export const isBoutique = (shopName?: string) => String(shopName).includes('兰山居')

const TABS = [
  { tab: Tab.Home, id: 'NavChange1', name: '首页' },
  { tab: Tab.Goods, id: 'NavChange2', name: '商品' },
  { tab: Tab.Posts, id: 'NavChange3', name: '品牌秀秀' },
  { tab: Tab.Categories, id: 'NavChange4', name: '分类' },
  { tab: Tab.Member, id: 'NavChange', name: '会员' },
]

interface BarOptions {
  shopName?: string
  settings?: ShopDesign['pageComponent']
  hasMembership?: boolean
}

/** The items of the bottom bar. The design may give the first one its own label and selected icon. */
export function barItems({ shopName, settings, hasMembership }: BarOptions) {
  const { text, selectedIconPath } = listOf(settings?.tabbarItems).at(0) ?? {}
  const labels: Partial<Record<Tab, string>> = {
    [Tab.Home]: text,
    [Tab.Posts]: isBoutique(shopName) ? '品牌故事' : undefined,
  }
  const homeIcon = String(selectedIconPath).startsWith('http') && selectedIconPath

  return TABS.filter(({ tab }) => tab !== Tab.Member || hasMembership).map(({ tab, id, name }) => ({
    tab,
    label: labels[tab] || name,
    icon: imgUrl(`live/shop/thememobile/${tab}-001.png`),
    selectedIcon: (tab === Tab.Home && homeIcon) || imgUrl(`live/shop/thememobile/${tab}-002.png`),
    track: { id, name: `切换${name}tab`, content: `点击切换到底部${name}tab` },
  }))
}
