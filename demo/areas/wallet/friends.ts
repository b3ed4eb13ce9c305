import type { Area } from '../../routes'
import type { Bill } from '../../state/cashier'

/** A coupon order in the form of the mall's orders. */
const couponOrder = (id: string, { subject, amount, isDue, isClosed }: Bill) => ({
  id,
  status: isDue() ? '0' : isClosed?.() ? '5' : '1',
  listOrderItem: [{ id, orderMainId: id, spuName: subject, quantity: 1, paymentPrice: amount }],
})

/** Orders that a friend pays. */
const area: Area = ({ cashier, members, orders }) => ({
  'GET /mallapi/orderinfo/getByOrderMainId/:id': ({ member, params: { id } }) => {
    const coupons = member() && cashier.byCode.get(id)
    return coupons ? [couponOrder(id, coupons)] : orders.together(members.all, id).map(({ order }) => order)
  },

  'GET /mallapi/orderinfo/getHelpPayUserList': ({ member }) => member() && [],
})

export default area
