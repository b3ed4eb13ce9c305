import type { CouponUser } from '@/api/records/coupon'
import type { Query } from '@/platform/pages'
import { sceneOf } from '@/utils/scene'
import { parseJson } from '@/utils/values'

/** `scene` contains the same three values, joined by "&". The copy is the last one, as its JSON may contain "&" too. */
export function readQuery(query: Query) {
  const scene = sceneOf(query)
  const [id = '', toUse, ...copy] = scene ? scene.split('&') : [query.id, query.toUse, query.couponUser]
  return { id, toUse: toUse === 'true', couponUser: parseJson<CouponUser>(copy.join('&')) }
}
