import { computed, reactive, ref, shallowRef } from 'vue'
import {
  CARD_LIST,
  RELAY_CART,
  shoppingCartDel,
  shoppingCartPage,
  shoppingCartUpdate,
  type CartKind,
} from '@/api/cart'
import { attempt } from '@/api/errors'
import type { Cart, CartEstimate, CartLine } from '@/api/records/cart'
import { unwrap, type RequestOptions } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { appEvents } from '@/platform/hub'
import { globalData } from '@/store/global-data'
import { listOf, numberOf } from '@/utils/values'
import { ALL_LINES, cardGroupsOf, linesOf, tabsOf, type CartTab } from './lines'

const PAGE = { current: 1, size: 50, ascs: '', descs: 'create_time' }

interface CartListOptions {
  isCardList?: boolean
  /** Request fields that name another cart than the ordinary one. */
  kind?: () => CartKind
}

/** The cart as the server has it, but with the quantities that the user has just set. */
export function useCartList({
  isCardList = false,
  kind = () => (isCardList ? { type: CARD_LIST } : {}),
}: CartListOptions) {
  const cart = ref<Cart>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** The tab of the list on screen. It changes with the response, not with the tap. */
  const tab = shallowRef(ALL_LINES)
  const wanted = reactive(new Map<string, number>())

  const withQuantity = (line: CartLine) => ({
    ...line,
    // Only the relay has a stock of its own.
    surplusNum: kind().type === RELAY_CART ? line.surplusNum : undefined,
    quantity: wanted.get(String(line.id)) ?? line.quantity,
  })
  const shops = computed(() =>
    listOf(cart.value?.effectiveData).map((shop) => ({ ...shop, lines: linesOf([shop]).map(withQuantity) })),
  )
  const lines = computed(() => {
    const all = shops.value.flatMap((shop) => shop.lines)
    return isCardList ? cardGroupsOf(all).flatMap((group) => group.lines) : all
  })

  // Loads and changes run one after another, so that no response contains an outdated quantity.
  let queue: Promise<unknown> = Promise.resolve()
  function enqueue<Result>(task: () => Promise<Result>) {
    const done = queue.then(() => attempt(task()))
    queue = Promise.allSettled([done])
    return done
  }

  async function idle() {
    for (let awaited; awaited !== queue;) await (awaited = queue)
  }

  const begin = useLatest()

  async function read(asked: CartTab, isLatest = () => true, options?: RequestOptions) {
    const query = { ...PAGE, ...kind(), ...asked.filter }
    const page = await attempt(unwrap(shoppingCartPage(query, options)).then((data) => data ?? {}))
    if (!isLatest()) return
    state.value = page ? 'ready' : 'failed'
    if (!page) return
    cart.value = page
    tab.value = asked
    // The count on the tab bar is the ordinary cart's.
    if (kind().type || asked.value !== ALL_LINES.value) return
    globalData.shoppingCartCount = String(linesOf(page.effectiveData).length)
    appEvents.emit('updateCart')
  }

  /** The tab that was asked for last. A reload that comes before its response must not cut it off. */
  let awaited = ALL_LINES
  function load(asked = state.value === 'loading' ? awaited : tab.value, options?: RequestOptions) {
    const isLatest = begin()
    awaited = asked
    state.value = 'loading'
    return enqueue(async () => isLatest() && read(asked, isLatest, options))
  }

  /** Whether this tab will show with the next response. To load it again would begin the wait anew. */
  const isComing = ({ value }: CartTab) =>
    state.value === 'loading' && value === awaited.value && value !== tab.value.value

  /** After a failure the cart is loaded again, because the server may have made the change all the same. */
  const change = (task: () => Promise<unknown>, settle: () => void) =>
    enqueue(async () => {
      try {
        await task()
        return true
      } catch (error) {
        await read(tab.value)
        throw error
      } finally {
        settle()
      }
    })

  /**
   * Shows the new quantity at once. Of several changes in a row only the last is sent. After a failure the server's
   * quantity shows again, and the result is not `true`.
   */
  function setQuantity({ id }: CartLine, quantity: number) {
    const key = String(id)
    const isWanted = () => wanted.get(key) === quantity
    wanted.set(key, quantity)
    return change(
      async () => {
        const held = linesOf(cart.value?.effectiveData).find((line) => line.id === id)
        if (!isWanted() || !held || numberOf(held.quantity) === quantity) return
        await unwrap(shoppingCartUpdate({ id, quantity }))
        held.quantity = quantity
      },
      () => isWanted() && wanted.delete(key),
    )
  }

  /** Shows quantities that another phone has set, as the server's estimate counts them. */
  function takeQuantities(estimated: CartEstimate['cartList']) {
    for (const { id, goodsSku } of listOf(estimated)) {
      const held = linesOf(cart.value?.effectiveData).find((line) => String(line.id) === String(id))
      const quantity = numberOf(goodsSku?.estimatedPriceVo?.quantity)
      if (held && quantity > 0) held.quantity = quantity
    }
  }

  /** Lines that are being removed are hidden at once. After a failure, those that the server still has show again. */
  function remove(leaving: CartLine[]) {
    const ids = leaving.map(({ id }) => id)
    for (const id of ids) wanted.set(String(id), 0)
    return change(
      async () => {
        await unwrap(shoppingCartDel({ ids }))
        for (const shop of listOf(cart.value?.effectiveData)) {
          shop.shoppingCartData = linesOf([shop]).filter(({ id }) => !ids.includes(id))
        }
      },
      () => ids.forEach((id) => wanted.get(String(id)) === 0 && wanted.delete(String(id))),
    )
  }

  const tabs = computed(() => tabsOf(cart.value?.shoppingCartSelectVO, tab.value))

  return reactive({
    isCardList,
    kind,
    cart,
    state,
    tab,
    tabs,
    shops,
    lines,
    load,
    isComing,
    setQuantity,
    takeQuantities,
    remove,
    idle,
  })
}

export type CartList = ReturnType<typeof useCartList>
