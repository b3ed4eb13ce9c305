import { userAddressDel, userAddressPage, userAddressSave } from '@/api/addresses'
import type { UserAddress } from '@/api/records/address'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { listOf } from '@/utils/values'

/** More than anybody has. */
const ALL = { searchCount: false, current: 1, size: 40, ascs: '', descs: '' }
const fetchAddresses = async () => listOf((await unwrap(userAddressPage(ALL)))?.records)

/** What an address says, by which it is recognised on the server before its id is known. */
const contentOf = ({ userName, telNum, detailInfo }: UserAddress) => [userName, telNum, detailInfo].join()

/** Saves and deletes the address of the form. A new one that is sent twice would exist twice. */
export function useAddressSteps(form: UserAddress, done: () => unknown) {
  const { submit: add } = useStep({
    on: 'new-address',
    note: contentOf,
    async send(address: UserAddress) {
      await unwrap(userAddressSave(address))
      return contentOf(address)
    },
    find: async (content) =>
      (await fetchAddresses()).some((address) => contentOf(address) === content) ? content : undefined,
    done(content) {
      // An earlier form has sent it, and this one has another address by now.
      if (form.userName && contentOf(form) !== content) void showToast('上一个地址已保存')
      else return done()
    },
    said: '地址已保存',
  })

  async function save(address: UserAddress) {
    if (!address.id) return add(address)
    await unwrap(userAddressSave(address))
    await done()
  }

  const { submit: remove } = useStep({
    on: (id: Id) => `address-removal ${id}`,
    note: (id) => id,
    async send(id) {
      await unwrap(userAddressDel(id))
      return true
    },
    find: async (id) => !(await fetchAddresses()).some((address) => address.id === id) || undefined,
    done,
    said: '地址已删除',
  })

  return { save, remove }
}
