import type { UserAddress } from '@/api/records/address'
import { navigateTo } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'

const FORM = '/pages/user/user-address/form/index'
const HANDED_OVER = 'param-userAddressForm'

/** Opens the form for an address, or for a new one. With `notify` it sends `updateAddress` when it has changed any. */
export function openAddressForm(address?: UserAddress, notify = false) {
  writeStorage(HANDED_OVER, address ?? [])
  navigateTo(notify ? `${FORM}?isNotify=1` : FORM)
}

/** What the form was opened for, once: an address to edit, or an empty list for a new one. */
export function takeHandedOver() {
  const record = readStorage<UserAddress | []>(HANDED_OVER)
  if (record) writeStorage(HANDED_OVER, [])
  return record
}

/** Where an address lies, and its door, as one text. */
export const addressText = ({
  provinceName,
  cityName,
  countyName,
  detailInfo,
}: Partial<Record<'provinceName' | 'cityName' | 'countyName' | 'detailInfo', string | null>>) =>
  [provinceName, cityName, countyName, detailInfo].join('')
