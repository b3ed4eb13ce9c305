import type { LockerEquipment, LockerRule } from '@/api/lockers'
import { Refusal, refuse } from '../protocol'
import type { Accounts } from './accounts'
import { idsAfter, perMember, storeTime, timeText, yuan } from './basics'
import type { Bill } from './cashier'
import type { Member } from './members'

export interface LockerGroup extends LockerEquipment {
  storeCode: string
  storeName: string
  lockerRule: LockerRule
}

/** The states of a rental in the backend's codes: stored, awaiting payment, taken back. */
const STORED = 0
const CLOSED = 1
const UNPAID = 3

export interface BagRental {
  id: string
  orderNo: string
  member: Member
  group: LockerGroup
  number: string
  cabinetType: number
  cabinetPrice: number
  createTime: string
  orderType: number
  /** Set when the bag was taken back, or its fee was last asked for. */
  endTime?: string
  paymentPrice: number
}

interface Settlement {
  orderKey: string
  usedPoints: number
}

const POINTS = 100
const POINTS_PRICE = 1
const MOST_POINTS = 500

/** The boxes of every group by their size: 1 large, 2 medium, 3 small. */
const SIZES: [type: number, from: number, to: number][] = [
  [3, 1, 12],
  [1, 13, 15],
  [2, 16, 21],
]
const BOXES = SIZES.flatMap(([type, from, to]) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    id: `BOX${String(from + index).padStart(3, '0')}`,
    type,
  })),
)

const priceOf = ({ largePrice, mediumPrice, smallPrice }: LockerRule, type: number) =>
  Number([largePrice, mediumPrice, smallPrice][type - 1]) || 0

/** Groups of bag lockers, who rents which box, and what that costs. */
export function createLockers({ points }: { points: Accounts }) {
  const groups: LockerGroup[] = []
  const rentals: BagRental[] = []
  /** Boxes with bags of people who are not members of the demo. */
  const taken = new Set<string>()
  const settlements = new Map<string, Settlement>()
  const nextId = idsAfter(1875000000000000000n)

  const groupAt = (equipmentNo: unknown) =>
    groups.find((group) => group.equipmentNo === equipmentNo) ?? refuse('柜组不存在')

  const isRented = (group: LockerGroup, box: string) =>
    taken.has(`${group.equipmentNo} ${box}`) ||
    rentals.some((rental) => rental.group === group && rental.number === box && rental.orderType !== CLOSED)
  const freeBoxes = (group: LockerGroup) => BOXES.filter(({ id }) => !isRented(group, id))

  const of = perMember<BagRental[]>(() => [])

  function store(member: Member, group: LockerGroup, box: (typeof BOXES)[number], createTime = timeText()) {
    const id = nextId()
    const rental: BagRental = {
      id,
      orderNo: `JC${id.slice(-12)}`,
      member,
      group,
      number: box.id,
      cabinetType: box.type,
      cabinetPrice: priceOf(group.lockerRule, box.type),
      createTime,
      orderType: STORED,
      paymentPrice: 0,
    }
    rentals.push(rental)
    of(member).unshift(rental)
    return rental
  }

  /** Opens a box. The app shows a refusal with code 0 as "full". */
  function rent(member: Member, { equipmentNo, cabinetType, number }: Record<string, unknown>) {
    const group = groupAt(equipmentNo)
    const free = freeBoxes(group)
    const box = free.find(({ id, type }) => (number ? id === number : type === Number(cabinetType)))
    if (!box) throw new Refusal(0, number ? '该柜已被占用，请重新选择' : '当前柜组已满')
    store(member, group, box)
  }

  const get = (member: Member, id: unknown) =>
    of(member).find((rental) => rental.id === String(id) && rental.orderType !== CLOSED) ??
    refuse('该寄存已结束')

  const minutesOf = ({ createTime, endTime }: BagRental) =>
    Math.max(1, storeTime(endTime).diff(storeTime(createTime), 'minute'))

  const rentalTime = (rental: BagRental) => {
    const minutes = minutesOf(rental)
    return `${Math.floor(minutes / 60)}小时${minutes % 60}分钟`
  }

  const feeOf = (rental: BagRental) => yuan(Math.ceil(minutesOf(rental) / 60) * rental.cabinetPrice)

  /** Reckons the fee up to now. Points count only with the key of the settlement before. */
  function settle(member: Member, { orderId, usedPoints, orderKey }: Record<string, unknown>) {
    const rental = get(member, orderId)
    const before = settlements.get(rental.id)
    const used = Number(usedPoints) || 0
    if (used && orderKey !== before?.orderKey) refuse('结算已过期，请重新进入')
    rental.endTime = timeText()
    const amount = feeOf(rental)
    const availMaxPoints = Math.min(MOST_POINTS, points.balance(member), Math.ceil(amount * POINTS))
    if (used > availMaxPoints) refuse(`单次使用积分不能超过${availMaxPoints}`)
    const settlement = { orderKey: nextId(), usedPoints: used }
    settlements.set(rental.id, settlement)
    const pointDeductionAmount = yuan((used / POINTS) * POINTS_PRICE)
    rental.paymentPrice = yuan(amount - pointDeductionAmount)
    return { rental, amount, availMaxPoints, pointDeductionAmount, ...settlement }
  }

  /** What a bag costs that is taken back now. Its door opens once that is paid. */
  function takeBack(member: Member, order: Record<string, unknown>): Bill {
    const rental = get(member, order.orderId)
    const settlement = settlements.get(rental.id) ?? refuse('请重新进入结算')
    if (settlement.usedPoints !== Number(order.usedPoints)) refuse('积分已变动，请重新结算')
    points.check(member, settlement.usedPoints)
    rental.orderType = UNPAID
    return {
      subject: `寄存柜 ${rental.number}`,
      amount: rental.paymentPrice.toFixed(2),
      isDue: () => rental.orderType !== CLOSED,
      paid() {
        points.spend(member, settlement.usedPoints, '寄存柜抵扣', { orderNo: rental.orderNo })
        rental.orderType = CLOSED
      },
    }
  }

  return {
    groups,
    rentals,
    taken,
    of,
    groupAt,
    freeBoxes,
    store,
    rent,
    settle,
    takeBack,
    feeOf,
    rentalTime,
    BOXES,
  }
}
