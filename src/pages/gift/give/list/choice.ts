import { computed, ref } from 'vue'
import type { GiftCardItem } from '@/api/records/gift-card'
import { navigateTo, onShow, pageUrl } from '@/platform/pages'
import { handOverCards } from '../launch'

/** The cards to give, in the order of choosing. The choice begins anew whenever the page shows. */
export function useCardChoice(loaded: () => GiftCardItem[]) {
  const taken = ref<GiftCardItem[]>([])
  /** Without those that have left the list since, because they were given away or spent on another phone. */
  const chosen = computed(() =>
    taken.value.flatMap((card) => loaded().find(({ cardNo }) => cardNo === card.cardNo) ?? []),
  )

  const isChosen = (card: GiftCardItem) => chosen.value.some(({ cardNo }) => cardNo === card.cardNo)
  const isAllSelect = computed(() => loaded().length > 0 && loaded().every(isChosen))

  function toggle(card: GiftCardItem) {
    taken.value = isChosen(card)
      ? chosen.value.filter(({ cardNo }) => cardNo !== card.cardNo)
      : [...chosen.value, card]
  }

  function toggleAll() {
    taken.value = isAllSelect.value ? [] : [...loaded()]
  }

  onShow((isAppReturn) => isAppReturn || (taken.value = []))

  /** By SMS (1) or by a link (2). */
  const give = (type: number) =>
    navigateTo(pageUrl('/pages/gift/give/index', { type, cards: handOverCards(chosen.value) }))

  return { chosen, isChosen, isAllSelect, toggle, toggleAll, give }
}
