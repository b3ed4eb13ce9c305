import { phonePlugin, tell } from '@/platform/native'

export interface AnalyticsSdk {
  initSDK(options: object): Promise<void>
  setFlushNetworkPolicy(options: { policy: number }): Promise<void>
  track(event: { event: string; properties: object }): Promise<void>
  login(user: { id: string | number }): Promise<void>
}

const sdk = phonePlugin<AnalyticsSdk>('Sensorsdata-UniPlugin-App')

/** Analytics never disturbs its caller: whatever fails in it ends there. */
export function withSdk(use: (sdk: AnalyticsSdk) => Promise<void>) {
  try {
    tell(use(sdk))
  } catch {
    // The event is lost; the app goes on.
  }
}
