import { getDeviceId } from '@/platform/device-id'
import { getUserInfo } from '@/store/user'

/* Who asks the car parks. A member without an id in the stores' system goes by the chat platform's. */

const custId = () => getUserInfo()?.erpCid || getUserInfo()?.openId || ''
const openId = () => getUserInfo()?.openId || getDeviceId()

export const caller = () => ({ channel: 'QINGHE' as const, custId: custId(), openId: openId() })

export const contact = () => ({ openId: openId(), mobile: getUserInfo()?.phone ?? '' })
