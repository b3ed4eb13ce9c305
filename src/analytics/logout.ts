import { startConfig } from '@/config/start-settings'
import { fireAndForget, nativePlugin } from '@/platform/native'
import type { AnalyticsSdk } from './sdk'

/** Without this, the SDK counts whoever uses the phone next as the member who was named last. */
export function senLogout() {
  if (startConfig.isSen) fireAndForget(nativePlugin<AnalyticsSdk>('Sensorsdata-UniPlugin-App')?.logout())
}
