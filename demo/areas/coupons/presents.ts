import { randomInt } from 'node:crypto'
import { dataPageOf, pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { idsAfter, inDays, perMember, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import type { CouponKind, HeldStoreCoupon } from '../../state/store-coupons'
import { cash } from './kinds'

const API = 'POST /vrm-accnt-api/rest?method=vrm.coupon'

interface Bill {
  id: string
  giver: Member
  presentMode: string
  presentDesc: string
  createDate: string
  /** Why the untaken coupons went back. */
  endedBy?: 'cancel' | 'time'
  rows: { coupon: HeldStoreCoupon; taker?: Member; takenAt?: string }[]
}

const untaken = ({ rows }: Bill) => rows.filter(({ taker }) => !taker)
const isOpen = (bill: Bill) => !bill.endedBy && untaken(bill).length > 0
const hasTaken = ({ rows }: Bill, member: Member) => rows.some(({ taker }) => taker === member)
const isGiftable = ({ status, canPresent }: HeldStoreCoupon) => status === '01' && canPresent === 'Y'

/** What each filter code of the history selects. */
const FILTERS: ((bill: Bill, member: Member) => boolean)[] = [
  () => true,
  hasTaken,
  (bill, member) => bill.giver === member,
  isOpen,
  (bill) => untaken(bill).length === 0,
  (bill) => bill.endedBy === 'time',
  (bill) => bill.endedBy === 'cancel',
]

const viewOf = (bill: Bill) => ({
  id: bill.id,
  custId: bill.giver.erpCid,
  presentNickname: bill.giver.nickName,
  presentHeadUrl: bill.giver.headimgUrl,
  presentMode: bill.presentMode,
  presentDesc: bill.presentDesc,
  createDate: bill.createDate,
  status: isOpen(bill) ? '2' : bill.endedBy ? '3' : '1',
  couponTotalNum: bill.rows.length,
  couponGetNum: bill.rows.length - untaken(bill).length,
  details: bill.rows.map(({ coupon, taker, takenAt }) => ({
    faceValue: coupon.facemode === '3' ? 0 : coupon.facevalue,
    typeName: coupon.couponName,
    simpleUsageRule: coupon.simpleUsageRule,
    expDate: coupon.expDate,
    receiveCustId: taker?.erpCid ?? '',
    receiveNickName: taker?.nickName ?? '',
    receiveHeadUrl: taker?.headimgUrl,
    createDate: takenAt,
  })),
})

/** Presents move store coupons between members. */
const presents: Area = ({ members, storeCoupons }) => {
  const bills: Bill[] = []
  const notices = perMember(() => ({ unread: 0 }))
  const nextId = idsAfter(7900)

  function create(giver: Member, coupons: HeldStoreCoupon[], fields: Partial<Bill>) {
    for (const coupon of coupons) coupon.status = '07'
    const rows = coupons.map((coupon) => ({ coupon }))
    bills.unshift({
      id: nextId(),
      giver,
      rows,
      presentMode: '2',
      presentDesc: '送一份心意只想和你分享',
      createDate: timeText(),
      ...fields,
    })
    return bills[0]
  }

  function take(bill: Bill, taker: Member, takenAt = timeText()) {
    const open = untaken(bill)
    for (const row of bill.presentMode === '1' ? [open[randomInt(open.length)]] : open) {
      Object.assign(row, { taker, takenAt })
      storeCoupons.remove(bill.giver, row.coupon)
      const presentTimes = Number(row.coupon.presentTimes ?? 0) + 1
      storeCoupons.issue(taker, {
        ...row.coupon,
        status: '01',
        canRefund: 'N',
        srcDate: takenAt,
        presentTimes,
      })
    }
    notices(bill.giver).unread++
  }

  function end(bill: Bill, endedBy: Bill['endedBy']) {
    bill.endedBy = endedBy
    for (const { coupon } of untaken(bill)) coupon.status = '01'
  }

  /** All bills, after those that have waited a day have gone back. */
  function current() {
    for (const bill of bills) if (isOpen(bill) && bill.createDate < inDays(-1)) end(bill, 'time')
    return bills
  }

  const billOf = (id: unknown) => current().find((bill) => bill.id === String(id))

  const past = (giver: Member, days: number, presentMode: string, ...kinds: CouponKind[]) =>
    create(
      giver,
      kinds.map((kind) => storeCoupons.issue(giver, { ...kind, srcDate: inDays(-20) })),
      { presentMode, createDate: inDays(-days) },
    )
  const { first, second } = members
  end(past(first, 15, '1', cash('下午茶券', 20), cash('面包券', 10)), 'time')
  end(past(first, 9, '2', cash('书店券', 25, 99), cash('文具券', 10)), 'cancel')
  take(past(first, 4, '2', cash('甜品券', 18)), second, inDays(-3.9))
  past(first, 0.1, '2', cash('奶茶券', 12))
  past(second, 0.05, '1', cash('花店券', 30, 99), cash('冰淇淋券', 15))

  return {
    [`${API}.getcanpresentlist`]: ({ member, body }) =>
      dataPageOf(storeCoupons.of(member()).filter(isGiftable), body),

    [`${API}.createpresentbill`]: ({ member, body }) => {
      const coupons = (body.details as { accntNo: string }[]).map(({ accntNo }) =>
        storeCoupons.get(member(), accntNo),
      )
      if (!coupons.length || new Set(coupons).size < coupons.length) refuse('请选择需要转赠的礼券')
      if (!coupons.every(isGiftable)) refuse('所选礼券已在赠送中或不可转赠')
      return create(member(), coupons, {
        presentMode: String(body.presentMode),
        presentDesc: String(body.presentDesc),
      }).id
    },

    [`${API}.getpresentorder`]: ({ body }) => {
      const bill = billOf(body.id)
      return bill && viewOf(bill)
    },

    [`${API}.getpresentpage`]: ({ member, body }) => {
      const own = current().filter((bill) => bill.giver === member() || hasTaken(bill, member()))
      const found = own.filter((bill) => FILTERS[Number(body.status)]?.(bill, member()))
      return pageOf(found.map(viewOf), { current: Number(body.pageNo), size: Number(body.pageSize) })
    },

    [`${API}.receivepresentcoupon`]: ({ member, body }) => {
      const bill = billOf(body.orderId) ?? refuse('礼券不存在')
      if (bill.giver === member()) refuse('不能领取自己赠送的礼券')
      if (hasTaken(bill, member())) refuse('您已领取过了')
      if (!isOpen(bill)) refuse('礼券已领完或已退回')
      take(bill, member())
    },

    [`${API}.cancelpresentbill`]: ({ member, body }) => {
      const isNamed = (bill: Bill) =>
        bill.id === String(body.id) || untaken(bill).some(({ coupon }) => coupon.couponNo === body.accntNo)
      end(
        current().find((bill) => bill.giver === member() && isOpen(bill) && isNamed(bill)) ??
          refuse('转赠已结束'),
        'cancel',
      )
    },

    [`${API}.getpresentnoticeqty`]: ({ member }) => notices(member()).unread,
    [`${API}.readpresentnotice`]: ({ member }) => void (notices(member()).unread = 0),
  }
}

export default presents
