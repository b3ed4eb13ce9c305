import { brandPicture } from './brands'
import { categories, categoryOf, COUPON, goods, WITH_COUPON } from './goods'
import { giftCardShop, shops } from './shops'
import type { State } from './state'
import { addressAt } from './state/addresses'
import { inDays, storeTime, timeText } from './state/basics'
import { SpuType } from './state/goods'

/** What several areas rely on. An area seeds its own story in its own file, after this. */
export function seed(state: State) {
  seedCatalogue(state)
  seedCoupons(state)
  seedMembers(state)
}

function seedCatalogue({ catalogue }: State) {
  catalogue.categories.push(...structuredClone(categories))
  catalogue.goods.push(...structuredClone(goods))
  for (const shop of [...Object.values(shops), giftCardShop]) {
    catalogue.shops.push({
      ...shop,
      imgUrl: brandPicture('logo', shop.id),
      address: `青禾百货总店 ${shop.floor}`,
      phone: `0571-88001${shop.id}`,
    })
  }

  catalogue.add({
    id: '5051',
    shop: 'home',
    name: '青禾晴雨伞',
    art: 'umbrella',
    price: 0,
    points: 800,
    specs: '颜色:雾紫/墨绿',
    fields: categoryOf('home'),
  })
  catalogue.add({
    id: '5052',
    shop: 'food',
    name: '晨光食集 纸杯蛋糕兑换券',
    art: 'cupcake',
    price: 0,
    points: 300,
    fields: { ...categoryOf('food'), spuType: SpuType.Exchange },
  })

  const card = { spuType: SpuType.GiftCard, shopId: giftCardShop.id, shopName: giftCardShop.name }
  const specs = '面值:100 元/500 元@400/1000 元@900'
  catalogue.add({
    id: '5061',
    shop: 'beauty',
    name: '青禾心意卡 实体卡',
    art: 'wrapped-gift',
    price: 100,
    specs,
    fields: { ...card, productType: '1', picUrls: ['/pictures/gift/goods/heart-box.png'] },
  })
  catalogue.add({
    id: '5062',
    shop: 'kids',
    name: '青禾心意卡 电子卡',
    art: 'love-letter',
    price: 100,
    specs,
    fields: {
      ...card,
      productType: '2',
      distributionMode: '',
      picUrls: ['/pictures/gift/goods/heart-phone.png'],
    },
  })
}

function seedCoupons({ coupons }: State) {
  coupons.addOffer({ id: '701', name: '领券立减10', reduceAmount: COUPON, spuIds: WITH_COUPON })
  coupons.addOffer({
    id: '702',
    name: '满599减120',
    reduceAmount: 120,
    premiseAmount: 599,
    shopId: shops.beauty.id,
  })
  coupons.addOffer({
    id: '703',
    name: '运动满1000享9折',
    discount: 9,
    premiseAmount: 1000,
    shopId: shops.sport.id,
  })
  coupons.addOffer({ id: '704', name: '会员满300减30', reduceAmount: 30, premiseAmount: 300, isShow: '0' })
}

function seedMembers({
  members,
  addresses,
  carts,
  coupons,
  giftCards,
  orders,
  payPasswords,
  points,
  wallet,
}: State) {
  const { first, second } = members

  const receiver = { userName: '小禾', telNum: first.phone }
  addresses
    .of(first)
    .push(
      { id: '1701000000000000001', ...receiver, ...addressAt('柳浪小区', ' 3 幢 502'), isDefault: '1' },
      { id: '1701000000000000002', ...receiver, ...addressAt('梧桐里写字楼', ' B 座 11 楼'), isDefault: '0' },
    )
  for (const skuId of ['503001', '501001', '500202']) carts.add(first, skuId)
  for (const couponId of ['702', '704']) coupons.grant(first, couponId)
  points.add(first, 2680, '门店消费赠送', { createTime: inDays(-20) })
  wallet.open(first, {
    cifName: '林小禾',
    idNo: '330106199608124821',
    mobilePhone: first.phone,
    tAcNo: '6217000010014821',
    password: '202612',
  })
  wallet.add(first, 58.5, '零钱转入', { createTime: timeText(storeTime().startOf('month')) })
  giftCards.issue(first, 200)
  giftCards.issue(first, 500)
  payPasswords.set(first, '202612')
  payPasswords.of(first).isPasswordless = '1'

  // The workshop's payment page pays these by their ids.
  const unpaid = { 9001: ['500101', '500201'], 9002: ['501401'], 9003: ['502901'] }
  for (const [id, skuIds] of Object.entries(unpaid)) {
    orders.place(first, { lines: skuIds.map((skuId) => ({ skuId })), fields: { id, payDeadline: inDays(1) } })
  }

  addresses.of(second).push({
    id: '1701000000000000003',
    userName: '阿澄',
    telNum: second.phone,
    ...addressAt('柳浪小区', ' 8 幢 1201'),
    isDefault: '1',
  })
  points.add(second, 120, '新会员礼', { createTime: inDays(-2) })
  giftCards.issue(second, 100)
}
