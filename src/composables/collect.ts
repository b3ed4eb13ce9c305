import { computed, ref, watch } from 'vue'
import { userCollectAdd, userCollectDel } from '@/api/favourites'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useSubmit } from './submit'

const TYPES = { favourite: '1', shop: '2', reminder: '3' } as const

interface Collectable {
  /** Of the goods or the shop. */
  id?: Id
  /** The user's record for it; empty when there is none. */
  collectId?: Id | null
}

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
    const isAdding = !collectId.value
    const recordId = await (isAdding ? add(id) : remove(collectId.value!))
    if (source()?.id !== id) return
    collectId.value = recordId
    onChange?.(isAdding)
  })

  /** To add to a count of followers that came with the record: -1, 0 or 1. */
  const countChange = computed(() => Number(isCollected.value) - Number(Boolean(source()?.collectId)))

  return { isCollected, countChange, busy, toggle }
}
