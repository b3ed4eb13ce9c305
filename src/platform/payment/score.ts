import { appConfig } from '@/config/settings'
import { isNative, nativePlugin } from '../native'
import { system } from '../system'
import { PaymentFailure } from '.'
import { resultTimeout } from './result-timeout'

interface BusinessPlugin {
  wxOpenBusiness(options: { package: string }): Promise<unknown>
}

/** Only the Android app has the plug-in. In a browser a sheet of our own takes WeChat's place. */
const plugin = () =>
  system.platform === 'android' ? nativePlugin<BusinessPlugin>('ChengFeng-CFShop') : undefined

export const hasPayScore = () => (isNative ? plugin() !== undefined : appConfig.cashierUrl !== '')

/** WeChat says it only in words. */
const isCancelled = (reason: unknown) =>
  reason instanceof PaymentFailure
    ? reason.kind === 'cancelled'
    : /cancel/i.test((reason as Error | undefined)?.message ?? '')

/**
 * Opens WeChat's pay-score view, in which the user allows a rental without a deposit. Resolves when they are back: with
 * false if WeChat says that they cancelled. Only the server knows whether they have allowed it.
 */
export async function openPayScore(packageX: string): Promise<boolean> {
  const view = isNative
    ? plugin()!.wxOpenBusiness({ package: packageX })
    : import('./stand-in').then(({ pay }) => pay({ provider: 'score', orderInfo: { package: packageX } }))
  const answer = view.then(
    () => true,
    (reason: unknown) => !isCancelled(reason),
  )
  return isNative ? Promise.race([answer, resultTimeout(view).then(() => true)]) : answer
}
