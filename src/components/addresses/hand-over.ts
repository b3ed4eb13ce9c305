import type { UserAddress } from '@/api/records/address'
import { navigateTo } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'

const FORM = '/pages/user/user-address/form/index'

/** Opens the form for an address, or for a new one. With `notify` it sends `updateAddress` when it has changed any. */
export function openAddressForm(address?: UserAddress, notify = false) {
  writeStorage('param-userAddressForm', address ?? [])
  navigateTo(notify ? `${FORM}?isNotify=1` : FORM)
}

/** Where an address lies, and its door, as one text. */
export const addressText = ({
  provinceName,
  cityName,
  countyName,
  detailInfo,
}: Partial<Record<'provinceName' | 'cityName' | 'countyName' | 'detailInfo', string | null>>) =>
  [provinceName, cityName, countyName, detailInfo].join('')
