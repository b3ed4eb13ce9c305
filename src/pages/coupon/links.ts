import type { Query } from '@/platform/pages'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'

/** The `id` of a page that printed codes open: from `scene` (pairs), else from `q` (a whole link), else the query's own. */
export function linkedId(query: Query) {
  const { q, id } = query
  const scene = sceneOf(query)
  // As printed, like a scanned number.
  if (scene || q) return pairsOf(scene || q.split('?').slice(1).join('?')).id ?? ''
  return id ?? ''
}
