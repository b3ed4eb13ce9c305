import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { cartEstimatePrice } from '@/api/cart'
import { asksForLogin, isRefusal, isReported } from '@/api/errors'
import type { CartEstimate, CartLine } from '@/api/records/cart'
import type { Id } from '@/api/records/result'
import { unwrap, type RequestOptions } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { afterNextFrame } from '@/platform/sight'
import { sumOf } from '@/utils/money'
import { listOf } from '@/utils/values'
import { isBuyable, settlePriceOf, type CartTab } from './lines'
import type { CartList } from './list'

/** How many ms after the tap on "结算" a failed estimate is still asked for once more. */
const PATIENCE = 10_000

/**
 * The ticked lines of a cart, and the server's estimate of exactly those. When the last tick is removed, the cart is
 * loaded again, unless it `staysWhenEmpty`.
 */
export function useSelection(list: CartList, { staysWhenEmpty = false } = {}) {
  /** In the order in which they were ticked. */
  const ids = ref<Id[]>([])
  const isManaging = ref(false)

  const canTick = (line: CartLine) => isManaging.value || isBuyable(line)
  const tickable = computed(() => list.lines.filter(canTick))
  const lines = computed(() => ids.value.flatMap((id) => tickable.value.find((line) => line.id === id) ?? []))
  const buyable = computed(() => lines.value.filter(isBuyable))
  const tickedIds = computed(() => new Set(lines.value.map(({ id }) => id)))
  const has = ({ id }: CartLine) => tickedIds.value.has(id)
  const isAll = computed(() => lines.value.length > 0 && lines.value.length === tickable.value.length)

  /** Loads the cart again, with no line ticked. */
  function repage(tab?: CartTab) {
    ids.value = []
    return list.load(tab)
  }

  function select(ticked: CartLine[]) {
    if (ticked.length || staysWhenEmpty) ids.value = ticked.map(({ id }) => id)
    else if (lines.value.length) void repage()
  }

  function toggle(line: CartLine) {
    if (has(line)) select(lines.value.filter(({ id }) => id !== line.id))
    else if (canTick(line)) select([...lines.value, line])
  }

  watch(isManaging, () => (ids.value = lines.value.map(({ id }) => id)))

  /* The estimate */

  /** The last one. After a tick or a new quantity the lines show it until the next has come, so that nothing moves. */
  const estimate = shallowRef<CartEstimate>()
  /** Whether it is that of the lines as they are ticked now. No total is taken from another one. */
  const isCurrent = ref(false)
  const begin = useLatest()
  let estimating: Promise<void> | undefined
  let hasFailed = false

  async function getDiscountsDetails(isLatest: () => boolean, options?: RequestOptions) {
    // The tick is painted before the request is signed and sent.
    await new Promise<void>(afterNextFrame)
    // The server estimates the quantities that it holds.
    await list.idle()
    if (!isLatest() || !buyable.value.length) return
    const { type } = list.kind()
    const query = { ...(type && { type }), ids: buyable.value.map(({ id }) => id).join(',') }
    try {
      const result = await unwrap(cartEstimatePrice(query, options))
      if (!isLatest()) return
      estimate.value = result ?? undefined
      isCurrent.value = true
      // A quantity that differs is estimated again: the line may have too many now to be bought.
      list.takeQuantities(result?.cartList)
    } catch (error) {
      if (isLatest()) {
        hasFailed = true
        // As long as the lines are the same, their last estimate still tells most about them.
        if (!isCurrent.value) estimate.value = undefined
      }
      if (!isReported(error)) throw error
      // A line may have gone on another phone. The others are estimated anew without it.
      if (isRefusal(error) && !asksForLogin(error) && isLatest()) await list.load(undefined, options)
    }
  }

  const signature = computed(() => buyable.value.map(({ id, quantity }) => `${id}×${quantity}`).join())
  watch(
    [signature, () => buyable.value.length],
    ([, count], [, before]) => {
      isCurrent.value = false
      if (count < before) estimate.value = undefined
      estimateAgain()
    },
    { flush: 'sync' },
  )

  /** Prices and coupons may have changed since, even if the ticked lines have not. */
  function estimateAgain(options?: RequestOptions) {
    hasFailed = false
    if (!list.isCardList) estimating = getDiscountsDetails(begin(), options)
  }

  const total = computed(() => (isCurrent.value && estimate.value?.totalEstimatedPriceVo) || undefined)
  const estimateOf = ({ id }: CartLine) =>
    listOf(estimate.value?.cartList).find((entry) => String(entry.id) === String(id))?.goodsSku
      ?.estimatedPriceVo ?? undefined

  return reactive({
    isManaging,
    lines,
    buyable,
    inListOrder: computed(() => list.lines.filter(has)),
    isAll,
    has,
    canTick,
    toggle,
    /** Ticks a line by its id, even if the cart doesn't contain it yet. */
    tick: (id: Id) => void (ids.value = [...ids.value.filter((other) => other !== id), id]),
    tickAll: () => select(tickable.value),
    clear: () => void (ids.value = []),
    toggleAll: () => select(isAll.value ? [] : tickable.value),
    repage,
    estimateAgain,
    signature,
    total,
    settlePrice: computed(() => settlePriceOf(buyable.value)),
    totalSale: computed(() => sumOf(total.value?.promotionsDiscountPrice, total.value?.coupon)),
    estimateOf,
    priceOf: (line: CartLine) => estimateOf(line) ?? line.goodsSku?.estimatedPriceVo,
    /**
     * Resolves once the quantities are saved and the newest estimate has come or failed. One that has failed is asked for
     * once more: without it nobody knows which coupon the lines are bought with. It ends early when `isWanted` turns false.
     */
    async whenCurrent(isWanted: () => boolean = () => true) {
      const start = Date.now()
      async function wait() {
        await list.idle()
        // A newer one may have taken the place of the awaited one.
        for (let awaited; awaited !== estimating && isWanted();) await (awaited = estimating)
      }
      if (!hasFailed) await wait()
      // A server that has been silent for long is not waited for a second time.
      if (!hasFailed || !isWanted() || Date.now() - start > PATIENCE) return
      estimateAgain()
      await wait()
    },
  })
}

export type Selection = ReturnType<typeof useSelection>
