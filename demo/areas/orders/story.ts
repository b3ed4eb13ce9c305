import { categoryOf } from '../../goods'
import type { State } from '../../state'
import { addressAt } from '../../state/addresses'
import { inDays, storeTime } from '../../state/basics'
import type { Member } from '../../state/members'
import type { Order, Purchase, PurchaseLine } from '../../state/order-records'

/** The order that has a minute left when the list is first opened. */
export const RUNNING_OUT = '9301'

function receiver(member: Member) {
  const { provinceName, cityName, countyName, detailInfo } = addressAt('柳浪小区', ' 3 幢 502')
  return {
    userName: '小禾',
    telNum: member.phone,
    address: provinceName + cityName + countyName + detailInfo,
  }
}

function seedUnpaid({ catalogue, members, orders }: State) {
  catalogue.add({
    id: '5301',
    shop: 'food',
    name: '丹东草莓 礼盒装',
    art: 'strawberry',
    price: 68,
    specs: '重量:2 斤/4 斤@60',
    fields: categoryOf('food'),
  })
  catalogue.add({
    id: '5302',
    shop: 'tech',
    name: '激光打印机 自动双面',
    art: 'printer',
    price: 1299,
    fields: categoryOf('tech'),
  })

  const { first } = members
  for (const order of orders.of(first)) order.orderLogistics ??= receiver(first)
  const fields = { orderLogistics: receiver(first), payDeadline: inDays(1) }
  orders.place(first, {
    lines: [{ skuId: '530101' }],
    fields: { ...fields, id: RUNNING_OUT, createTime: inDays(-0.02) },
  })
  orders.place(first, {
    lines: [{ skuId: '530201', quantity: 3 }],
    fields: { ...fields, id: '9302', paymentType: '4', createTime: inDays(-0.1) },
  })
}

type Past = [
  id: string,
  daysAgo: number,
  status: Order['status'],
  lines: (string | PurchaseLine)[],
  fields?: Partial<Order>,
  purchase?: Partial<Purchase>,
]

function pastOrders(): Past[] {
  const { detailInfo, latitude, longitude } = addressAt('青禾百货总店', ' 1F 服务台')
  const counter = {
    telNum: '0571-8888 6666',
    address: detailInfo,
    latitude,
    longitude,
    takeTime: '每天 10:00–21:30',
  }
  const shipsBy = storeTime().add(2, 'day').format('M月D日 18:00')
  const unpaid = { isPay: '0', paymentTime: undefined, paymentType: undefined } as const
  const reduced = {
    skuId: '502901',
    paymentCouponPrice: 30,
    paymentPoints: 500,
    paymentPointsPrice: 5,
    quantity: 2,
  }
  const everyRow = {
    freightPrice: 8,
    additionalFee: 5,
    userMessage: '送人的，请不要放价签。',
    orderInvoice: { id: '9310', status: 1 },
  }

  return [
    ['9303', 0.3, '1', [{ skuId: '500201', estimateExpressTime: shipsBy }]],
    ['9304', 0.5, '1', ['501701'], { paymentType: '2', freightPrice: 8 }],
    ['9305', 0.6, '1', ['500501'], { deliveryWay: '2', orderLogistics: counter }],
    ['9306', 0.7, '1', ['502701'], { deliveryWay: '2', orderLogistics: undefined, oneselfTime: inDays(1) }],
    ['9307', 0.8, '1', ['503401', '503101'], { deliveryWay: '3', freightPrice: 6 }],
    [
      '9308',
      0.9,
      '1',
      [{ skuId: '506201', isDiy: 2 }],
      { deliveryWay: '4', productType: '2', orderLogistics: undefined },
    ],
    ['9310', 1, '2', [reduced, '503201'], everyRow, { paymentPursePrice: 12.5 }],
    [
      '9311',
      2,
      '2',
      ['501001'],
      { freightPrice: 8, guideOrder: true, guidePhone: '139-0013-9001', appType: 'MA' },
    ],
    ['9312', 3, '2', ['502401', '502601', '502801']],
    ['9313', 4, '2', ['503601'], { orderType: '3' }],
    ['9314', 6, '3', ['500101', '500401']],
    ['9315', 8, '3', ['505101'], { orderType: '4' }],
    ['9316', 10, '5', ['501901'], unpaid],
    ['9317', 12, '3', ['503201', '503101'], { orderType: '6' }],
    ['9318', 16, '4', ['500102', '500301']],
    ['9319', 21, '3', ['502001', '502101', '502201'], { orderType: '2' }],
    ['9320', 27, '4', ['500901'], { orderType: '1', bargainId: '1' }],
    ['9321', 38, '4', ['503001'], { orderType: '6', appType: 'H5-WX' }],
    ['9322', 52, '4', ['500601', '500201'], { orderInvoice: { id: '9322', status: 6 } }],
    ['9323', 70, '4', ['505201'], { orderType: '5', deliveryWay: '4', orderLogistics: undefined }],
    ['9324', 85, '5', ['500401'], unpaid],
    ['9325', 110, '4', ['501501', '501601', '501901'], { appType: 'H5' }],
    ['9326', 140, '4', ['500302', '500502']],
    ['9327', 170, '4', ['500801', '501101'], { paymentType: '2' }],
    ['9328', 205, '4', ['503801'], { appType: 'H5-PC' }],
  ]
}

/** Seven months of orders in every state, type and delivery way. */
export function seedOrders(state: State) {
  const { catalogue, content, members, orders } = state
  catalogue.shop('301').wxCustomerUrl ??= 'https://chat.qinghe.example/shops/301'
  content.addAdverts('WK_QRCODE', { imgUrl: '/pictures/orders/member-group.png' })
  seedUnpaid(state)

  function record(member: Member, [id, daysAgo, status, lines, fields, purchase]: Past) {
    orders.record(member, {
      ...purchase,
      lines: lines.map((line) => (typeof line === 'string' ? { skuId: line } : line)),
      fields: {
        id,
        status,
        isPay: '1',
        paymentType: '1',
        createTime: inDays(-daysAgo),
        paymentTime: inDays(0.001 - daysAgo),
        appraisesStatus: status === '4' ? '1' : '0',
        orderLogistics: receiver(member),
        ...fields,
      },
    })
  }
  for (const past of pastOrders()) record(members.first, past)
  // The prices of its items already include the promotion, which only the order's sums mention.
  const order = orders.get(members.first, '9310')
  order.salesPrice += 20
  order.paymentPromotionsPrice = 20
  record(members.second, ['9330', 2, '2', ['502301', '502201']])
}
