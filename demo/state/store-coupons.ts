import type { CouponEvent, OfflineCoupon } from '@/api/records/store-coupon'
import { refuse } from '../protocol'
import { idsAfter, perMember, removeFrom, storeTime, timeText } from './basics'
import type { Member } from './members'

/** A store coupon with the fields by which lists are filtered. */
export interface HeldStoreCoupon extends OfflineCoupon {
  marketCategory?: string
  marketStore?: string
  /** The counter at which it is valid. */
  tenantCode?: string
  evtscd?: string
}

export type CouponKind = Omit<HeldStoreCoupon, 'couponNo'>

/** An activity that hands out one kind of coupon, or several as a package. */
export interface StoreEvent extends CouponEvent {
  eventId: string
  /** "01" the coupon centre, "04" a shop's counter, "05" the points exchange. */
  positions: string[]
  category?: string
  tenantCode?: string
  totalNum: number
  grabbedNum: number
  /** For each member; 0 is no limit. */
  limit: number
  gives: CouponKind[]
}

const USABLE = ['01', '05', '08']

export const USE_TYPE_NAMES: Record<string, string> = {
  '01': '红包券',
  '02': '面值券',
  '03': '礼品券',
  '04': '折扣券',
  '05': '满减券',
  '08': '券包',
  '09': '停车券',
  10: '运费券',
  12: '定向积分',
  13: '充电券',
  14: '健身券',
}

export const dayStart = (days: number) => timeText(storeTime().add(days, 'day').startOf('day'))
export const dayEnd = (days: number) => timeText(storeTime().add(days, 'day').endOf('day'))

const RULES = {
  detailUsageDesc:
    '1. 结账前请向收银员出示核销码。\\n2. 每笔订单限用一张，不找零、不兑现。\\n3. 退货时按实付金额退款。',
  detailUsageRule: '适用于青禾百货西林店、东门店，黄金珠宝及特例商品除外。',
}

/** The coupons of the physical stores: what each member holds, and the activities that hand them out. */
export function createStoreCoupons() {
  const of = perMember<HeldStoreCoupon[]>(() => [])
  const events: StoreEvent[] = []
  const nextNumber = idsAfter(6600202600000)
  const typeCodes = new Map<unknown, string>()

  const refundListeners: ((coupon: HeldStoreCoupon) => void)[] = []

  const remove = (member: Member, coupon: HeldStoreCoupon) =>
    removeFrom(of(member), (each) => each === coupon)
  const find = (member: Member, couponNo: unknown) => of(member).find((each) => each.couponNo === couponNo)

  function typeCodeOf(name: unknown) {
    if (!typeCodes.has(name)) typeCodes.set(name, `QH${760001 + typeCodes.size}`)
    return typeCodes.get(name)
  }

  /** By default a usable "满减券" that is valid for 30 days. */
  function issue(member: Member, kind: Partial<HeldStoreCoupon>) {
    const { useType = '05', condAmount } = kind
    const coupon: HeldStoreCoupon = {
      couponNo: nextNumber(),
      couponTypeCode: typeCodeOf(kind.couponName),
      status: '01',
      useType,
      useTypeName: USE_TYPE_NAMES[useType],
      groupId: { '09': '09', 14: '12' }[useType] ?? '01',
      facevalue: kind.amount,
      simpleUsageRule: condAmount ? `满${condAmount}元可用` : '无门槛',
      srcDate: timeText(),
      effDate: dayStart(0),
      expDate: dayEnd(30),
      marketCategory: '01',
      marketStore: '201',
      canPresent: 'Y',
      ...RULES,
      ...kind,
    }
    of(member).unshift(coupon)
    return coupon
  }

  /** By default a free activity of the coupon centre, one coupon for each member. */
  function addEvent(fields: Pick<StoreEvent, 'eventId' | 'gives'> & Partial<StoreEvent>) {
    const [first] = fields.gives
    const useType = fields.useType ?? first.useType ?? '05'
    events.push({
      positions: ['01'],
      eventTypeCode: '3',
      eventTypeName: first.couponName,
      typeId: typeCodeOf(first.couponName),
      typeName: fields.eventTypeName ?? first.couponName,
      useType,
      useTypeName: USE_TYPE_NAMES[useType],
      faceValue: first.amount ?? first.facevalue,
      condAmount: first.condAmount ?? 0,
      showValue: first.showValue,
      typeDesc: first.typeDesc,
      category: first.marketCategory ?? '01',
      tenantCode: first.tenantCode,
      cash: 0,
      points: 0,
      eventEffDatetime: dayStart(-7),
      eventExpDatetime: dayEnd(21),
      validityDesc: '领取后 30 天内有效',
      simpleUsageRule: '西林店、东门店通用',
      detailUsageDesc: RULES.detailUsageDesc,
      totalNum: 500,
      grabbedNum: 128,
      limit: 1,
      ...fields,
    })
  }

  return {
    of,
    find,
    issue,
    events,
    addEvent,
    get: (member: Member, couponNo: unknown) => find(member, couponNo) ?? refuse('优惠券不存在'),
    remove,
    onRefund: (listener: (coupon: HeldStoreCoupon) => void) => void refundListeners.push(listener),
    refund(member: Member, coupon: HeldStoreCoupon) {
      remove(member, coupon)
      for (const listener of refundListeners) listener(coupon)
    },
    usable: (member: Member) => of(member).filter(({ status = '' }) => USABLE.includes(status)),
  }
}
export type StoreCoupons = ReturnType<typeof createStoreCoupons>
