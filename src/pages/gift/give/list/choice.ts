import { computed, ref } from 'vue'
import type { GiftCardItem } from '@/api/records/gift-card'
import { navigateTo, onShow, pageUrl } from '@/platform/pages'
import { cardGifts } from '../launch'

/** The cards to give, in the order of choosing. The choice begins anew at every show. */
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

  onShow(() => void (chosen.value = []))

  /** By SMS (1) or by a link (2). */
  const give = (type: number) =>
    navigateTo(pageUrl('/pages/gift/give/index', { type, cards: cardGifts.add({ cards: chosen.value }) }))

  return { chosen, isChosen, isAllSelect, toggle, toggleAll, give }
}
