import type { TemplateRef } from 'vue'
import { defaultAdd } from '@/api/cart'
import { shoppingCartCount } from '@/api/cart-count'
import { attempt, isRefusal } from '@/api/errors'
import type { GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { formatImg360 } from '@/utils/filters'
import type ShopCarAnimation from './ShopCarAnimation.vue'

interface Cart {
  /** The component that animates the picture. */
  flight: TemplateRef<InstanceType<typeof ShopCarAnimation>>
  /** How far left of the tap the picture starts, in px. */
  offset: number
  /** The kind of cart; without one the shop's own. */
  type?: () => number | string | undefined
  /** Called with the number of goods in the cart. */
  counted: (count: number) => void
}

/** The cart button of a goods card: adds the goods to the cart, and lets their picture fly there. */
export function useCartButton({ flight, offset, type: typeOf = () => undefined, counted }: Cart) {
  /** The goods whose requests are running. A second tap on one of them adds nothing. */
  const running = new Set<Id>()

  return async function addToCart(event: Event, goods: GoodsSpu) {
    if (running.has(goods.id)) return
    running.add(goods.id)
    const type = typeOf()
    const cart = type ? { type } : {}
    const adding = unwrap(defaultAdd({ spuId: goods.id, ...cart }))
    flight.value?.touchOnGoods(event, formatImg360(goods.picUrls), offset)
    try {
      const isRefused = adding.then(() => false, isRefusal)
      let count = (await attempt(adding))?.count
      // Without a response the goods may be in the cart all the same.
      if (count === undefined && !(await isRefused)) count = await attempt(unwrap(shoppingCartCount(cart)))
      if (count !== undefined) counted(count)
    } finally {
      running.delete(goods.id)
    }
  }
}
