import type { Area } from '../store'

/** How many lines each member's cart holds; the ready member left three in his. */
export const cart: Area = ({ members }) => {
  const lines = new Map([[members.all[0].id, 3]])

  return {
    'GET /mallapi/shoppingcart/count': ({ member }) => lines.get(member().id) ?? 0,
  }
}
