import { expect, test } from 'vitest'
import { apiIdle } from '../../tests/clock'
import { useShop } from '../../tests/shop'
import { movedControls, watchControls } from '../../tests/steady'
import { top } from '../../tests/steps'

const shop = useShop()

test.each([
  ['/pages/home/index', '美妆馆'],
  ['/pages/gift/gift-card/index', '青禾心意卡'],
  ['/pages/goods/goods-list/index?name=青禾美妆馆', '热销'],
  ['/pages/coupon/coupon-user-list/index', '全馆通用券'],
  ['/pages/shop/shop-detail/index?id=301', '新品到柜'],
  ['/pages/goods/goods-detail/index?id=5001', '丝绒哑光口红'],
  ['/pages/seckill/seckill-detail/index?seckillHallInfoId=8025001', '领券'],
  ['/pages/base/search/index', '全网热榜'],
  ['/pages/article/article-list/index', '热门'],
  ['/pages/invoice/invoiceCenter/index', '线上订单'],
  ['/pages/gift/give/index', '自定义祝福语'],
  ['/pages/micro-page/index?id=2008', '品牌专柜'],
  ['/pages/tab-personal/index', '我的订单'],
  ['/pages/user/user-info/index', '退出登录'],
  ['/pages/signrecord/signrecord-info/index', '积分兑礼'],
])('nothing moves away from the finger while %s loads slowly', async (address, text) => {
  // What is requested first gets its response last, so that the head of a page comes after its list.
  let requests = 0
  shop.store.setLine(() => ({ back: Math.max(100, 1500 - 100 * requests++) }))
  const page = await shop.open(address, {
    signedIn: true,
    before: (page) => page.addInitScript(watchControls),
  })
  await top(page).getByText(text).first().waitFor()
  await apiIdle(page)
  expect(await movedControls(page)).toEqual([])
})
