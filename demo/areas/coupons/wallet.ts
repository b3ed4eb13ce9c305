import { randomInt } from 'node:crypto'
import { dataPageOf, pageOf } from '../../paging'
import { Refusal, refuse } from '../../protocol'
import type { Area, Asked } from '../../routes'
import { dayEnd, dayStart, type CouponKind, type HeldStoreCoupon } from '../../state/store-coupons'
import { cash, heldCoupons, parking, SCHEDULE } from './kinds'

const CATEGORIES = {
  '01': '百货',
  '02': '美妆',
  '03': '超市',
  '04': '餐饮',
  '05': '电影',
  '06': '女装',
  '09': '运动',
}
const LOCAL_CATEGORIES = { 31: '运动健身', 32: '生活服务' }
const STORES = { 201: '线下西林店', 203: '线下东门店', 288: '线上商城' }

/** The filter knows a use type by another code than the coupon does. */
const USE_TYPES = [
  { code: '000001', name: '满减券', useType: '05' },
  { code: '000003', name: '折扣券', useType: '04' },
  { code: '000002', name: '礼品券', useType: '03' },
  { code: '000007', name: '运费券', useType: '10' },
  { code: '000005', name: '红包', useType: '01' },
  { code: '000012', name: '健身券', useType: '14' },
]

const recordsOf = (names: Record<string, string>, str4?: string) =>
  Object.entries(names).map(([code, name]) => ({ code, name, str4 }))

type Compare = (a: HeldStoreCoupon, b: HeldStoreCoupon) => number

const SORTS: Record<string, Compare | undefined> = {
  face_value: (a, b) => Number(a.facevalue) - Number(b.facevalue),
  issue_date: (a, b) => b.srcDate!.localeCompare(a.srcDate!),
  exp_date: (a, b) => a.expDate!.localeCompare(b.expDate!),
}

const EQUAL_FIELDS = ['marketCategory', 'marketStore', 'groupId', 'evtscd', 'tenantCode'] as const

function search(coupons: HeldStoreCoupon[], body: Asked['body']) {
  const useType = USE_TYPES.find(({ code }) => code === body.useType)?.useType
  const sort = SORTS[String(body.orderFields)] ?? (() => 0)
  return coupons
    .filter(
      (coupon) =>
        String(body.status).split(',').includes(coupon.status!) &&
        EQUAL_FIELDS.every((field) => !body[field] || coupon[field] === body[field]) &&
        coupon.groupId !== body.excGroupId &&
        (!body.useType || coupon.useType === useType) &&
        coupon.couponName!.includes(String(body.keyword ?? '')),
    )
    .sort((a, b) => (body.orderDirection === 'DESC' ? sort(b, a) : sort(a, b)))
}

const CASH_GIFTS = [
  { type_name: '生日礼金', balance: 100 },
  { type_name: '金卡升级礼金', balance: 58.5 },
]

const ACTIVATED_ALREADY = 90002

const wallet: Area = ({ members, storeCoupons }) => {
  for (const kind of heldCoupons().reverse()) storeCoupons.issue(members.first, kind)

  const printed = new Map<unknown, CouponKind | 'used'>([
    ['880001', cash('开业纪念券', 66, 299)],
    ['880002', parking('开业停车礼', 4)],
    ['880003', cash('新年礼遇 加赠券', 88, 499, { evtscd: SCHEDULE.evtscdId })],
  ])

  return {
    'GET /vrm-coupon-admin/evtscd/getpopevtscd': () => [SCHEDULE],

    'POST /vrm-coupon-admin/basedata/getByType': () => [
      { typeName: 'appcat', records: [...recordsOf(CATEGORIES), ...recordsOf(LOCAL_CATEGORIES, '12')] },
      { typeName: 'appmkt', records: recordsOf(STORES) },
      { typeName: 'usetype', records: USE_TYPES },
    ],

    'POST /vrm-accnt-api/rest?method=vrm.coupon.getlist': ({ member, body }) => {
      const page = dataPageOf(search(storeCoupons.of(member()), body), body)
      return { ...page, datalist: page.datalist.map((coupon, index) => ({ ...coupon, rowNo: index + 1 })) }
    },

    /** The write-off code is a new one at each read. */
    'POST /vrm-accnt-api/rest?method=vrm.coupon.getinfo': ({ member, body }) => {
      const coupon = storeCoupons.find(member(), body.couponNo)
      const nonce = randomInt(1000, 10_000)
      return (
        coupon && {
          ...coupon,
          qrcode: `${coupon.couponNo}${nonce}`,
          custQrcode: `${member().erpCardno}${nonce}`,
        }
      )
    },

    'GET /mallapi/couponuser/vipTicket': ({ member, query }) => {
      const accounts = member() === members.first ? CASH_GIFTS : []
      const validity = { eff_date: dayStart(-20).slice(0, 10), exp_date: dayEnd(70).slice(0, 10) }
      const cust_accnts = pageOf(accounts, query).records.map((account) => ({ ...account, ...validity }))
      return { cust_accnts, rowsCount: accounts.length }
    },

    'POST /vrm-coupon-admin/batchcoupon/activebyaccntno': ({ member, body }) => {
      const kind = printed.get(body.accntNo) ?? refuse('券号不存在，请核对后重试')
      if (kind === 'used') throw new Refusal(ACTIVATED_ALREADY, '该券已被激活')
      const { useType, evtscd } = storeCoupons.issue(member(), kind)
      printed.set(body.accntNo, 'used')
      return [{ useType, evtscd, popFlag: evtscd ? 1 : 0 }]
    },
  }
}

export default wallet
