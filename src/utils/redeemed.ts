import { readStorage, writeStorage } from '@/platform/storage'
import { md5 } from './md5'

/** The stored lists of codes that were redeemed on this phone. */
type Redeemed = 'boundGiftCards' | 'exchangedVouchers'

const redeemed = (key: Redeemed) => readStorage(key) ?? []

/** Whether this phone has redeemed the code. After a reload the server would only say that it is invalid or taken. */
export const wasRedeemed = (key: Redeemed, code: string) => redeemed(key).includes(md5(code))

/** Only a digest is stored: whoever has the code can redeem it. */
export function rememberRedeemed(key: Redeemed, code: string) {
  if (!wasRedeemed(key, code)) writeStorage(key, [...redeemed(key), md5(code)])
}
