import type { FaultFeedback, FeeRule } from '@/api/power-bank'
import { Refusal, refuse } from '../protocol'
import { idsAfter, perMember, storeTime, timeText, yuan } from './basics'
import type { Bill, Cashier } from './cashier'
import type { Member } from './members'

export interface PowerCabinet {
  id: string
  equipmentNo: string
  equipmentName: string
  equipmentPosition: string
  storeId: string
  floorId: string
  slots: number
  /** Power banks in it now. */
  banks: number
  isFault?: boolean
  /** A broken cabinet: it takes the deposit, and gives no power bank. */
  isJammed?: boolean
}

export interface PowerStoreEntry {
  id: string
  name: string
  latitude: number
  longitude: number
  floors: { id: string; name: string }[]
}

/** The states of a rental, with the same codes as in the app. */
export const RentStatus = { Open: 0, Running: 1, Returned: 2, Overdue: 3, Bought: 4 } as const

export interface Rental {
  id: string
  orderNo: string
  member: Member
  cabinet: PowerCabinet
  /** "7" once the pay score was granted. */
  status: string
  rentStatus: number
  paymentType: 1 | 2
  depositAmount: number
  depositPaid: number
  refundDeposit?: number
  createTime: string
  rentTime?: string
  returnTime?: string
  returnPosition?: string
  fee?: number
  refundedTime?: string
  /** Gone from the member's list. Its deposit can still be claimed. */
  isDeleted?: boolean
}

/** The fee rules by tier. The better the card, the longer a rental is free. */
export const RULES: Record<string, Required<FeeRule> & { deposit: number }> = {
  101: { freeMinutes: 5, perMinuteFee: 0.05, max24HourFee: 30, maxDailyFee: 99, deposit: 99 },
  102: { freeMinutes: 30, perMinuteFee: 0.04, max24HourFee: 25, maxDailyFee: 99, deposit: 69 },
  103: { freeMinutes: 60, perMinuteFee: 0.03, max24HourFee: 20, maxDailyFee: 99, deposit: 0 },
  108: { freeMinutes: 120, perMinuteFee: 0.02, max24HourFee: 15, maxDailyFee: 99, deposit: 0 },
}
export const FULL_DEPOSIT = 99
const DAY = 24 * 60
const GRANTED = '7'

export const tierOf = ({ erpCustType }: Member) => (RULES[String(erpCustType)] ? String(erpCustType) : '101')

/** Where power banks are, who has them, and what that costs. */
export function createPowerBanks({ cashier }: { cashier: Cashier }) {
  const stores: PowerStoreEntry[] = []
  const cabinets: PowerCabinet[] = []
  const of = perMember<Rental[]>(() => [])
  const reports = new Map<string, FaultFeedback[]>()
  /** Members whose pay score is too low. */
  const unscored = new Set<string>()
  const nextId = idsAfter(1877000000000000000n)

  const cabinetAt = (code: unknown) =>
    cabinets.find(({ equipmentNo }) => equipmentNo === String(code)) ?? refuse('没有找到这个机柜')

  const get = (member: Member, orderNo: unknown) =>
    of(member).find((rental) => rental.orderNo === String(orderNo)) ?? refuse('订单不存在')

  const isRunning = ({ rentStatus }: Rental) =>
    rentStatus === RentStatus.Running || rentStatus === RentStatus.Overdue
  const running = (member: Member) => of(member).filter(isRunning)

  const minutesOf = ({ rentTime, returnTime }: Rental) =>
    rentTime ? Math.max(0, storeTime(returnTime).diff(storeTime(rentTime), 'minute')) : 0

  function feeOf(rental: Rental) {
    if (rental.fee !== undefined) return rental.fee
    const rule = RULES[tierOf(rental.member)]
    const minutes = Math.max(0, minutesOf(rental) - Number(rule.freeMinutes))
    const days = Math.floor(minutes / DAY)
    const rest = Math.min(Number(rule.max24HourFee), (minutes % DAY) * Number(rule.perMinuteFee))
    return yuan(Math.min(Number(rule.maxDailyFee), days * Number(rule.max24HourFee) + rest))
  }

  /** An order that is not paid for yet. */
  function order(member: Member, equipmentNo: unknown) {
    const cabinet = cabinetAt(equipmentNo)
    if (cabinet.isFault || !cabinet.banks) throw new Refusal(90001, '该机柜暂无可借的充电宝，请换一个试试')
    const id = nextId()
    const deposit = RULES[tierOf(member)].deposit
    const rental: Rental = {
      id,
      orderNo: id,
      member,
      cabinet,
      status: '0',
      rentStatus: RentStatus.Open,
      paymentType: 1,
      depositAmount: deposit,
      depositPaid: 0,
      createTime: timeText(),
    }
    of(member).unshift(rental)
    return rental
  }

  function begin(rental: Rental, fields: Partial<Rental>, rentTime = timeText()) {
    if (rental.rentStatus !== RentStatus.Open) return
    if (rental.cabinet.isJammed) return void Object.assign(rental, fields)
    Object.assign(rental, { rentStatus: RentStatus.Running, rentTime, ...fields })
    rental.cabinet.banks--
  }

  /** Asks WeChat whether the member may rent without a deposit. */
  function authorise(member: Member, rental: Rental) {
    const bill: Bill = {
      subject: `青禾充电 免押租借 ${rental.cabinet.equipmentPosition}`,
      amount: '0.00',
      isDue: () => rental.rentStatus === RentStatus.Open,
      objection: unscored.has(member.id) ? '您的微信支付分未达到550分' : undefined,
      paid: () => begin(rental, { status: GRANTED, paymentType: 2 }),
    }
    return cashier.authorise(bill)
  }

  const bill = (rental: Rental): Bill => ({
    subject: '青禾充电 押金',
    amount: rental.depositAmount.toFixed(2),
    isDue: () => rental.rentStatus === RentStatus.Open && !rental.depositPaid,
    paid: () => begin(rental, { depositPaid: rental.depositAmount }),
  })

  function end(rental: Rental, rentStatus: number, returnPosition?: string) {
    if (!isRunning(rental)) refuse('该订单已结束')
    rental.returnTime = timeText()
    rental.fee = feeOf(rental)
    rental.rentStatus = rentStatus
    rental.returnPosition = returnPosition
  }

  function giveBack(rental: Rental, cabinet = rental.cabinet) {
    if (cabinet.banks >= cabinet.slots) refuse('该机柜没有空位')
    end(rental, RentStatus.Returned, cabinet.equipmentPosition)
    cabinet.banks++
    if (rental.depositPaid) rental.refundDeposit = yuan(Math.max(0, rental.depositPaid - rental.fee!))
  }

  function buy(rental: Rental) {
    end(rental, RentStatus.Bought)
    rental.fee = rental.depositPaid || FULL_DEPOSIT
  }

  function report(rental: Rental, questionType: number) {
    const list = reports.get(rental.orderNo) ?? []
    list.unshift({ id: nextId(), createTime: timeText(), questionType, replyList: [] })
    reports.set(rental.orderNo, list)
  }

  return {
    stores,
    cabinets,
    of,
    get,
    running,
    cabinetAt,
    feeOf,
    minutesOf,
    order,
    begin,
    authorise,
    bill,
    giveBack,
    buy,
    report,
    reports,
    unscored,
    remove(member: Member, id: unknown) {
      const rental = of(member).find((each) => each.id === String(id) && !isRunning(each))
      if (rental) rental.isDeleted = true
    },
  }
}
