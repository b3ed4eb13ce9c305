import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Endpoints } from '../../routes'
import type { State } from '../../state'
import { idsAfter, inDays, perMember, removeFrom, sum, timeText, yuan } from '../../state/basics'
import type { Member } from '../../state/members'
import type { OrderItem } from '../../state/order-records'
import { awaitsPickUp, logisticsOf } from './views'

/** Each stage of a refund: its own code and text, and the state that it puts its item in. */
const STAGES = {
  applied: { status: '1', statusDesc: '退款申请中', itemStatus: '1' },
  returning: { status: '21', statusDesc: '同意退货，等待寄回', itemStatus: '2' },
  refunded: { status: '11', statusDesc: '退款成功', itemStatus: '3' },
  returned: { status: '211', statusDesc: '收到退货同意退款', itemStatus: '3' },
  refused: { status: '12', statusDesc: '商家已拒绝', itemStatus: '0' },
  withdrawn: { status: '0', statusDesc: '已撤销', itemStatus: '0' },
}
type Stage = keyof typeof STAGES

const RETURN_ADDRESS = '杭州市青禾路 268 号 青禾百货总店 B2 售后仓（0571-88001000）'
const RETURN = '2'
const FREIGHT = '4'

interface Refund {
  id: string
  orderId: string
  orderItemId: string
  stage: Stage
  createTime: string
  refundAmount: number
  refundReson: string | null
  /** The money is the order's freight, so the goods can still be refunded. */
  isFreight?: boolean
  refuseRefundReson?: string
  orderLogistics?: { id: string; address: string; logisticsNo?: string }
  isDeleted?: boolean
}

const isOpen = ({ stage }: Refund) => stage === 'applied' || stage === 'returning'
const isPaidBack = ({ stage }: Refund) => stage === 'refunded' || stage === 'returned'

const SEEDS: [itemId: string, daysAgo: number, stage: Stage, refundReson: string, more?: Partial<Refund>][] =
  [
    ['932701', 165, 'returned', '颜色，款式，图案与描述不符'],
    ['932601', 138, 'refunded', '多拍，错拍，不想要'],
    ['932503', 106, 'returned', '大小尺寸与商品描述不符'],
    ['932502', 105, 'refused', '不喜欢，效果不好', { refuseRefundReson: '商品已使用，影响二次销售' }],
    ['932202', 50, 'refunded', '商品破损或污渍', { refundAmount: 39 }],
    ['931903', 18, 'refunded', '收到商品少件（含少配件）'],
    ['931902', 17, 'refused', '质量问题', { refuseRefundReson: '请补充能看清问题的照片' }],
    ['931902', 15, 'returning', '瓶口有裂纹，照片已发给客服'],
    ['931702', 9, 'withdrawn', '多拍，错拍，不想要'],
    ['931201', 1, 'applied', '商家发错货'],
    ['930401', 0.3, 'refunded', '包邮商品多收了运费', { isFreight: true }],
    ['930501', 0.2, 'applied', '多拍，错拍，不想要'],
  ]

/** Refund applications. The store agrees to a return at once; a refund of money waits for the seller. */
export function createRefunds({ catalogue, members, orders }: State) {
  const of = perMember<Refund[]>(() => [])
  const nextId = idsAfter(930000)

  function findItem(member: Member, id: unknown) {
    for (const order of orders.of(member)) {
      const item = order.listOrderItem.find((each) => each.id === String(id))
      if (item) return { order, item }
    }
    return undefined
  }
  const getItem = (member: Member, id: unknown) => findItem(member, id) ?? refuse('订单商品不存在')
  const listed = (member: Member) => of(member).filter((refund) => !refund.isDeleted)
  const get = (member: Member, id: unknown) =>
    listed(member).find((refund) => refund.id === String(id)) ?? refuse('退款记录不存在')

  const refundsOf = (member: Member, itemId: string) =>
    of(member).filter((refund) => refund.orderItemId === itemId)

  const paidBackFor = (member: Member, { id }: OrderItem) =>
    refundsOf(member, id).filter((refund) => isPaidBack(refund) && !refund.isFreight)
  /** The seller may have given back only a part of the price, for all pieces. */
  const priceLeft = (member: Member, item: OrderItem) =>
    yuan(item.paymentPrice - sum(paidBackFor(member, item), (refund) => refund.refundAmount))

  function moveTo(member: Member, refund: Refund, stage: Stage) {
    refund.stage = stage
    Object.assign(getItem(member, refund.orderItemId).item, {
      status: STAGES[stage].itemStatus,
      statusDesc: STAGES[stage].statusDesc,
      refundAmount: sum(
        refundsOf(member, refund.orderItemId).filter(isPaidBack),
        (each) => each.refundAmount,
      ),
    })
  }

  function add(member: Member, orderItemId: string, stage: Stage, fields: Partial<Refund>) {
    const { order, item } = getItem(member, orderItemId)
    const id = nextId()
    const parcel = {
      id: `8${id}`,
      address: RETURN_ADDRESS,
      logisticsNo: stage === 'returned' ? `QH${id}` : undefined,
    }
    const refund: Refund = {
      id,
      orderId: item.orderId,
      orderItemId,
      stage,
      createTime: timeText(),
      refundAmount: fields.isFreight ? order.freightPrice : priceLeft(member, item),
      refundReson: null,
      orderLogistics: stage === 'returning' || stage === 'returned' ? parcel : undefined,
      ...fields,
    }
    of(member).unshift(refund)
    moveTo(member, refund, stage)
  }

  function itemView(member: Member, id: unknown) {
    const found = findItem(member, id)
    if (!found) return null
    const { order, item } = found
    const refunds = refundsOf(member, item.id)
    const current = refunds.at(0)
    const refundQuantity = paidBackFor(member, item).length ? item.quantity : 0
    return {
      ...item,
      estimateExpressTime: undefined,
      orderNo: order.orderNo,
      createTime: current?.createTime ?? order.createTime,
      freightPrice: order.freightPrice,
      marginPrice: priceLeft(member, item),
      marginQuantity: item.quantity - refundQuantity,
      refundPrice: item.refundAmount ?? 0,
      refundQuantity,
      isRefund: current && isPaidBack(current) ? '1' : '0',
      refundReson: current?.refundReson,
      refuseRefundReson: current?.refuseRefundReson,
      orderLogistics: logisticsOf(order),
      listOrderRefunds: refunds.map((refund) => ({
        ...refund,
        ...STAGES[refund.stage],
        orderInfo: { deliveryWay: order.deliveryWay },
      })),
    }
  }

  function rowView(member: Member, refund: Refund) {
    const { order } = getItem(member, refund.orderItemId)
    const shopInfo = catalogue.shop(order.shopId)
    return {
      ...refund,
      status: STAGES[refund.stage].status,
      refundStatusDesc: STAGES[refund.stage].statusDesc,
      refundDesc: refund.refuseRefundReson ?? (isPaidBack(refund) ? '退款已原路退回' : undefined),
      actionButtonList: [
        ...(awaitsPickUp(order) ? ['takeQrCode'] : []),
        isOpen(refund) ? 'cancelRefund' : 'deleteRefund',
        'viewRefund',
      ],
      deliveryWay: order.deliveryWay,
      orderItem: itemView(member, refund.orderItemId),
      orderInfo: { orderNo: order.orderNo, orderType: order.orderType, shopInfo },
      orderLogistics: logisticsOf(order),
      oneselfTime: order.oneselfTime,
      shopInfo,
    }
  }

  for (const [itemId, daysAgo, stage, refundReson, more] of SEEDS) {
    add(members.first, itemId, stage, { createTime: inDays(-daysAgo), refundReson, ...more })
  }

  const endpoints: Endpoints = {
    'GET /mallapi/orderitem/:id': ({ member, params }) => itemView(member(), params.id),
    'GET /mallapi/orderitem/listByIds': ({ member, query }) =>
      query.ids.split(',').flatMap((id) => itemView(member(), id) ?? []),

    'POST /mallapi/orderrefunds': ({ member, body }) => {
      const cases = String(body.orderItemId)
        .split(',')
        .map((id) => getItem(member(), id))
      for (const { order, item } of cases) {
        if (order.isPay !== '1') refuse('订单未支付')
        const isFreight = body.status === FREIGHT
        const earlier = refundsOf(member(), item.id)
        if (earlier.some(isOpen)) refuse('该商品已在售后中')
        const isDone = isFreight
          ? earlier.some((refund) => isPaidBack(refund) && refund.isFreight)
          : paidBackFor(member(), item).length && !priceLeft(member(), item)
        if (isDone) refuse('该商品已退款')
        if (isFreight && !order.freightPrice) refuse('该订单没有运费')
      }
      for (const { item } of cases) {
        add(member(), item.id, body.status === RETURN ? 'returning' : 'applied', {
          refundReson: (body.refundReson as string) || null,
          isFreight: body.status === FREIGHT,
        })
      }
      return true
    },

    'GET /mallapi/orderrefunds/page': ({ member, query }) =>
      pageOf(
        listed(member()).map((refund) => rowView(member(), refund)),
        query,
      ),
    'GET /mallapi/orderrefunds/:id': ({ member, params }) => rowView(member(), get(member(), params.id)),

    'DELETE /mallapi/orderrefunds/:id': ({ member, params }) => {
      const refund = get(member(), params.id)
      if (isOpen(refund)) refuse('售后处理中，不能删除')
      refund.isDeleted = true
      return true
    },

    'POST /mallapi/orderrefunds/cancelrefund': ({ member, body }) => {
      const refund = get(member(), body.id)
      if (!isOpen(refund)) refuse('当前状态不能撤销')
      moveTo(member(), refund, 'withdrawn')
      return true
    },

    'PUT /mallapi/orderlogistics': ({ member, body }) => {
      const refund = of(member()).find(({ orderLogistics }) => orderLogistics?.id === body.id)
      if (refund?.stage !== 'returning') return refuse('当前状态不能填写物流单号')
      refund.orderLogistics!.logisticsNo = String(body.logisticsNo)
      return true
    },
  }

  return {
    endpoints,
    countOpen: (member: Member) => of(member).filter(isOpen).length,

    /** An order takes its finished refunds with it when it is deleted. */
    dropOrder(member: Member, orderId: string) {
      if (of(member).some((refund) => refund.orderId === orderId && isOpen(refund)))
        refuse('售后处理中，不能删除')
      removeFrom(of(member), (refund) => refund.orderId === orderId)
    },
  }
}
