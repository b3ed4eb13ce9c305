import { phonePlugin, fireAndForget } from '@/platform/native'

interface AnalyticsSdk {
  initSDK(options: object): Promise<void>
  setFlushNetworkPolicy(options: { policy: number }): Promise<void>
  track(event: { event: string; properties: object }): Promise<void>
  login(user: { id: string }): Promise<void>
  logout(): Promise<void>
}

const sdk = phonePlugin<AnalyticsSdk>('Sensorsdata-UniPlugin-App')

/** Runs a call on the SDK. Analytics errors never reach the caller. */
export function withSdk(use: (sdk: AnalyticsSdk) => Promise<void>) {
  try {
    fireAndForget(use(sdk))
  } catch {
    // The event is lost; the app goes on.
  }
}
