import { computed, ref, watch } from 'vue'
import type { GiftCardItem } from '@/api/records/gift-card'
import { onShow } from '@/platform/pages'
import { removeStorage, writeStorage } from '@/platform/storage'

/** The cards to give, in the order of choosing. They are stored for the give page, and forgotten at every show. */
export function useCardChoice(loaded: () => GiftCardItem[]) {
  const chosen = ref<GiftCardItem[]>([])

  const isChosen = (card: GiftCardItem) => chosen.value.some(({ cardNo }) => cardNo === card.cardNo)
  const isAllSelect = computed(() => loaded().length > 0 && loaded().every(isChosen))

  function toggle(card: GiftCardItem) {
    chosen.value = isChosen(card)
      ? chosen.value.filter(({ cardNo }) => cardNo !== card.cardNo)
      : [...chosen.value, card]
  }

  function toggleAll() {
    chosen.value = isAllSelect.value ? [] : [...loaded()]
  }

  watch(
    chosen,
    (cards) =>
      writeStorage('giveList', cards.length ? cards.map((card) => ({ ...card, checked: true })) : undefined),
    { flush: 'sync' },
  )
  onShow(() => {
    chosen.value = []
    removeStorage('givenCards')
  })

  return { chosen, isChosen, isAllSelect, toggle, toggleAll }
}
