import type { StoreTime } from '../../../src/utils/store-time'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { storeTime, sum } from '../../state/basics'
import type { CommissionLine, Person } from '../../state/commissions'
import type { Member } from '../../state/members'
import { OrderStatus } from '../../state/order-records'

/** A member who has spent this much becomes an affiliate. */
const FULL_AMOUNT = 5000
const BY_SPENDING = 3

/** The periods by their key: how many days they last, how many days ago they ended, and what they are compared with. */
const PERIODS: Partial<Record<string, [days: number, ago: number, compareName: string]>> = {
  0: [1, 1, '较前日'],
  1: [1, 0, '较昨日'],
  2: [7, 0, '较前7日'],
  3: [30, 0, '较前30日'],
}

function figuresOf(lines: CommissionLine[]) {
  const countOf = (values: string[]) => new Set(values).size
  return {
    amount: sum(lines, ({ paymentPrice }) => paymentPrice),
    orders: countOf(lines.map(({ orderNo }) => orderNo)),
    people: countOf(lines.map(({ customer }) => customer.id)),
  }
}

const trend = (now: number, before: number) => (now === before ? '持平' : now > before ? '升高' : '下降')

const profileOf = ({ id, nickName, headimgUrl, distributionUser = null }: Person) => ({
  id,
  nickName,
  headimgUrl,
  distributionUser,
})

/** The affiliate's home: sums, figures by period, the ranking and the people they have invited. */
const area: Area = ({ commissions, orders, payPasswords }) => {
  const spentBy = (member: Member) =>
    sum(
      orders.of(member).filter(({ isPay, status }) => isPay === '1' && status !== OrderStatus.Closed),
      ({ paymentPrice }) => paymentPrice,
    )
  orders.onPaid((_order, member) => spentBy(member) >= FULL_AMOUNT && commissions.enrol(member))

  /** The people whom this member has invited (level 1), or whom those have invited (level 2). */
  function broughtBy(member: Person, level: string) {
    const { customers } = commissions.of(member)
    return level === '2' ? customers.flatMap((customer) => commissions.of(customer).customers) : customers
  }

  return {
    'GET /mallapi/distributionuser': ({ member }) => {
      if (!commissions.isAffiliate(member())) return null
      const sums = commissions.sums(member())
      return {
        userId: member().id,
        commissionNoWithdrawable: sums.withdrawable.toFixed(2),
        commissionNoSettlement: sums.pending.toFixed(2),
        commissionMonthtEstimate: sums.thisMonth.toFixed(2),
        commissionTotal: sums.total.toFixed(2),
        commissionWithdrawal: sums.withdrawn.toFixed(2),
        commissionWithDrawabling: sums.withdrawing.toFixed(2),
        showBankCard: commissions.isBound(commissions.of(member()).account),
        showPassWord: Boolean(payPasswords.of(member()).password),
      }
    },

    'GET /mallapi/distributionconfig': () => ({ distributionModel: BY_SPENDING, fullAmount: FULL_AMOUNT }),

    'GET /mallapi/userrecord': ({ member }) => ({ totalAmount: spentBy(member()) }),

    'GET /mallapi/distributionuser/distributionData': ({ member, query }) => {
      const { lines } = commissions.of(member())
      const [days, ago, compareName] = PERIODS[query.type] ?? PERIODS[1]!
      const end = storeTime().add(1, 'day').startOf('day').subtract(ago, 'day')
      const within = (from: StoreTime, to: StoreTime) =>
        figuresOf(
          lines.filter(
            ({ createTime }) => !storeTime(createTime).isBefore(from) && to.isAfter(storeTime(createTime)),
          ),
        )
      const start = end.subtract(days, 'day')
      const now = within(start, end)
      const before = within(start.subtract(days, 'day'), start)
      const all = figuresOf(lines)
      return {
        transactionAmountTotal: all.amount.toFixed(2),
        orderNumTotal: all.orders,
        numTotal: all.people,
        transactionAmount: now.amount.toFixed(2),
        orderNum: now.orders,
        num: now.people,
        compareName,
        amountCompareStatus: trend(now.amount, before.amount),
        orderCompareStatus: trend(now.orders, before.orders),
        numCompareStatus: trend(now.people, before.people),
      }
    },

    'GET /mallapi/distributionuser/page': ({ member, query }) => {
      member()
      const ranked = commissions.affiliates
        .map((affiliate) => ({ affiliate, total: commissions.sums(affiliate).total }))
        .sort((a, b) => b.total - a.total)
        .map(({ affiliate, total }) => ({
          userId: affiliate.id,
          userInfo: { nickName: affiliate.nickName, headimgUrl: affiliate.headimgUrl },
          commissionTotal: total.toFixed(2),
        }))
      return pageOf(ranked, query)
    },

    'GET /mallapi/userinfo/page': ({ member, query }) =>
      pageOf(
        broughtBy(member(), query.level)
          .filter(({ nickName }) => nickName?.includes(query.nickName ?? ''))
          .map(profileOf),
        query,
      ),
  }
}

export default area
