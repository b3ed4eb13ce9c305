import type { OfflineCoupon } from '@/api/records/coupon'
import { perMember } from './basics'
import type { Member } from './members'

const USABLE = ['01', '02', '05']

/** The coupons of the physical stores that each member holds. */
export function createStoreCoupons() {
  const of = perMember<OfflineCoupon[]>(() => [])
  return { of, usable: (member: Member) => of(member).filter(({ status = '' }) => USABLE.includes(status)) }
}
