import type { ParkingDebt, ParkingDeduction, ParkStore } from '@/api/parking'
import { Refusal, refuse } from '../protocol'
import type { Accounts } from './accounts'
import { idsAfter, perMember, removeFrom, storeTime, sum, timeText, yuan } from './basics'
import type { Bill } from './cashier'
import type { Member } from './members'

/** A store with its car parks, each with so many spaces a floor. */
export interface CarPark extends ParkStore {
  storeName: string
  parks: { parkName: string; floors: { floorName: string; spaces: number }[] }[]
}

export interface ParkedCar {
  plateNo: string
  store: string
  /** The member who drove it in, if it has no plate. */
  driver?: string
  floorCode: string
  spaceNo: string
  enterTime: string
  /** When it was last paid for: from then on it costs anew, once `leaveBy` has passed. */
  paidTime?: string
  leaveBy?: string
  prePaid: number
  /** What the car park takes off by itself. */
  deductions: ParkingDeduction[]
}

/** "Q" asked for only; then as the backend writes it: new, paid, failed, left to ETC, cancelled. */
type ChargeStatus = 'Q' | 'N' | 'Y' | 'F' | 'E' | 'C'

/** What one stay costs, from the question to the payment. */
export interface ParkingCharge {
  orderId: string
  member: Member
  status: ChargeStatus
  /** Missing once the car has left. */
  car?: ParkedCar
  plateNo: string
  store: string
  storeName: string
  parkName: string
  enterTime: string
  leaveTime?: string
  checkTime: string
  costTime?: string
  payTime?: string
  /** The last moment to pay for a new order, and to leave for a paid one. */
  delayTime?: string
  parkMinutes: number
  fee: number
  prePaid: number
  details: ParkingDeduction[]
  debts: ParkingDebt[]
  costPoints: number
  costPointMoney: number
  costMoney: number
  isEtc: boolean
}

export interface EastgateStay {
  orderNo: string
  carNo: string
  spaceCode: string
  inTime: string
  preAmount: number
  ovingList: { owingAmount: number; inTime: string; parkTime: number }[]
  price: number
  isPaid?: boolean
}

export const HOURLY = 6
export const POINT_RATE = 100
export const POINT_MONEY = 1.2
const GOLD_CARD = '102'
const MINUTES_TO_PAY = 15
const MINUTES_TO_LEAVE = 15

export const NO_PLATE = '无牌车'
const PLATE = /^(使\d|[\u4e00-\u9fa5][A-Z])[A-Z\d]{4,5}[A-Z\d学警港澳领挂]$/

/* The refusals that the app gives a meaning. */
export const REFUSED = 90000
const UNPAID = 90001
const NOTHING_DUE = 90002
const UNKNOWN_CAR = 90003

const inMinutes = (minutes: number) => timeText(storeTime().add(minutes, 'minute'))
const minutesSince = (time: string) => Math.max(0, storeTime().diff(storeTime(time), 'minute'))
const isPast = (time?: string) => Boolean(time) && storeTime(time).isBefore(storeTime())

const isOpen = ({ status }: ParkingCharge) => status === 'N' || status === 'E'

const totalOf = ({ fee, debts, prePaid, details }: ParkingCharge) =>
  yuan(fee + sum(debts, debtFee) - sum(details, moneyOf) - prePaid)
const debtFee = ({ parkFee }: ParkingDebt) => Number(parkFee)
const moneyOf = ({ money }: ParkingDeduction) => Number(money)

interface Books {
  points: Accounts
}

/** The stores' car parks: where cars stand, whose plates they have, what they owe, and what was paid. */
export function createParking({ points }: Books) {
  const carParks: CarPark[] = []
  const cars: ParkedCar[] = []
  const charges: ParkingCharge[] = []
  const eastgate: EastgateStay[] = []
  /** Earlier stays that nobody paid, by plate. */
  const debts = new Map<string, ParkingDebt[]>()
  /** Plates for which ETC payment is open. */
  const etcPlates = new Set<string>()
  const nextOrderId = idsAfter(1873000000000000000n)
  const nextPlateId = idsAfter(4200)

  const parkAt = (store: unknown) =>
    carParks.find((park) => park.store === String(store)) ?? refuse('停车场不存在')

  /* Plates */

  const platesOf = perMember<{ id: string; plateNo: string }[]>(() => [])
  const holders = new Map<string, string>()

  function bind(member: Member, plate: unknown) {
    const plateNo = String(plate)
    if (!PLATE.test(plateNo)) throw new Refusal(UNKNOWN_CAR, '车牌号格式有误，请核对')
    const holder = holders.get(plateNo)
    if (holder) {
      throw new Refusal(UNKNOWN_CAR, holder === member.id ? '您已绑定该车牌' : '该车牌已被其他会员绑定')
    }
    holders.set(plateNo, member.id)
    platesOf(member).unshift({ id: nextPlateId(), plateNo })
  }

  function unbind(member: Member, plateNo: unknown) {
    if (!platesOf(member).some((plate) => plate.plateNo === plateNo)) refuse('车牌未绑定')
    removeFrom(platesOf(member), (plate) => plate.plateNo === plateNo)
    holders.delete(String(plateNo))
  }

  /* Charges */

  /** Ends an order without payment; its points go back. */
  function end(open: ParkingCharge) {
    open.status = 'C'
    points.add(open.member, open.costPoints, '停车抵扣退回', { orderNo: open.orderId })
  }

  /** All orders; one that was not paid in time is cancelled by now. */
  function current() {
    for (const each of charges) if (each.status === 'N' && isPast(each.delayTime)) end(each)
    return charges
  }

  const chargesOf = (member: Member) =>
    current().filter((each) => each.member.id === member.id && each.status !== 'Q')

  const get = (member: Member, orderId: unknown) =>
    chargesOf(member).find((charge) => charge.orderId === String(orderId)) ?? refuse('订单不存在')

  /** Gold cards park an hour a day for nothing. */
  function freeHours(member: Member) {
    if (String(member.erpCustType) !== GOLD_CARD) return 0
    const isUsed = chargesOf(member).some(
      ({ status, costTime = '', details }) =>
        'NYE'.includes(status) &&
        storeTime(costTime).isSame(storeTime(), 'day') &&
        details.some(({ deductSource }) => deductSource === 'M'),
    )
    return isUsed ? 0 : 1
  }

  /** The car park's own deductions first, then the member's hour. No more is taken off than the stay costs. */
  function deductionsFor(member: Member, car: ParkedCar, fee: number) {
    const free: ParkingDeduction = {
      deductMode: '1',
      deductSource: 'M',
      deductName: '金卡免费停车',
      money: freeHours(member) * HOURLY,
    }
    let rest = fee
    return [...car.deductions, free].flatMap((deduction) => {
      const money = Math.min(rest, moneyOf(deduction))
      rest = yuan(rest - money)
      return money ? [{ ...deduction, money }] : []
    })
  }

  /** Refuses a car that somebody is paying for, or that has been paid for. */
  function checkDue(member: Member, car: ParkedCar) {
    const open = current().find((each) => each.car === car && isOpen(each))
    if (open && open.member !== member) throw new Refusal(UNKNOWN_CAR, '其他会员正在为该车辆缴费')
    if (open) {
      throw new Refusal(
        UNPAID,
        open.status === 'E'
          ? '该车辆已选择ETC支付，可在缴费记录中改用其他方式'
          : '您有一笔未支付的停车订单，请先支付或取消',
      )
    }
    if (car.leaveBy && !isPast(car.leaveBy)) throw new Refusal(NOTHING_DUE, '该车辆已缴费，请尽快离场')
  }

  /** Asks what a car owes by now. */
  function charge(member: Member, car: ParkedCar): ParkingCharge {
    checkDue(member, car)
    const park = parkAt(car.store)
    const parkMinutes = minutesSince(car.paidTime ?? car.enterTime)
    const fee = Math.max(1, Math.ceil(parkMinutes / 60)) * HOURLY
    const asked: ParkingCharge = {
      orderId: nextOrderId(),
      member,
      status: 'Q',
      car,
      plateNo: car.plateNo,
      store: park.store,
      storeName: park.storeName,
      parkName: park.parks[0].parkName,
      enterTime: car.enterTime,
      checkTime: timeText(),
      parkMinutes,
      fee,
      prePaid: car.prePaid,
      details: deductionsFor(member, car, fee),
      debts: debts.get(car.plateNo) ?? [],
      costPoints: 0,
      costPointMoney: 0,
      costMoney: 0,
      isEtc: false,
    }
    removeFrom(charges, (each) => each.status === 'Q' && each.car === car && each.member === member)
    charges.unshift(asked)
    return asked
  }

  const findCar = (store: unknown, plateNo: unknown) =>
    cars.find((car) => car.store === String(store) && car.plateNo === plateNo && !car.driver)

  const check = (member: Member, store: unknown, plateNo: unknown) => {
    const car = findCar(store, plateNo)
    if (!car) throw new Refusal(UNKNOWN_CAR, '未查询到该车辆的入场记录，请核对车牌号')
    return charge(member, car)
  }

  /** The app has reckoned by itself; the store takes only the amounts that it finds too. */
  function submit(member: Member, body: Record<string, unknown>) {
    const isAsked = (each: ParkingCharge) => each.member === member && each.orderId === String(body.orderId)
    const asked = current().find(isAsked) ?? refuse('订单不存在')
    if (asked.status !== 'Q') throw new Refusal(UNPAID, '订单已提交，请在缴费记录中查看')
    // Another member may have paid since this one was told the fee.
    if (asked.car) checkDue(member, asked.car)

    const costPoints = Number(body.costPoints) || 0
    const total = totalOf(asked)
    const beforeAdvance = yuan(total + asked.prePaid)
    const costPointMoney = Math.min(yuan((costPoints / POINT_RATE) * POINT_MONEY), Math.max(0, beforeAdvance))
    if (costPoints % POINT_RATE || yuan(Number(body.costPointMoney) || 0) !== costPointMoney) {
      refuse('积分抵扣有误，请重新选择')
    }
    const costMoney = yuan(total - costPointMoney)
    if (Number(body.costMoney) !== costMoney) refuse('停车费用已更新，请重新查询')

    const isEtc = Number(body.isETC) === 1
    if (isEtc && (!parkAt(asked.store).enableEtc || asked.plateNo === NO_PLATE)) refuse('该车辆不支持ETC支付')
    if (body.isETC === undefined && costMoney <= 0) refuse('无需支付，请确认离场')
    if (body.isETC !== undefined && !isEtc && costMoney > 0) refuse('请先支付停车费')

    points.spend(member, costPoints, '停车抵扣', { orderNo: asked.orderId })
    Object.assign(asked, { costPoints, costPointMoney, costMoney, isEtc, costTime: timeText() })
    if (costMoney <= 0) settle(asked)
    else {
      asked.status = isEtc ? 'E' : 'N'
      asked.delayTime = inMinutes(isEtc ? MINUTES_TO_LEAVE : MINUTES_TO_PAY)
      if (isEtc) etcPlates.add(asked.plateNo)
    }
    return asked
  }

  /** The stay is paid: its debts are gone, and the car has some minutes to leave. */
  function settle(paid: ParkingCharge) {
    paid.status = 'Y'
    paid.payTime = timeText()
    paid.delayTime = inMinutes(MINUTES_TO_LEAVE)
    debts.delete(paid.plateNo)
    if (!paid.car) return
    Object.assign(paid.car, { paidTime: paid.payTime, leaveBy: paid.delayTime, prePaid: 0, deductions: [] })
  }

  function cancel(member: Member, orderId: unknown) {
    const open = get(member, orderId)
    if (!isOpen(open)) throw new Refusal(UNKNOWN_CAR, '订单已完成，不能取消')
    end(open)
  }

  function unpaid(member: Member, orderId: unknown) {
    const order = get(member, orderId)
    if (order.status !== 'N') throw new Refusal(NOTHING_DUE, '订单已支付或已取消')
    return order
  }

  /** A new order as the cashier takes it. */
  function bill(member: Member, orderId: unknown): Bill {
    const due = unpaid(member, orderId)
    return {
      subject: '停车缴费',
      amount: due.costMoney.toFixed(2),
      isDue: () => current().includes(due) && due.status === 'N',
      paid: () => settle(due),
    }
  }

  /* Cars without a plate */

  const carOf = (member: Member) => cars.find((car) => car.driver === member.id)

  function enter(member: Member, store: unknown) {
    const inside = carOf(member)
    if (inside && !inside.leaveBy) throw new Refusal(REFUSED, '您的无牌车已在场内，请勿重复入场')
    removeFrom(cars, (car) => car === inside)
    cars.push({
      plateNo: NO_PLATE,
      store: parkAt(store).store,
      driver: member.id,
      floorCode: 'B1',
      spaceNo: 'A001',
      enterTime: timeText(),
      prePaid: 0,
      deductions: [],
    })
  }

  function leave(member: Member) {
    const car = carOf(member)
    if (!car) throw new Refusal(UNKNOWN_CAR, '未查询到您的入场记录，请联系岗亭')
    return charge(member, car)
  }

  /* The eastgate store runs a system of its own. */

  function stay(orderNo: unknown) {
    const found = eastgate.find((each) => each.orderNo === String(orderNo))
    if (!found) throw new Refusal(UNKNOWN_CAR, '未查询到停车订单')
    if (found.isPaid) throw new Refusal(NOTHING_DUE, '该订单已支付，请尽快离场')
    return found
  }

  return {
    carParks,
    parkAt,
    cars,
    findCar,
    debts,
    etcPlates,
    platesOf,
    bind,
    unbind,
    freeHours,
    check,
    submit,
    cancel,
    unpaid,
    bill,
    enter,
    leave,
    eastgate,
    stay,
    get,
    /** A member's parking orders, newest first. */
    chargesOf,
    /** For invoices: what the member has paid money for. */
    paidBy: (member: Member) =>
      chargesOf(member).filter(({ status, costMoney }) => status === 'Y' && costMoney > 0),
    /** Puts an earlier order into the book. */
    record: (past: Omit<ParkingCharge, 'orderId'> & { orderId?: string }) =>
      void charges.unshift({ orderId: nextOrderId(), ...past }),
  }
}
