import { userAddressSave } from '@/api/addresses'
import type { UserAddress } from '@/api/records/address'
import { unwrap } from '@/api/request'
import { addressText } from '@/components/addresses/hand-over'
import { fetchAddresses, useAddressRemoval } from '@/components/addresses/removal'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'

/** What an address says, by which it is recognised on the server before its id is known. */
const contentOf = (address: UserAddress) => [address.userName, address.telNum, addressText(address)].join()

/** Saves and deletes the address of the form. A new one that is sent twice would exist twice. */
export function useAddressSteps(written: () => UserAddress, done: () => unknown) {
  const { submit: add } = useStep({
    on: targets.newAddress,
    note: contentOf,
    async send(address: UserAddress) {
      await unwrap(userAddressSave(address))
      return contentOf(address)
    },
    // There may have been such an address before.
    refusalStands: true,
    find: async ({ note: content }) =>
      (await fetchAddresses()).some((address) => contentOf(address) === content) ? content : undefined,
    done(content) {
      // An earlier form has sent it, and this one has another address by now.
      if (written().userName && contentOf(written()) !== content) void showToast('上一个地址已保存')
      else return done()
    },
    said: '地址已保存',
  })

  async function save(address: UserAddress) {
    const isKept = address.id && (await fetchAddresses()).some(({ id }) => id === address.id)
    // It may have been deleted on another phone since.
    if (!isKept) return add({ ...address, id: undefined })
    await unwrap(userAddressSave(address))
    await done()
  }

  return { save, remove: useAddressRemoval(done).submit }
}
