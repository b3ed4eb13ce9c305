import { computed, reactive, ref } from 'vue'
import type { GroupPurchaseInfo } from '@/api/campaigns'
import { RELAY_CART, shoppingCartAdd } from '@/api/cart'
import { shoppingCartCount } from '@/api/cart-count'
import { attempt, isRefusal, isReported } from '@/api/errors'
import type { CartLine } from '@/api/records/cart'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useCartList } from '@/components/cart/list'
import { useSelection } from '@/components/cart/selection'
import { openCheckout, Source, writeHandOver } from '@/components/checkout/hand-over'
import { keepDraft } from '@/composables/drafts'
import { useLatest } from '@/composables/latest'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { holdLoading, showToast } from '@/platform/dialogs'
import { appEvents } from '@/platform/hub'
import { useEvent } from '@/store/event-bus'
import { isUserLogin } from '@/utils/login'
import { hasAmount } from '@/utils/money'
import { numberOf } from '@/utils/values'

/** The cart of a relay hall, which is separate from the ordinary one. */
export function useRelayCart(hallId: () => Id | undefined) {
  const kind = () => ({ type: RELAY_CART, marketHallId: hallId() })
  const list = useCartList({ kind })
  const selection = useSelection(list, { staysWhenEmpty: true })
  const { isOnTop } = useNavigation()

  const count = ref(0)
  const beginCount = useLatest()

  async function refreshCount() {
    const isLatest = beginCount()
    const counted = await attempt(unwrap(shoppingCartCount(kind())))
    if (isLatest()) count.value = counted ?? count.value
  }

  /** The first lines that arrive are all ticked. */
  let isFirst = true
  keepDraft(
    'ticked lines',
    () => (list.lines.length && !selection.isAll ? selection.lines.map(({ id }) => id) : undefined),
    (ids) => {
      isFirst = false
      ids.forEach(selection.tick)
    },
  )

  async function load() {
    await list.load()
    if (list.state !== 'ready' || !isFirst) return
    isFirst = false
    selection.tickAll()
  }

  /** Loads the cart. For a guest nothing is requested, as the response would ask for a sign-in. */
  async function refresh() {
    if (!isUserLogin() || !hallId()) return
    void refreshCount()
    await load()
  }

  /** For a tap that comes before the cart: the request that is on its way counts. */
  async function awaitCart() {
    await list.idle()
    if (!list.cart) await refresh()
  }

  /** The cart line of an item; undefined if it isn't in the cart, or the cart has not loaded. */
  const lineOf = ({ skuId }: GroupPurchaseInfo) =>
    list.lines.find((line) => String(line.skuId) === String(skuId) && numberOf(line.quantity) > 0)

  /** Whether adding has succeeded. After a lost response, the line's quantity tells, if the earlier one is known. */
  async function hasCounted(adding: Promise<unknown>, item: GroupPurchaseInfo, earlier?: number) {
    try {
      await adding
      return true
    } catch (error) {
      if (!isReported(error)) throw error
      await refresh()
      return !isRefusal(error) && earlier !== undefined && numberOf(lineOf(item)?.quantity) > earlier
    }
  }

  const { submit: add } = useSubmit(
    async (item: GroupPurchaseInfo, quantity: number) => {
      if (!list.cart) await awaitCart().finally(holdLoading())
      const earlier = list.cart && numberOf(lineOf(item)?.quantity)
      const adding = shoppingCartAdd({
        ...kind(),
        addPrice: item.groupPrice,
        picUrl: item.picUrl,
        quantity,
        shopId: item.shopId,
        skuId: item.skuId,
        specInfo: item.goodsSku?.specInfo,
        spuId: item.spuId,
        spuName: item.goodsSpu?.name,
      })
      if (!(await hasCounted(unwrap(adding), item, earlier))) return
      void showToast('已加入购物车')
      await refresh()
      // If the cart's panel was opened meanwhile, it is loading the new line.
      await list.idle()
      const line = lineOf(item)
      if (line) selection.tick(line.id)
    },
    { inTurn: true },
  )

  /**
   * Shows the new quantity at once, and the server's again if the change fails. It is limited to what is left; 0
   * removes the line.
   */
  async function setQuantity(line: CartLine, wanted: number) {
    const quantity = hasAmount(line.surplusNum) ? Math.min(wanted, Number(line.surplusNum)) : wanted
    const isSaved = await (quantity > 0 ? list.setQuantity(line, quantity) : list.remove([line]))
    // Without a response, the server may have changed it all the same.
    if (!isSaved) await refresh()
    else if (!(quantity > 0)) void refreshCount()
  }

  const { submit: removeTicked } = useSubmit(async () => {
    if (!selection.lines.length) return void showToast('请选择商品')
    await list.remove(selection.lines)
    await refresh()
  })

  const { busy: isSettling, submit: settle } = useSubmit(async () => {
    const tapped = selection.signature
    // While waiting, a quantity may have been refused, or the user may have ticked another line or left.
    const isAsTapped = () => selection.signature === tapped && isOnTop()
    await selection.whenCurrent(isAsTapped)
    if (!isAsTapped()) return
    const lines = selection.buyable
    if (!lines.length) return void showToast('请选择商品')
    const ids = lines.map(({ id }) => id)
    writeHandOver({
      source: Source.Relay,
      type: 2,
      shoppingCarItemIds: ids,
      groupPurchaseIds: ids,
      goodsIds: lines.map(({ spuId }) => spuId),
      groupPurchaseHallId: hallId()!,
    })
    openCheckout()
  })

  useEvent(appEvents, 'creatJielongOrder', () => selection.clear())

  return reactive({
    list,
    selection,
    count: computed(() => count.value),
    load,
    refresh,
    add,
    setQuantity,
    removeTicked,
    isSettling,
    settle,

    withCount(item: GroupPurchaseInfo): GroupPurchaseInfo {
      if (!list.cart) return item
      const line = lineOf(item)
      return { ...item, shoppingCartQuantity: line?.quantity ?? 0, shoppingCartId: line?.id }
    },

    async changeItem(item: GroupPurchaseInfo, quantity: number) {
      if (!list.cart) await awaitCart().finally(holdLoading())
      const line = lineOf(item)
      if (line) await setQuantity(line, quantity)
    },
  })
}

export type RelayCart = ReturnType<typeof useRelayCart>
