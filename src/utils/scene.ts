import type { Query } from '@/platform/pages'
import { pairsOf } from '@/utils/query'

/** The shop that a link names. The scene of a QR code is either pairs ("sf=9&id=301") or begins with the bare id. */
export function shopIdOf({ scene = '', id = '' }: Query) {
  const [first] = scene.split('&')
  return pairsOf(scene).id || (first.includes('=') ? '' : first) || id
}
