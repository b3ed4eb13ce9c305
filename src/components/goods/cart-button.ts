import type { TemplateRef } from 'vue'
import { defaultAdd } from '@/api/cart'
import type { GoodsSpu } from '@/api/records/goods'
import { unwrap } from '@/api/request'
import { formatImg360 } from '@/utils/filters'
import type ShopCarAnimation from './ShopCarAnimation.vue'

interface Cart {
  /** Flies the picture. */
  flight: TemplateRef<InstanceType<typeof ShopCarAnimation>>
  /** How far left of the tap the picture starts, in px. */
  offset: number
  /** The kind of cart; without one the shop's own. */
  type?: () => number | string | undefined
  /** The goods are in the cart, which now holds so many. */
  added: (count: number) => void
}

/** The button of a goods card: puts the goods into the cart, and shows them on their way there. */
export function useCartButton({ flight, offset, type = () => undefined, added }: Cart) {
  return async function addToCart(event: Event, goods: GoodsSpu) {
    const kind = type()
    const adding = defaultAdd({ spuId: goods.id, ...(kind && { type: kind }) })
    flight.value?.touchOnGoods(event, formatImg360(goods.picUrls), offset)
    added((await unwrap(adding)).count)
  }
}
