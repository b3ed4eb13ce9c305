import { nativePlugin, tell } from '@/platform/native'

export interface AnalyticsSdk {
  initSDK(options: object): Promise<void>
  setFlushNetworkPolicy(options: { policy: number }): Promise<void>
  track(event: { event: string; properties: object }): Promise<void>
  login(user: { id: string | number }): Promise<void>
}

/** In a browser nothing is sent; while developing, the console shows what would be. */
const standIn = new Proxy({} as AnalyticsSdk, {
  get:
    (_target, call: string) =>
    async (...values: unknown[]) => {
      if (import.meta.env.DEV) console.debug('analytics', call, ...values)
    },
})

const sdk = nativePlugin<AnalyticsSdk>('Sensorsdata-UniPlugin-App') ?? standIn

/** Analytics never disturbs its caller: whatever fails in it ends there. */
export function withSdk(use: (sdk: AnalyticsSdk) => Promise<void>) {
  try {
    tell(use(sdk))
  } catch {
    // The event is lost; the app goes on.
  }
}
