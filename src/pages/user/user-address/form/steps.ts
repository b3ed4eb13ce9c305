import { userAddressSave } from '@/api/addresses'
import type { UserAddress } from '@/api/records/address'
import { unwrap } from '@/api/request'
import { addressText } from '@/components/addresses/hand-over'
import { fetchAddresses, useAddressRemoval } from '@/components/addresses/removal'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { md5 } from '@/utils/md5'
import { occurrences } from '@/utils/values'

/** Identifies a new address in the server's list, as its id is not known yet. */
const contentOf = (address: UserAddress) => [address.userName, address.telNum, addressText(address)].join()

const savedContents = async () => (await fetchAddresses()).map((address) => md5(contentOf(address)))

/** Saves and deletes the form's address. A new address must not be sent twice, or it would be in the list twice. */
export function useAddressSteps(written: () => UserAddress, done: () => unknown) {
  const { submit: add } = useStep({
    on: targets.newAddress,
    note: contentOf,
    async send(address: UserAddress) {
      await unwrap(userAddressSave(address))
      return contentOf(address)
    },
    before: savedContents,
    /** The same address may have existed before, so the equal ones are counted. */
    async find({ note: content, before = [] }) {
      const isNew = occurrences(md5(content), await savedContents()) > occurrences(md5(content), before)
      return isNew ? content : undefined
    },
    done(content) {
      // The address was sent by an earlier form, and this one contains another.
      if (written().userName && contentOf(written()) !== content) void showToast('上一个地址已保存')
      else return done()
    },
    said: '地址已保存',
  })

  async function save(address: UserAddress) {
    const isKept = address.id && (await fetchAddresses()).some(({ id }) => id === address.id)
    // If the address was deleted on another phone, it is saved as a new one.
    if (!isKept) return add({ ...address, id: undefined })
    await unwrap(userAddressSave(address))
    await done()
  }

  return { save, remove: useAddressRemoval(done).submit }
}
