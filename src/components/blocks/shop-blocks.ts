import { blocks, type Block } from './blocks'

/** The blocks of a shop's home. The table is apart from the main one so that only shop pages load it. */
// prettier-ignore
export const shopBlocks = {
  advertComponent: { ...blocks.advertComponent, takes: [] },
  bargainComponent: { ...blocks.bargainComponent, takes: ['shopId'] },
  couponComponent: { ...blocks.couponComponent, takes: ['shopId'] },
  couponShopComponent: { file: () => import('./counter-coupons/CouponShop.vue'), takes: ['shopInfo', 'onCouponTaken'] },
  goodsComponent: { ...blocks.goodsComponent, takes: ['shopId'], class: 'bg-white' },
  goodsGroupingComponent: blocks.goodsGroupingComponent,
  goodsRowComponent: blocks.goodsRowComponent,
  grouponComponent: { ...blocks.grouponComponent, takes: ['shopId'] },
  imageComponent: { ...blocks.imageComponent, takes: ['isVideo'] },
  imageListComponent: blocks.imageListComponent,
  navButtonComponent: blocks.navButtonComponent,
  noticeComponent: { file: () => import('./notice/DivPlainNotice.vue') },
  searchComponent: { file: () => import('./search/DivShopSearch.vue'), takes: ['shopId'] },
  seckillComponent: { ...blocks.seckillComponent, takes: ['shopId'] },
  shopGiftCardComponent: { file: () => import('./gift-card/ShopGiftCard.vue'), takes: ['shopInfo'] },
  shopInfoComponent: { file: () => import('./shop/DivShopInfo.vue'), takes: ['shopInfo', 'onShareShowFun'] },
  swiperComponent: blocks.swiperComponent,
  titleTextComponent: blocks.titleTextComponent,
} satisfies Record<string, Block>
