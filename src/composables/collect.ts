import { computed, ref, shallowRef, watch } from 'vue'
import { userCollectAdd, userCollectDel } from '@/api/favourites'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { mayHaveChanged } from '@/store/steps'
import { targets } from '@/store/targets'
import { useSubmit } from './submit'

const TYPES = { favourite: '1', shop: '2', reminder: '3' } as const

interface Collectable {
  /** The id of the goods or the shop. */
  id?: Id
  /** The user's record for it; empty when there is none. */
  collectId?: Id | null
}

/** The last toggle that the server has confirmed. Other open pages may show the same goods or shop. */
const newest = shallowRef<{ key: string; collectId?: Id }>()

/**
 * The toggle of a favourite, a followed shop or an arrival reminder. It follows `source` when the server sends that
 * anew, and leaves the record itself alone. `onChange` runs once the server has confirmed a toggle.
 */
export function useCollect(
  kind: keyof typeof TYPES,
  source: () => Collectable | undefined,
  onChange?: (isCollected: boolean) => unknown,
) {
  const collectId = ref<Id | null>()
  watch(source, (record) => (collectId.value = record?.collectId), { immediate: true })
  const isCollected = computed(() => Boolean(collectId.value))

  const keyOf = () => `${kind} ${String(source()?.id)}`
  watch(newest, (toggled) => {
    if (toggled?.key === keyOf()) collectId.value = toggled.collectId
  })

  async function add(id: Id) {
    const created = await unwrap(userCollectAdd({ type: TYPES[kind], relationIds: [id] }))
    return created?.[0]?.id
  }

  async function remove(recordId: Id) {
    await unwrap(userCollectDel(recordId))
    return undefined
  }

  const { busy, submit: toggle } = useSubmit(async () => {
    const id = source()?.id
    if (!id) return
    const key = keyOf()
    const isAdding = !collectId.value
    newest.value = { key, collectId: await (isAdding ? add(id) : remove(collectId.value!)) }
    void mayHaveChanged(targets.favourite.all)
    if (keyOf() === key) onChange?.(isAdding)
  })

  /** The difference to a count of followers that was loaded with the record: -1, 0 or 1. */
  const countChange = computed(() => Number(isCollected.value) - Number(Boolean(source()?.collectId)))

  return { isCollected, countChange, busy, toggle }
}
