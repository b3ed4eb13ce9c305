import { computed, reactive, ref, watch } from 'vue'
import type { PagedList } from '@/composables/paged-list'

/** The ticked entries of a list, and the one that is unfolded. Both go when the list starts anew. */
export function useSelection<Entry>(list: PagedList<Entry>, canTick: (entry: Entry) => boolean = () => true) {
  const ticked = ref(new Set<unknown>())
  const unfolded = ref<unknown>()

  const isTicked = (entry: Entry) => ticked.value.has(list.keyOf(entry))
  const entries = computed(() => list.entries.filter(isTicked))

  function toggle(entry: Entry) {
    if (!canTick(entry)) return
    const key = list.keyOf(entry)
    const next = new Set(ticked.value)
    if (!next.delete(key)) next.add(key)
    ticked.value = next
  }

  function fold(entry: Entry) {
    const key = list.keyOf(entry)
    unfolded.value = unfolded.value === key ? undefined : key
  }

  watch(
    () => list.entries.length,
    (count) => {
      if (!count) [ticked.value, unfolded.value] = [new Set(), undefined]
    },
  )

  return reactive({
    entries,
    isTicked,
    toggle,
    fold,
    isUnfolded: (entry: Entry) => unfolded.value === list.keyOf(entry),
  })
}
