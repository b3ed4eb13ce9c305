import {
  Award,
  BatteryCharging,
  CalendarCheck,
  Car,
  CreditCard,
  Crown,
  Gift,
  Luggage,
  MessageSquareHeart,
  MessageSquareText,
  Package,
  ReceiptText,
  RotateCcw,
  Scissors,
  Truck,
  Users,
  Wallet,
  type LucideIcon,
} from '@lucide/vue'
import type { RecommendedCoupon } from '@/api/coupons'
import type { Amount } from '@/api/records/result'
import { appConfig } from '@/config/settings'
import { pageUrl, type PageUrl } from '@/platform/pages'
import type { UserInfo } from '@/store/user'

export const ORDER_LIST = '/pages/order/order-list/index'

const orderTab = (status: number, name: string, icon: LucideIcon) => ({
  track: { id: `goOrderList${status}`, name, content: '前往订单列表' },
  url: pageUrl(ORDER_LIST, { status }),
  icon,
})

/** In the order of the counts of `orderCountAll`. */
export const orderStatusList = [
  orderTab(0, '待付款', Wallet),
  orderTab(1, '待发货', Package),
  orderTab(2, '待收货', Truck),
  orderTab(4, '待评价', MessageSquareText),
  {
    track: { id: 'goOrderRefunds', name: '退换/售后', content: '前往退换售后' },
    url: pageUrl('/pages/order/order-refunds/index'),
    icon: RotateCcw,
  },
]

interface MenuItem {
  label: string
  icon: LucideIcon
  url: PageUrl
  isFor?: (user: UserInfo) => boolean
}

export const menuList: MenuItem[] = [
  { label: '积分签到', icon: CalendarCheck, url: '/pages/signrecord/signrecord-info/index' },
  { label: '我的卡包', icon: CreditCard, url: '/pages/user/mycardbag/mycardbag' },
  {
    label: '会员权益',
    icon: Crown,
    url: pageUrl('/pages/micro-page/index', { id: appConfig.memberRightsPageId }),
  },
  { label: '发票中心', icon: ReceiptText, url: '/pages/invoice/invoiceCenter/index' },
  { label: '我的评价', icon: MessageSquareHeart, url: '/pages/user/user-appraises/index' },
  { label: '会员活动', icon: Users, url: '/pages/memberactivity/list/index' },
  { label: '停车场', icon: Car, url: '/pages/parkinglot/parking-home/index' },
  { label: '我的砍价', icon: Scissors, url: '/pages/bargain/bargain-user-list/index' },
  { label: '存包柜', icon: Luggage, url: pageUrl('/pages/storagelocker/order', { origins: 'my' }) },
  { label: '我的奖品', icon: Gift, url: '/pages/myPrize/index' },
  { label: '青禾充电', icon: BatteryCharging, url: '/pages/power-bank/scan/index' },
  {
    label: '我的分销',
    icon: Award,
    url: '/pages/distribution/distribution-center/index',
    isFor: ({ distributionUser }) => Number(distributionUser?.userId) > 0,
  },
]

export function couponEntry({ type, couponId: id }: RecommendedCoupon) {
  const urls: Partial<Record<string, PageUrl>> = {
    1: pageUrl('/pages/goods/goods-list/index', { couponId: id }),
    2: pageUrl('/pages/coupon/coupon-offline-detail-plus/index', { id }),
  }
  return {
    label: Number(type) === 3 ? '去领取' : '去使用',
    url:
      urls[String(type)] ??
      pageUrl('/pages/coupon/coupon-detail/index', { id, toUse: true, couponUser: 'null' }),
  }
}

export function favouriteTag(collectNum?: Amount) {
  if (Number(collectNum) >= 100) return '有眼光'
  return Number(collectNum) >= 10 ? '有潜力' : '有个性'
}
