import { decode, type Query } from '@/platform/pages/url'
import { pairsOf } from '@/utils/query'

/** How a missing value is written into the code of a poster. */
const MISSING = ['undefined', 'null']

/** A page's scene, which some codes encode twice. */
export function sceneOf({ scene = '' }: Query) {
  const text = /%3d|%26/i.test(scene) ? decode(scene) : scene
  return MISSING.includes(text) ? '' : text
}

/** The id in a scanned code is the first part of its scene; other links have it as `plain`, a parameter of its own. */
export const namedIn = ({ scene }: Query, plain = '') => (scene ? scene.split('&')[0] : plain)

/** The id that a link names. The scene of a QR code is either pairs ("sf=9&id=301") or begins with the bare id. */
export function idOf(query: Query) {
  const scene = sceneOf(query)
  const [first] = scene.split('&')
  return pairsOf(scene).id || (first.includes('=') ? '' : first) || query.id || ''
}
