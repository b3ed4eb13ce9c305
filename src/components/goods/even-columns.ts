import { useResizeObserver } from '@vueuse/core'
import { computed, shallowRef, watch, type Ref } from 'vue'
import { keepInSight } from '@/components/kit/lists/side-by-side'
import { beforeNextFrame } from '@/platform/sight'
import { store } from '@/store/store'
import { rpx2px } from '@/utils/device'
import { moveLastCard } from './columns'

interface ColumnOptions<Card> {
  /** What identifies each entry of the list. If entries were only added, the existing cards stay where they are. */
  keys: () => unknown[]
  /** Distributes the entries from this index on over the columns. */
  deal: (from: number) => Card[][]
  /** The columns' elements, each around a `LongList`. */
  boxes: Readonly<Ref<HTMLElement[] | null>>
  /** What a card is known by, also when it was dealt again. */
  identify: (card: Card) => unknown
  /** The estimated height of a card in rpx. */
  heightOf: (card: Card) => number
  /** While true, no card moves. */
  paused: () => boolean
}

/** The columns of a waterfall. If they differ by more than a card, the longest's last card moves to the shortest. */
export function useEvenColumns<Card>({ keys, deal, boxes, identify, heightOf, paused }: ColumnOptions<Card>) {
  const columns = shallowRef(deal(0))
  keepInSight(identify)

  watch(keys, (now, before) => {
    const hasGrown = before.every((key, index) => key === now[index])
    columns.value = hasGrown
      ? deal(before.length).map((added, side) => [...(columns.value[side] ?? []), ...added])
      : deal(0)
  })
  // A tablet has one column more.
  watch(
    () => store.isPhone,
    () => (columns.value = deal(0)),
  )

  function evenOut() {
    if (paused() || !boxes.value?.length) return
    const heights = boxes.value.map((box) => box.offsetHeight)
    const from = heights.indexOf(Math.max(...heights))
    const longest = columns.value[from] ?? []
    if (longest.length < 2) return
    const rendered = boxes.value[from].querySelector<HTMLElement>(`[data-index="${longest.length - 1}"]`)
    const cardHeight = rendered?.offsetHeight ?? rpx2px(heightOf(longest.at(-1)!))
    columns.value = moveLastCard(columns.value, heights, cardHeight)
  }

  // A move resizes two columns, so this runs again until they are even.
  useResizeObserver(
    computed(() => [...(boxes.value ?? [])]),
    () => beforeNextFrame(evenOut),
  )
  watch(paused, () => beforeNextFrame(evenOut))

  return columns
}
