import { head, microPage, page, paragraphs, pictures } from '../../design/entries'
import type { Area } from '../../routes'
import { shops } from '../../shops'

const LINKS = paragraphs(
  ['我的优惠券', '线上券、门店券、停车券', '/pages/coupon/coupon-user-list/index'],
  ['领券中心', '免费领、限时抢、积分兑', '/pages/coupon/coupon-centre/index'],
  ['商城好券', '线上商城可领的优惠券', '/pages/coupon/coupon-list/index'],
  [
    '美妆馆专柜券',
    '我在青禾美妆馆可用的券',
    `/pages/coupon/coupon-shop-list/index?counter=${shops.beauty.id}`,
  ],
  ['出示餐饮券', '核销码与会员条形码', '/pages/coupon/coupon-offline-detail/index?id=CN20260001'],
  ['支付门店券订单', '在收银台下单，在手机上付款', '/pages/paycoupon/paycoupon-sh/index?orderId=78009001'],
)

/** A designed page with the ways into the coupon pages, and the wallet's advert that leads to it. */
const links: Area = ({ content }) => {
  const banner = '/pictures/coupon/advert.png'
  content.addAdverts('MY_COUPON', { imgUrl: banner, linkUrl: microPage(2601) })
  content.pages.push(
    page(2601, '省钱攻略', [head('省钱攻略', '#c8232c'), pictures({ imageUrl: banner }), ...LINKS]),
  )
}

export default links
