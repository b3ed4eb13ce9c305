import type { StoreTime } from '../../../src/utils/store-time'
import { pictured } from '../../design/entries'
import type { Area } from '../../routes'
import { idsAfter, storeTime, timeText, yuan } from '../../state/basics'
import { commissionOn, type CommissionLine, type Person } from '../../state/commissions'

const nextPerson = idsAfter(1589000000000000000n)

/** Somebody who shops here but can't sign in. `face` names a drawing; without one there is no avatar. */
const person = (nickName: string, face?: string): Person => ({
  id: nextPerson(),
  nickName,
  headimgUrl: face && pictured(`distribution/faces/${face}`),
})

/** A moment this many months ago. The decimals are the part of that month, or of the current one until now. */
function monthsAgo(months: number) {
  const month = storeTime().startOf('month').subtract(Math.trunc(months), 'month')
  const end = months < 1 ? storeTime() : month.endOf('month')
  return month.add((months % 1) * 0.97 * end.diff(month), 'ms')
}

function today(part: number) {
  const morning = storeTime().startOf('day')
  return morning.add(part * storeTime().diff(morning), 'ms')
}

const REFUNDS: Partial<Record<string, Pick<CommissionLine, 'refund'> & { kept: number }>> = {
  '!': { refund: '1', kept: 0 },
  '?': { refund: '2', kept: 0.5 },
}

/** When, which customer, and the SKUs, each with "*" and its quantity, with "!" when returned, "?" when partly so. */
type Row = [time: StoreTime, customer: number, skus: string]

/** 小禾's 25 orders. Customer 0 is 阿澄, customer 1 阿木. */
const orders = (): Row[] => [
  [today(0.8), 5, '502901'],
  [today(0.3), 2, '500101 500102*2'],
  [monthsAgo(0.85), 0, '503601'],
  [monthsAgo(0.6), 3, '501001 501002'],
  [monthsAgo(0.45), 1, '503001 503002'],
  [monthsAgo(0.3), 7, '502001!'],
  [monthsAgo(0.1), 4, '500501 500502'],
  [monthsAgo(1.8), 6, '501401'],
  [monthsAgo(1.6), 2, '500301 500302'],
  [monthsAgo(1.3), 8, '502401'],
  [monthsAgo(1.1), 9, '503401*2?'],
  [monthsAgo(2.7), 1, '500801 500802'],
  [monthsAgo(2.2), 10, '501201'],
  [monthsAgo(3.5), 5, '503801'],
  [monthsAgo(4.6), 3, '501101'],
  [monthsAgo(4.2), 2, '500201'],
  [monthsAgo(5.4), 11, '502701'],
  [monthsAgo(6.7), 0, '500901'],
  [monthsAgo(7.3), 6, '501301'],
  [monthsAgo(8.5), 1, '500601'],
  [monthsAgo(9.4), 4, '501001 501003'],
  [monthsAgo(10.6), 7, '503501'],
  [monthsAgo(11.5), 8, '500301 500302'],
  [monthsAgo(12.4), 9, '501701'],
  [monthsAgo(13.2), 5, '501501'],
]

/** Other affiliates, and what their customers bought. */
const OTHERS = [
  ['云上集市', 'unicorn', '503901*2'],
  ['食光', 'honeybee', '503701*2'],
  ['小木屋', 'owl', '500701*3'],
  ['好物研究所', 'penguin', '503801*3'],
  ['瓜子', 'hamster', '501501*3'],
  ['月半', 'koala', '501301*3'],
  ['松果', 'hedgehog', '503601*2'],
  ['晚风', 'whale', '500901*2'],
  ['阿梨', 'turtle', '501001*2'],
]

/** Seeds what the affiliates have earned, and credits them with what their customers buy from now on. */
const area: Area = ({ catalogue, commissions, members, orders: bought }) => {
  const { first, second, third } = members
  const nextOrder = idsAfter(880000)

  function file(affiliate: Person, customer: Person, time: StoreTime, skus: string) {
    const orderNo = time.format('YYYYMMDD') + nextOrder().padStart(8, '0')
    const lines = skus.split(' ').map((text) => {
      const [, skuId, count = '1', mark] = /^(\d+)(?:\*(\d+))?([!?])?$/.exec(text)!
      const { goods, sku } = catalogue.sku(skuId)
      const quantity = Number(count)
      const paymentPrice = yuan(sku.salesPrice * quantity)
      const { refund, kept } = REFUNDS[mark] ?? { refund: '0', kept: 1 }
      return {
        orderNo,
        createTime: timeText(time),
        spuId: goods.id,
        skuId,
        quantity,
        salesPrice: sku.salesPrice,
        paymentPrice,
        commission: commissionOn(paymentPrice * kept),
        refund,
      }
    })
    commissions.record(affiliate, customer, lines)
  }

  const sharing = person('许一', 'fox')
  const customers: Person[] = [
    second,
    third,
    person('南南', 'rabbit-face'),
    sharing,
    person('老周'),
    person('小满妈妈', 'panda'),
    person('Yuki', 'cat-face'),
    person('桃子', 'hatching-chick'),
    person('木木想要一个很长很长的名字', 'bear'),
    person('陈姐', 'tiger-face'),
    person('十七', 'frog'),
    person('林间', 'lion'),
  ]
  commissions.enrol(first)
  for (const [time, customer, skus] of orders()) file(first, customers[customer], time, skus)

  for (const [index, [name, face, skus]] of OTHERS.entries()) {
    const affiliate = person(name, face)
    commissions.enrol(affiliate)
    file(affiliate, person('老顾客'), monthsAgo(3.1 + index / 20), skus)
  }
  commissions.enrol(sharing)
  for (const [index, name] of '小雨 大力 安安 阿布 周末 豆豆 青团 可乐 米粒'.split(' ').entries()) {
    file(sharing, person(name), monthsAgo(2.1 + index / 10), '502601')
  }
  commissions.enrol(third)
  for (const [index, name] of '阿花 小石 团子 山竹 栗子'.split(' ').entries()) {
    file(third, person(name, 'dog-face'), monthsAgo(2.2 + index / 10), '503501')
  }

  commissions.of(first).account = {
    id: '1810000000000000001',
    userName: '林小禾',
    cardId: '330106199608124821',
    phone: first.phone,
    bankCardNo: '6217000010014821',
    bankName: '岚城银行',
    reviewedAt: 0,
  }
  for (const [months, amount] of [
    [8.2, 50],
    [5.1, 30],
    [2.5, 20],
  ]) {
    commissions.recordPaid(first, amount, timeText(monthsAgo(months)))
  }

  bought.onPaid((order, member) => {
    const affiliate = commissions.sharerOf(member)
    if (affiliate) commissions.earn(affiliate, member, order)
  })
}

export default area
