import { appConfig } from '@/config/settings'
import { isNative, nativePlugin } from '../native'
import { system } from '../system'
import { resultTimeout } from './result-timeout'

interface BusinessPlugin {
  wxOpenBusiness(options: { package: string }): Promise<unknown>
}

/** Only the Android app has the plug-in. In a browser a sheet of our own takes the chat app's place. */
const plugin = () =>
  system.platform === 'android' ? nativePlugin<BusinessPlugin>('ChengFeng-CFShop') : undefined

export const hasPayScore = () => (isNative ? plugin() !== undefined : appConfig.cashierUrl !== '')

/**
 * Opens the chat app's view in which the user allows a rental on his pay score. Resolves when he is back, whatever he
 * answered there: only the server knows that.
 */
export async function openPayScore(packageX: string): Promise<void> {
  if (!isNative) {
    const { pay } = await import('./stand-in')
    return pay({ provider: 'score', orderInfo: { package: packageX } }).catch(() => {})
  }
  const view = plugin()!
    .wxOpenBusiness({ package: packageX })
    .catch(() => {})
  await Promise.race([view, resultTimeout(view)])
}
