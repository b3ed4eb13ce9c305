import type { Area } from '../../routes'

/** Orders that a friend pays. */
const area: Area = ({ members, orders }) => ({
  'GET /mallapi/orderinfo/getByOrderMainId/:id': ({ member, params }) =>
    member() && orders.together(members.all, params.id).map(({ order }) => order),

  'GET /mallapi/orderinfo/getHelpPayUserList': ({ member }) => member() && [],
})

export default area
