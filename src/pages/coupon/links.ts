import type { Query } from '@/platform/pages'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'

/** The `id` in a printed code's URL: from `scene` (pairs), from `q` (a whole link) or, without them, from `id`. */
export function linkedId(query: Query) {
  const { q = '', id = '' } = query
  const scene = sceneOf(query)
  // The printed link may not encode it, so it is read as it stands.
  if (scene || q) return pairsOf(scene || q.split('?').slice(1).join('?')).id ?? ''
  return id
}
