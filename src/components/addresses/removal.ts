import { userAddressDel, userAddressPage } from '@/api/addresses'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

/** One page that is large enough for all addresses of a user. */
const ALL = { searchCount: false, current: 1, size: 40, ascs: '', descs: '' }
export const fetchAddresses = async () => listOf((await unwrap(userAddressPage(ALL)))?.records)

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
