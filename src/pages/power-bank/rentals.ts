import type { FeeRule, PowerbankOrder } from '@/api/power-bank'
import type { Amount } from '@/api/records/result'
import { clockText } from '@/utils/clock'
import { readDate } from '@/utils/date'
import { exactYuan } from '@/utils/money'
import { parseJson } from '@/utils/values'

/* Fees */

const POINTS_CARD = '101'

/** The rule of one tier, from the text that holds those of all. */
export const ruleOf = (rules?: string | null, custType?: Amount | null): FeeRule =>
  parseJson<Record<string, FeeRule | undefined>>(rules)?.[String(custType)] ?? {}

export const orderRule = ({ vipRule, custType }: PowerbankOrder) => ruleOf(vipRule, custType ?? POINTS_CARD)

/** What a running rental has cost so far, and the time that counts on from its beginning. */
export const figuresOf = (fee: Amount | null | undefined, rentTime: PowerbankOrder['rentTime']) => [
  { label: '当前费用', value: exactYuan(fee ?? 0, '￥') },
  { label: '已用时长', value: rentTime, hasTimeOut: true },
]

/** The price of keeping a power bank: the deposit, also where none was paid. */
export const keepPrice = ({ depositPaid, depositAmount }: PowerbankOrder) =>
  Number(depositPaid) > 0 ? depositPaid : Number(depositAmount) > 0 ? depositAmount : undefined

/* States */

const TITLES = [
  '充电宝未开始',
  '充电宝租借中...',
  '充电宝已归还',
  '充电宝已超时',
  '充电宝已购买',
  '充电宝超时押金抵扣',
  '充电宝押金抵扣',
]

export function rentStateOf({ rentStatus }: PowerbankOrder) {
  const state = Number(rentStatus ?? NaN)
  const isRunning = state === 1 || state === 3
  return {
    title: TITLES[state] ?? '',
    /** The power bank is out, and the fee grows. */
    isRunning,
    /** The rules still say what it will cost. */
    isOpen: [0, 1, 3].includes(state),
    isOver: state > 0 && !isRunning,
  }
}

/** The user keeps the power bank. */
const BOUGHT = 4
export const isBought = ({ rentStatus }: PowerbankOrder) => Number(rentStatus) === BOUGHT

export const paymentWayOf = ({ paymentType }: PowerbankOrder) =>
  ({ 1: '押金支付', 2: '信用分免押' })[Number(paymentType)] ?? '--'

/* Times */

export function lengthOf({ rentTime, returnTime }: PowerbankOrder) {
  return clockText(readDate(returnTime)?.diff(readDate(rentTime) ?? NaN, 'second') || 0)
}
