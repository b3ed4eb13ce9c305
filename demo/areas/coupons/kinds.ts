import { shops } from '../../shops'
import { inDays } from '../../state/basics'
import { dayEnd, dayStart, type CouponKind } from '../../state/store-coupons'

export const SCHEDULE = {
  evtscdId: '7601',
  evtscdName: '新年礼遇',
  categorys: [
    { code: '01', name: '百货' },
    { code: '02', name: '美妆' },
  ],
}

export const cash = (
  couponName: string,
  amount: number,
  condAmount = 0,
  fields: CouponKind = {},
): CouponKind => ({
  couponName,
  amount,
  condAmount,
  useType: condAmount ? '05' : '02',
  ...fields,
})

export const discount = (couponName: string, amount: number, fields: CouponKind = {}): CouponKind => ({
  couponName,
  amount,
  useType: '04',
  ...fields,
})

export const parking = (couponName: string, hours: number, fields: CouponKind = {}): CouponKind => ({
  couponName,
  useType: '09',
  facevalue: hours,
  facemode: '3',
  marketCategory: '12',
  simpleUsageRule: '门店停车场',
  ...fields,
})

export const gift = (couponName: string, typeDesc: string, fields: CouponKind = {}): CouponKind => ({
  couponName,
  typeDesc,
  useType: '03',
  amount: 68,
  showValue: 'N',
  simpleUsageRule: '到店领取',
  ...fields,
})

export const gym = (couponName: string, amount: number, fields: CouponKind = {}) =>
  cash(couponName, amount, 0, { useType: '14', marketCategory: '31', ...fields })

export const beautyCounter = { marketCategory: '02', tenantCode: shops.beauty.id }

/** The first member's store coupons, in the order of the wallet. */
export function heldCoupons(): CouponKind[] {
  const bought = (srcOrderno: string, combcouponcode = '') => ({ canRefund: 'Y', srcOrderno, combcouponcode })
  const ended = { effDate: dayStart(-60), expDate: dayEnd(-8) }
  const later = { status: '05', effDate: dayStart(35), expDate: dayEnd(65) }
  const promoted = { evtscd: SCHEDULE.evtscdId }

  return [
    cash('新年礼遇 全馆通用券', 120, 599, { ...promoted, srcDate: inDays(-1) }),
    discount('青禾美妆馆 会员专享', 0.85, { ...promoted, ...beautyCounter, srcDate: inDays(-2) }),
    cash('晨光食集 尝鲜券', 30, 199, { ...later, marketCategory: '03' }),
    gift('生日月 到店礼', '香氛小样', { ...beautyCounter, presentTimes: 1 }),
    cash('会员日 现金红包（可退）', 80, 0, {
      ...bought('78000011'),
      useType: '01',
      expiringAmount: 30,
      expDate: dayEnd(3),
    }),
    cash('超市 50 元代金券（可退）', 50, 0, { ...bought('78000012'), marketCategory: '03' }),
    cash('美妆馆 定向积分', 1200, 0, {
      useType: '12',
      expiringAmount: 200,
      marketCategory: '02',
      canPresent: 'N',
    }),
    cash('素织女装 焕新券', 100, 699, { marketCategory: '06', marketStore: '203', marketDim3: '东门店' }),
    cash('线上商城 运费券', 8, 0, { useType: '10', marketStore: '288' }),
    cash('青禾充电 体验券', 3, 0, { useType: '13' }),
    cash('周末券包 餐饮券', 20, 100, { ...bought('78000013', 'PK01'), marketCategory: '04' }),
    cash('周末券包 电影券', 25, 0, { ...bought('78000013', 'PK01'), marketCategory: '05' }),
    cash('亲子券包 童装券（不可退）', 60, 299, bought('78000014', 'PK02')),
    cash('亲子券包 游乐券', 40, 0, { ...bought('78000014', 'PK02'), status: '02', canRefund: 'N' }),
    cash('青禾美妆馆 储值券', 0, 0, { ...beautyCounter, facevalue: 100, balance: 50 }),
    discount('北岸运动 折扣券', 0.9, { marketCategory: '09', marketStore: '203' }),
    cash('新年礼遇 家居券', 200, 1299, promoted),
    cash('影城 观影券', 35, 0, { marketCategory: '05' }),
    cash('咖啡第二杯券', 15, 30, { marketCategory: '04', marketStore: '203' }),
    cash('春装上新 预热券', 150, 999, { ...later, marketCategory: '06' }),
    cash('生鲜早市券', 10, 59, { marketCategory: '03' }),
    cash('数码馆 配件券', 50, 299),
    parking('金卡停车礼', 2),
    parking('停车抵扣券', 10, { facemode: '2', marketStore: '203' }),
    parking('国庆停车礼', 3, { ...ended, status: '03' }),
    gym('悦动健身 单次体验券', 99),
    cash('鲜花坊 周末花束券', 20, 88, { groupId: '12', marketCategory: '32' }),
    gym('瑜伽小班课', 129, { status: '02' }),
    cash('金秋 满减券', 60, 399, { ...ended, status: '03' }),
    discount('夏末清仓折扣券', 0.7, { ...ended, status: '03', marketCategory: '06' }),
    cash('烘焙坊 早餐券', 12, 0, { status: '02', marketCategory: '04' }),
  ].map((kind) => ({ srcDate: inDays(-9), effDate: dayStart(-9), ...kind }))
}
