import { appConfig } from '@/config/settings'
import { onAppHide, onAppShow } from '../launch'
import { isNative, nativePlugin } from '../native'
import { system } from '../system'

interface BusinessPlugin {
  wxOpenBusiness(options: { package: string }): Promise<unknown>
}

/** Only the Android app has the plug-in. In a browser a sheet of our own takes the chat app's place. */
const plugin = () =>
  system.platform === 'android' ? nativePlugin<BusinessPlugin>('ChengFeng-CFShop') : undefined

export const hasPayScore = () => (isNative ? plugin() !== undefined : appConfig.cashierUrl !== '')

/** Being back in the app for this long counts as the answer of a plug-in that gives none. */
const PATIENCE = 3000

/**
 * Opens the chat app's view in which the user allows a rental on his pay score. Resolves when he is back, whatever he
 * answered there: only the server knows that.
 */
export async function openPayScore(packageX: string): Promise<void> {
  if (!isNative) {
    const { pay } = await import('./stand-in')
    return pay({ provider: 'score', orderInfo: { package: packageX } }).catch(() => {})
  }
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopTimer = () => clearTimeout(timer)
  await new Promise<void>((resolve) => {
    const stops = [
      onAppHide(stopTimer),
      onAppShow(() => {
        stopTimer()
        timer = setTimeout(resolve, PATIENCE)
      }),
    ]
    void plugin()!
      .wxOpenBusiness({ package: packageX })
      .catch(() => {})
      .then(() => resolve())
      .finally(() => {
        stopTimer()
        for (const stop of stops) stop()
      })
  })
}
