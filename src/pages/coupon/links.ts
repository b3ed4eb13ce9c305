import type { Query } from '@/platform/pages'
import { getUrlParam, pairsOf } from '@/utils/query'

/** The `id` of a page that printed codes open: from `scene` (pairs), else from `q` (a whole link), else the query's own. */
export function linkedId({ scene, q, id }: Query) {
  if (scene) return pairsOf(scene).id ?? ''
  if (q) return (q.includes('?') && getUrlParam(q, 'id')) || ''
  return id ?? ''
}
