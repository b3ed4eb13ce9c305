import { refuse } from '../protocol'
import { idsAfter, perMember, storeTime, sum, timeText, yuan } from './basics'
import type { Catalogue } from './catalogue'
import type { Member } from './members'
import { OrderStatus, type Order, type OrderItem } from './order-records'
import type { PayPasswords } from './pay-passwords'
import { isCardNumber, isIdNumber } from './wallet'

/** Anybody who buys or shares. Only some are members who can sign in. */
export type Person = Pick<Member, 'id' | 'nickName' | 'headimgUrl' | 'distributionUser'>

/** What one line of a customer's order earns. The lines of one order share its number. */
export interface CommissionLine {
  orderNo: string
  customer: Person
  spuId: string
  skuId: string
  quantity: number
  salesPrice: number
  paymentPrice: number
  commission: number
  createTime: string
  /** "0" none, "1" the whole line, "2" a part of it. */
  refund: '0' | '1' | '2'
  /** How much of the commission withdrawals have taken. */
  taken: number
  /** The order, when it was placed in this store's lifetime. */
  order?: Order
}

export interface WithdrawAccount {
  id: string
  userName: string
  cardId: string
  phone: string
  bankCardNo: string
  bankName: string
  /** When the bank has made up its mind, in milliseconds. */
  reviewedAt: number
}

export interface Withdrawal {
  id: string
  status: '0' | '1' | '2'
  applyAmount: number
  /** The account as its holder writes it: name and card number. */
  paymentDetail: string
  bankName: string
  bankCardNo: string
  remarks: string
  verifyDetail: string
  createTime: string
  withdrawalTime: string
  /** When the bank will have paid it, or refused to, in milliseconds. */
  paidAt: number
  /** What it took of which lines. */
  takes: { line: CommissionLine; amount: number }[]
  /** The withdrawal page has said how it ended. */
  isReported: boolean
}

const SECOND = 1000
const REVIEW_TAKES = 8 * SECOND
const PAYOUT_TAKES = 60 * SECOND

/** The share of what a customer pays. */
const RATE = 0.08
export const LEAST_AMOUNT = 10
/** The bank sends an amount back when it is exactly this, and refuses cards that end so. */
const RETURNED_AMOUNT = 44
const REFUSED_CARD = /0000$/

export const commissionOn = (amount: number) => yuan(amount * RATE)

/** Commission can be withdrawn from the first day of the second month after the order. */
const settleDay = ({ createTime }: CommissionLine) => storeTime(createTime).startOf('month').add(2, 'month')
export const settleMonth = (line: CommissionLine) => settleDay(line).format('YYYY-MM')
export const isSettled = (line: CommissionLine) => !settleDay(line).isAfter(storeTime())
export const isOfThisMonth = ({ createTime }: CommissionLine) =>
  createTime.startsWith(storeTime().format('YYYY-MM'))
const leftOf = ({ commission, taken }: CommissionLine) => yuan(commission - taken)

const isBound = (account?: WithdrawAccount) => account !== undefined && reviewOf(account) === '1'

function reviewOf({ reviewedAt, bankCardNo }: WithdrawAccount) {
  if (Date.now() < reviewedAt) return '0'
  return REFUSED_CARD.test(bankCardNo) ? '2' : '1'
}

/**
 * What each affiliate earned on the orders of the customers they invited, and what they withdrew of it. Every sum and
 * list of the affiliate pages is computed from these lines.
 */
export function createCommissions({
  catalogue,
  payPasswords,
}: {
  catalogue: Catalogue
  payPasswords: PayPasswords
}) {
  const affiliates: Person[] = []
  const books = perMember(() => ({
    customers: [] as Person[],
    lines: [] as CommissionLine[],
    withdrawals: [] as Withdrawal[],
    account: undefined as WithdrawAccount | undefined,
  }))
  const nextId = idsAfter(1820000000000000000n)

  /** The affiliate's book, brought up to date. */
  function of(person: Pick<Person, 'id'>) {
    const book = books(person)
    for (const line of book.lines) {
      if (line.order?.status === OrderStatus.Closed) Object.assign(line, { refund: '1', commission: 0 })
    }
    for (const withdrawal of book.withdrawals) {
      if (withdrawal.status === '0' && withdrawal.paidAt <= Date.now()) finish(withdrawal)
    }
    return book
  }

  function finish(withdrawal: Withdrawal) {
    const isReturned = withdrawal.applyAmount === RETURNED_AMOUNT
    Object.assign(withdrawal, {
      status: isReturned ? '2' : '1',
      verifyDetail: isReturned ? '收款银行退回了这笔转账，请核对银行卡后重新申请' : '已转账',
      withdrawalTime: timeText(new Date(withdrawal.paidAt)),
    })
    if (isReturned) giveBack(withdrawal)
  }

  function giveBack({ takes }: Withdrawal) {
    for (const { line, amount } of takes.splice(0)) line.taken = yuan(line.taken - amount)
  }

  /** Takes an amount from the oldest lines first. */
  function take(person: Pick<Person, 'id'>, applyAmount: number) {
    let missing = applyAmount
    return withdrawable(person)
      .toReversed()
      .flatMap((line) => {
        const amount = Math.min(missing, leftOf(line))
        missing = yuan(missing - amount)
        line.taken = yuan(line.taken + amount)
        return amount ? { line, amount } : []
      })
  }

  /** The lines that still hold commission to be withdrawn, newest first. */
  const withdrawable = (person: Pick<Person, 'id'>) =>
    of(person).lines.filter((line) => isSettled(line) && leftOf(line) > 0)
  const withdrawn = (person: Pick<Person, 'id'>, status: Withdrawal['status']) =>
    sum(
      of(person).withdrawals.filter((each) => each.status === status),
      ({ applyAmount }) => applyAmount,
    )

  const sums = (person: Pick<Person, 'id'>) => {
    const { lines } = of(person)
    return {
      withdrawable: sum(withdrawable(person), leftOf),
      pending: sum(
        lines.filter((line) => !isSettled(line)),
        ({ commission }) => commission,
      ),
      thisMonth: sum(lines.filter(isOfThisMonth), ({ commission }) => commission),
      total: sum(lines.filter(isSettled), ({ commission }) => commission),
      withdrawn: withdrawn(person, '1'),
      withdrawing: withdrawn(person, '0'),
    }
  }

  function record(affiliate: Person, customer: Person, lines: Omit<CommissionLine, 'customer' | 'taken'>[]) {
    const book = books(affiliate)
    if (!book.customers.some(({ id }) => id === customer.id)) book.customers.push(customer)
    book.lines.push(...lines.map((line) => ({ ...line, customer, taken: 0 })))
    book.lines.sort((a, b) => b.createTime.localeCompare(a.createTime))
  }

  const isAffiliate = ({ id }: Pick<Person, 'id'>) => affiliates.some((affiliate) => affiliate.id === id)

  function check(person: Member, amount: number, mayTake: number) {
    if (!isAffiliate(person)) refuse('您当前还未获得分销权限')
    if (!payPasswords.of(person).password) refuse('请先设置交易密码')
    if (!(amount >= LEAST_AMOUNT) || yuan(amount) !== amount) refuse(`最低提现金额为${LEAST_AMOUNT}元`)
    if (amount > mayTake) refuse('申请金额不能超过可提现金额')
  }

  return {
    affiliates,
    isAffiliate,
    of,
    sums,
    withdrawable,
    leftOf,
    record,
    reviewOf,
    isBound,

    enrol(person: Person) {
      if (isAffiliate(person)) return
      affiliates.push(person)
      person.distributionUser = { userId: person.id }
    },

    /** The affiliate who invited this customer. */
    sharerOf: (customer: Member) =>
      affiliates.find((affiliate) => books(affiliate).customers.some(({ id }) => id === customer.id)),

    /** Credits the affiliate after a customer has paid. Gift cards and points goods earn nothing. */
    earn(affiliate: Person, customer: Person, order: Order) {
      const { orderNo, createTime } = order
      const lines = order.listOrderItem
        .filter((item) => !catalogue.sku(item.skuId).goods.spuType)
        .map(({ spuId, skuId, quantity, salesPrice, paymentPrice }: OrderItem) => ({
          ...{ orderNo, createTime, order, spuId, skuId, quantity, salesPrice, paymentPrice },
          commission: commissionOn(paymentPrice),
          refund: '0' as const,
        }))
      record(affiliate, customer, lines)
    },

    bind(member: Member, account: Omit<WithdrawAccount, 'id' | 'reviewedAt'>) {
      const book = of(member)
      if (!account.userName || !isIdNumber(account.cardId)) refuse('姓名或身份证号有误')
      if (!isCardNumber(account.bankCardNo)) refuse('银行卡号有误，请核对')
      if (book.withdrawals.some(({ status }) => status === '0')) refuse('您有一笔提现正在处理，暂时不能换卡')
      book.account = { id: book.account?.id ?? nextId(), ...account, reviewedAt: Date.now() + REVIEW_TAKES }
      return book.account
    },

    withdraw(member: Member, applyAmount: number, to: Partial<Withdrawal>) {
      const book = of(member)
      check(member, applyAmount, sums(member).withdrawable)
      if (!to.paymentDetail && !isBound(book.account))
        refuse(book.account ? '银行卡还未通过审核' : '请先绑定银行卡')
      const { userName = '', bankCardNo = '', bankName = '' } = book.account ?? {}
      const withdrawal: Withdrawal = {
        id: nextId(),
        status: '0',
        paymentDetail: `${userName} ${bankCardNo}`,
        bankCardNo,
        bankName,
        remarks: '',
        verifyDetail: '',
        createTime: timeText(),
        withdrawalTime: timeText(),
        paidAt: Date.now() + PAYOUT_TAKES,
        isReported: false,
        ...to,
        applyAmount,
        takes: take(member, applyAmount),
      }
      book.withdrawals.unshift(withdrawal)
      return withdrawal
    },

    /** Only while it waits for its review. */
    change(member: Member, id: unknown, applyAmount: number, to: Partial<Withdrawal>) {
      const withdrawal =
        of(member).withdrawals.find((each) => each.id === String(id)) ?? refuse('提现记录不存在')
      if (withdrawal.status !== '0') refuse('该笔提现已处理，不能修改')
      check(member, applyAmount, yuan(sums(member).withdrawable + withdrawal.applyAmount))
      giveBack(withdrawal)
      Object.assign(withdrawal, to, { applyAmount, takes: take(member, applyAmount) })
      return withdrawal
    },

    /** Files a withdrawal of the past for a seed. */
    recordPaid(member: Member, applyAmount: number, time: string) {
      const { userName = '', bankCardNo = '', bankName = '' } = books(member).account ?? {}
      books(member).withdrawals.unshift({
        id: nextId(),
        status: '1',
        applyAmount,
        paymentDetail: `${userName} ${bankCardNo}`,
        bankCardNo,
        bankName,
        remarks: '',
        verifyDetail: '已转账',
        createTime: time,
        withdrawalTime: time,
        paidAt: 0,
        isReported: true,
        takes: take(member, applyAmount),
      })
    },

    unbind(member: Member, id: unknown) {
      const book = of(member)
      if (book.account?.id !== String(id)) refuse('银行卡不存在')
      book.account = undefined
    },
  }
}
