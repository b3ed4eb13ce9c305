import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { sum } from '../../state/basics'
import { isOfThisMonth, isSettled, settleMonth, type CommissionLine } from '../../state/commissions'

function byKey<Entry>(entries: Entry[], keyOf: (entry: Entry) => string) {
  const groups = new Map<string, Entry[]>()
  for (const entry of entries) groups.set(keyOf(entry), [...(groups.get(keyOf(entry)) ?? []), entry])
  return [...groups]
}

/** The lists behind the sums: lines of orders, whole orders, customers and months. */
const area: Area = ({ catalogue, commissions }) => {
  const record = (line: CommissionLine, commission: number) => ({
    orderNo: line.orderNo,
    refountStatus: line.refund,
    spuName: catalogue.sku(line.skuId).goods.name,
    quantity: line.quantity,
    createTime: line.createTime,
    paymentPrice: line.paymentPrice.toFixed(2),
    commissionNoSettlement: commission.toFixed(2),
  })
  const whole = (line: CommissionLine) => record(line, line.commission)

  return {
    'GET /mallapi/distributionorder/getCommissionNoSettlementList': ({ member, query }) =>
      pageOf(
        commissions
          .of(member())
          .lines.filter((line) => !isSettled(line))
          .map(whole),
        query,
      ),

    'GET /mallapi/distributionorder/getCommissionMonthtEstimateList': ({ member, query }) =>
      pageOf(commissions.of(member()).lines.filter(isOfThisMonth).map(whole), query),

    /** Of a line that was withdrawn in part, only the rest counts. */
    'GET /mallapi/distributionorder/getCommissionNoWithdrawableList': ({ member, query }) =>
      pageOf(
        commissions.withdrawable(member()).map((line) => record(line, commissions.leftOf(line))),
        query,
      ),

    'GET /mallapi/distributionorder/withdrawalPlanPage': ({ member, query }) =>
      pageOf(
        byKey(commissions.of(member()).lines, settleMonth).map(([month, lines]) => ({
          month,
          monthlyCommission: sum(lines, ({ commission }) => commission).toFixed(2),
        })),
        query,
      ),

    'GET /mallapi/distributionorder/page': ({ member, query }) => {
      const { lines } = commissions.of(member())
      const wanted = lines.filter(
        ({ orderNo, customer }) =>
          orderNo.includes(query.orderId ?? '') && (!query.userId || customer.id === query.userId),
      )
      const orders = byKey(wanted, ({ orderNo }) => orderNo).map(([orderNo, own]) => {
        const [{ customer, createTime, skuId, salesPrice }] = own
        const { name } = catalogue.sku(skuId).goods
        const specs = own
          .map((line) => catalogue.sku(line.skuId).sku.specInfo)
          .filter((spec) => !name.includes(spec))
        return {
          userInfo: { nickName: customer.nickName, headimgUrl: customer.headimgUrl },
          commissionStatus: isSettled(own[0]) ? '2' : '1',
          commission: sum(own, ({ commission }) => commission).toFixed(2),
          orderInfo: { orderNo },
          createTime,
          spuNameSpecInfo: [name, specs.join('、')].join(' ').trim(),
          quantity: sum(own, ({ quantity }) => quantity),
          salesPrice: salesPrice.toFixed(2),
          totalAmount: sum(own, ({ paymentPrice }) => paymentPrice).toFixed(2),
        }
      })
      return pageOf(orders, query)
    },

    'GET /mallapi/distributionuser/distributionCustom': ({ member, query }) => {
      const customers = byKey(commissions.of(member()).lines, ({ customer }) => customer.id).map(
        ([customerId, own]) => ({
          customerId,
          nickName: own[0].customer.nickName,
          headimgUrl: own[0].customer.headimgUrl,
          sumSalePrice: sum(own, ({ paymentPrice }) => paymentPrice).toFixed(2),
          sumQuantity: sum(own, ({ quantity }) => quantity),
          sumCommission: sum(own, ({ commission }) => commission).toFixed(2),
        }),
      )
      const key = (query.ascs || query.descs || 'sumSalePrice') as 'sumSalePrice' | 'sumQuantity'
      const direction = query.ascs ? 1 : -1
      customers.sort((a, b) => direction * (Number(a[key]) - Number(b[key])))
      return pageOf(customers, query)
    },
  }
}

export default area
