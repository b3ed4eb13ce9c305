import type { UserAddress } from '@/api/records/address'
import { navigateTo, pageUrl } from '@/platform/pages'
import { handOvers } from '@/store/hand-overs'

const addresses = handOvers<UserAddress>('address')
/** Stands in the URL for a new address, which has no record. */
const NEW = 'new'

/** Opens the form for an address, or for a new one. With `notify` it emits `updateAddress` after a change. */
export function openAddressForm(address?: UserAddress, { notify = false } = {}) {
  const query = { address: address ? addresses.add(address) : NEW, isNotify: notify ? 1 : undefined }
  // `beyondLimit`: the page that opens the form must stay, as it goes on when the form is done.
  navigateTo(pageUrl('/pages/user/user-address/form/index', query), { beyondLimit: true })
}

/** The address that a form edits. */
export const editedAddress = (name?: string) => addresses.read(name)

export const forgetEdited = addresses.forget

/** The region and the street address as one text. */
export const addressText = ({
  provinceName,
  cityName,
  countyName,
  detailInfo,
}: Partial<Record<'provinceName' | 'cityName' | 'countyName' | 'detailInfo', string | null>>) =>
  [provinceName, cityName, countyName, detailInfo].join('')
