import type { GoodsSpu, RankedGoods } from '@/api/records/goods'

const plain: GoodsSpu = {
  id: '5001',
  name: '丝绒哑光口红 持久不沾杯 秋冬显白正红 限量礼盒附赠小样',
  picUrls: ['/pictures/goods/5001-1.png'],
  shopId: '301',
  shopName: '青禾美妆馆',
  priceDown: '99.90',
  saleNum: 12043,
  inventoryState: 0,
  estimatedPriceVo: {
    price: '109.90',
    originalPrice: '129.00',
    estimatedPrice: '99.90',
    promotionsDiscountPrice: '19.10',
    discountPrice: '0.0',
    coupon: '10.00',
    totalDiscountPrice: '29.10',
  },
  skus: [{ id: '500101', specs: [{ specId: 1, specValueId: 1, specValueName: '正红 #520' }] }],
  freightTemplat: { type: '2' },
  goodsMarkInfoVo: {
    angleMarkUrl: ['/pictures/marks/new.png'],
    activityName: ['新年礼遇'],
    couponInfoName: ['满599减120', '领券立减10'],
    spuParametersList: [
      { paremeterValue: '哑光', optionValue: '妆效' },
      { paremeterValue: '8 小时', optionValue: '持妆' },
    ],
  },
}

/** One goods item in the states that a card must stand, good and bad. */
export const samples = {
  plain,
  undiscounted: {
    ...plain,
    id: 1,
    estimatedPriceVo: { price: '99.9', originalPrice: '99.90', coupon: '0.0' },
  },
  soldOut: { ...plain, id: 2, inventoryState: '1' },
  gold: { ...plain, id: 3, memberLevelLimit: '102' },
  unknownLevel: { ...plain, id: 4, memberLevelLimit: '999' },
  points: { ...plain, id: 5, spuType: '3', goodsPoints: 800 },
  giftCard: { ...plain, id: 6, spuType: '6' },
  diy: { ...plain, id: 7, name: '定制礼品卡', spuCode: 'diy', productType: 2 },
  presale: { ...plain, id: 8, presaleState: '预售' },
  bare: { id: 9, name: '只有名字的商品' },
  lostPicture: { ...plain, id: 10, picUrls: ['/pictures/goods/nothing.png'] },
  noMarks: { ...plain, id: 11, goodsMarkInfoVo: null, skus: [], freightTemplat: null },
} satisfies Record<string, GoodsSpu>

export const ranked: RankedGoods[] = Object.values(samples).map((goods) => ({
  ...goods,
  spuId: goods.id,
  topDays: 12,
  saleNumStr: '近30天售出1.2万',
}))
