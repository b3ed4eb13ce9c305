import { userAddressDel, userAddressPage } from '@/api/addresses'
import type { UserAddress } from '@/api/records/address'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

const SIZE = 40

/** All of the user's addresses, page by page: one that is missing here counts as deleted. */
export async function fetchAddresses() {
  const addresses = new Map<Id | undefined, UserAddress>()
  for (let current = 1; ; current++) {
    const page = await unwrap(userAddressPage({ current, size: SIZE, ascs: '', descs: '' }))
    for (const address of listOf(page?.records)) addresses.set(address.id, address)
    if (addresses.size < current * SIZE) return [...addresses.values()]
  }
}

/**
 * Deletes one of the user's addresses. If the response is lost, the list tells whether it is gone. `failed` is called
 * after a refusal, as for an address that was deleted on another phone.
 */
export const useAddressRemoval = (done: (id: Id) => unknown, failed?: () => unknown) =>
  useStep({
    on: (id: Id) => targets.addressRemoval(id),
    note: (id) => id,
    send: (id) => unwrap(userAddressDel(id)).then(() => id),
    find: async ({ note: id }) =>
      (await fetchAddresses()).some((address) => address.id === id) ? undefined : id,
    done,
    failed,
    said: '地址已删除',
  })
