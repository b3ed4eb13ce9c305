import { reactive } from 'vue'
import { getCurrentTitle } from '@/analytics/titles'
import type { GoodsSku } from '@/api/records/goods'
import { isLogin } from '@/app/session'
import { SkuMode } from '@/components/goods-sku/actions'
import { useCartLine } from '@/components/goods-sku/cart-line'
import { isAvailable, minBuyNumOf } from '@/components/goods/sale'
import { keepDraft } from '@/composables/drafts'
import { useSubmit } from '@/composables/submit'
import { staysBelow } from '@/platform/pages'
import { isOn } from '@/utils/values'
import type { GoodsAnalytics } from './analytics'
import type { GoodsView } from './goods-view'

interface Host {
  view: () => GoodsView | undefined
  sku: () => GoodsSku | undefined
  analytics: GoodsAnalytics
  onAdded: () => unknown
  /** The goods may be sold out by now. */
  onRefused: () => unknown
  /** The page is open again after a reload or a sign-in: `before` has the buyer's choice. */
  onReopened: (before: GoodsView) => void
}

/** The state of the SKU selector, and the two ways into a purchase: through the selector, or straight into the cart. */
export function usePurchase({ view, sku, analytics, onAdded, onRefused, onReopened }: Host) {
  const selector = reactive({ show: false, mode: SkuMode.Choose as SkuMode, quantity: 1 })
  const { addLine } = useCartLine()

  /** The goods whose choices the buyer has looked at. Until then there is nothing to keep. */
  let chosenIn: GoodsView | undefined
  keepDraft(
    'choice',
    // After a reload, the app may be reloaded again or ask for a sign-in before the goods are back.
    () => chosenIn && { view: view() ?? chosenIn, quantity: selector.quantity },
    (choice) => {
      chosenIn = choice.view
      onReopened(choice.view)
      selector.quantity = choice.quantity
    },
    { isLight: true },
  )
  staysBelow(() => selector.show)

  function openSelector(mode: SkuMode) {
    if (!isLogin()) return
    chosenIn ??= view()
    Object.assign(selector, { show: true, mode })
    if (mode === SkuMode.Buy || mode === SkuMode.Exchange) {
      analytics.report('GoodsBuySoon', { page_name: getCurrentTitle() })
    }
  }

  const { busy: adding, submit: addToCart } = useSubmit(
    async () => {
      const { goods, tree } = view()!
      const only = isOn(goods.specType) || tree.length ? undefined : sku()
      if (!only || !isAvailable(only)) return openSelector(SkuMode.Cart)
      const choice = { goods, sku: only, quantity: minBuyNumOf(only), specInfo: '' }
      // Without a response the cart may have changed all the same.
      await addLine(choice, { ...analytics.common(), sku_name: `${goods.name}-单规格` }).finally(
        () => void onAdded(),
      )
    },
    { onFailed: onRefused },
  )

  return { selector, openSelector, adding, addToCart }
}
