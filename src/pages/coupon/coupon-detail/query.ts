import type { CouponUser } from '@/api/records/coupon'
import type { Query } from '@/platform/pages'
import { sceneOf } from '@/utils/scene'
import { parseJson } from '@/utils/values'

/** A `scene` joins the same three values with "&". The copy comes last, because its JSON text may hold one too. */
export function readQuery(query: Query) {
  const scene = sceneOf(query)
  const [id = '', toUse, ...copy] = scene ? scene.split('&') : [query.id, query.toUse, query.couponUser]
  return { id, toUse: toUse === 'true', couponUser: parseJson<CouponUser>(copy.join('&')) }
}
