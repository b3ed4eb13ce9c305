import type { PageSettings } from '@/api/records/design'
import type { BlockValue } from '@/components/blocks/blocks'
import type { GroupTab } from '@/components/blocks/goods-groups/value'
import { bestSellers } from '../goods'
import { shops, type ShopKey } from '../shops'
import { block, goodsOf, pictured } from './entries'
import { CAMPAIGNS, SALE, SEASON } from './links'

/* Goods blocks and floating buttons that the tabs and the campaign pages share. */

export const groups = (...keys: string[]) => keys.map((id) => ({ id }))
export const ALL_GROUPS = groups(...Object.keys(shops))

export const goodsBlock = (title: string, value: BlockValue<'goodsComponent'>) =>
  block('goodsComponent', {
    title,
    titleShow: title ? 1 : 0,
    goodsSpace: 4,
    paddingLeftSpacing: 6,
    paddingRightSpacing: 6,
    ...value,
  })

const tab = (name: string, name1: string, contentSet: GroupTab['contentSet']): GroupTab => ({
  name,
  name1,
  titleStyle1: '1',
  itemWidth: 82,
  pageSize: 6,
  contentSet: { goodsSpace: 4, ...contentSet },
})

const grouped = (showType: string, ...keys: ShopKey[]) => ({
  showType,
  contentStyle: '2',
  groupingList: groups(...keys),
})

export const goodsTabs = () =>
  block('goodsGroupingComponent', {
    background: '#f5f5f7',
    textColor: '#5d5d66',
    selectTextColor: '#dd2a33',
    textSize: 15,
    selectTextSize: 16,
    paddingTopSpacing: 4,
    paddingBottomSpacing: 4,
    paddingLeftSpacing: 8,
    paddingRightSpacing: 8,
    navButtons: [
      tab('买手精选', '本周热卖', {
        showType: 'card',
        contentStyle: '1',
        goodsList: bestSellers.slice(0, 8),
      }),
      tab('吃喝居家', '过个好年', grouped('waterfall', 'food', 'home', 'kids')),
      tab('猜你喜欢', '为你推荐', { showType: 'row', contentStyle: '3', airecType: 'sy101' }),
      tab('穿搭运动', '当季新款', { ...grouped('three', 'women', 'sport'), goodsSpace: 6 }),
      tab('数码', '到店即取', { showType: 'row', contentStyle: '1', goodsList: goodsOf('tech') }),
    ],
  })

const stage = (name: string, width: number, condAmount: number, coupon: object) => ({
  name,
  width,
  condAmount,
  details: [coupon],
})

export const newPersonGift = () =>
  block('newPersonComponent', {
    billno: 'new_person_orders',
    title: '新人三单礼',
    titleSize: 16,
    titleColor: '#ffffff',
    titleBg: pictured('campaign/gift/head'),
    subTitle: '前三单，单单有券',
    subTitleSize: 12,
    subTitleColor: '#ffe9d6',
    symbolSize: 13,
    priceSize: 26,
    priceHeight: 30,
    priceColor: '#dd2a33',
    nameSize: 11,
    nameColor: '#7f5d3d',
    nameMargin: 2,
    ticketBg: pictured('campaign/gift/ticket'),
    noTicketBg: pictured('campaign/gift/taken'),
    divideBg: pictured('campaign/gift/next'),
    markBg: pictured('campaign/gift/mark'),
    noMarkBg: pictured('campaign/gift/marked'),
    giveWidth: 330,
    bigProBgColor: '#fdeeee',
    miniProBgColor: '#dd2a33',
    giveList: [
      stage('第一单', 48, 99, { couponName: '首单礼券', amount: 10 }),
      stage('第二单', 165, 199, { couponName: '全场折扣券', amount: 0.85, useType: '04' }),
      stage('第三单', 282, 299, { couponName: '三单礼券', amount: 50 }),
    ],
    textSizeRule: 14,
    contentRule: '1. 注册 30 天内的新会员可以参加。',
    contentRule2: '2. 每完成一单，下一阶段的优惠券自动到账。',
    contentRule3: '3. 订单退款后，对应的优惠券将被收回。',
  })

const floating = (name: string, bottomSpacing: number) => ({
  show: 1,
  imageUrl: pictured(`campaign/floating/${name}`),
  width: 42,
  height: 42,
  rightSpacing: 8,
  bottomSpacing,
})

export const advertDialog: PageSettings = {
  showAdvertDialog: 1,
  width: 285,
  height: 380,
  swiperList: [
    { imageUrl: pictured('campaign/advert'), pageUrl: SALE },
    { imageUrl: '/pictures/campaign/season.mp4', pageUrl: SEASON },
  ],
}

/** The home tab's settings for everybody, and what the second member gets on top. */
export const homeSettings = {
  all: { cusService: floating('headphone', 68) },
  second: {
    ...advertDialog,
    newcustomerinfo: { isShow: 1, newcustomerId: '31' },
    redpackage: floating('red-envelope', 116),
    showPop: 1,
    navButtons: [{ ...floating('party-popper', 164), pageUrl: CAMPAIGNS }],
  },
} satisfies Record<string, PageSettings>
