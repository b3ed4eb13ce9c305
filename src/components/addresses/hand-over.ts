import type { UserAddress } from '@/api/records/address'
import { navigateTo, pageUrl } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'

const HANDED_OVER = 'param-userAddressForm'

/** Opens the form for an address, or for a new one. With `notify` it emits `updateAddress` after a change. */
export function openAddressForm(address?: UserAddress, { notify = false } = {}) {
  writeStorage(HANDED_OVER, address ?? [])
  const form = pageUrl('/pages/user/user-address/form/index', { isNotify: notify ? 1 : undefined })
  // The list or panel that opens it goes on when the form is done.
  navigateTo(form, { beyondLimit: true })
}

/**
 * The address to edit, or an empty list for a new one. It stays stored while the form is open, because a reload, a
 * rotation or a new sign-in creates the form again.
 */
export function readHandedOver(): UserAddress | [] | undefined {
  const stored: unknown = readStorage(HANDED_OVER)
  if (stored === undefined) return undefined
  // A phone may still hold the text of an earlier version.
  return typeof stored === 'object' ? (stored as UserAddress | []) : []
}

/** For when the form is done, or its opener shows again. */
export function clearHandedOver() {
  if (readHandedOver()) writeStorage(HANDED_OVER, [])
}

/** The region and the street address as one text. */
export const addressText = ({
  provinceName,
  cityName,
  countyName,
  detailInfo,
}: Partial<Record<'provinceName' | 'cityName' | 'countyName' | 'detailInfo', string | null>>) =>
  [provinceName, cityName, countyName, detailInfo].join('')
