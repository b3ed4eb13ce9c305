import { onScopeDispose } from 'vue'
import { getCurrentTitle } from '@/analytics/titles'
import { senGoods, type Properties } from '@/analytics/track'
import { CARD_LIST, shoppingCartAdd, shoppingCartUpdate } from '@/api/cart'
import { isGiftCard, type GoodsSku, type GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { saleProperties } from '@/components/goods/sale'
import { showToast } from '@/platform/dialogs'

export interface Choice {
  goods: GoodsSpu
  sku: GoodsSku
  quantity: number
  specInfo: string
}

/** The toast waits until the selector has closed. */
const TOAST_DELAY = 500

const lineOf = ({ goods, sku, quantity, specInfo }: Choice) => ({
  spuId: goods.id,
  skuId: sku.id,
  quantity,
  addPrice: sku.salesPrice,
  spuName: goods.name,
  specInfo,
  picUrl: sku.picUrl || goods.picUrls?.[0],
  ...(isGiftCard(goods) && { type: CARD_LIST }),
})

/** Adds a line to the cart or changes one. Both reject when the server refuses. */
export function useCartLine() {
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  /** `properties` go into the analytics event. */
  async function addLine(choice: Choice, properties: Properties) {
    const { goods, sku } = choice
    const event = { ...saleProperties(goods), page_name: getCurrentTitle(), sku_id: sku.id, ...properties }
    await unwrap(shoppingCartAdd({ ...lineOf(choice), shopId: goods.shopId }))
    timer = setTimeout(() => showToast('加购成功'), TOAST_DELAY)
    senGoods('GoodsAddToCart', event, goods)
  }

  async function changeLine(id: Id, choice: Choice) {
    await unwrap(shoppingCartUpdate({ id, ...lineOf(choice) }))
    void showToast('修改成功', { icon: 'success', duration: 5000 })
  }

  return { addLine, changeLine }
}
