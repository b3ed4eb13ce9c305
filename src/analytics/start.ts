import { startConfig } from '@/config/start-settings'
import { getPlatformType } from '@/utils/device'
import { withSdk } from './sdk'

const SECOND = 1000
const ALL_NETWORKS = 255

const PHONE_OPTIONS = {
  android: {
    session_interval_time: 30 * SECOND,
    request_network: true,
    max_cache_size: 32,
    mp_process_flush: false,
  },
  ios: { max_cache_size: 10000 },
}

/** Starts the analytics SDK, once at launch. */
export function analyticsInit() {
  withSdk(async (sdk) => {
    await sdk.initSDK({
      server_url: startConfig.senUrl,
      show_log: true,
      global_properties: { platform_type: getPlatformType() },
      app: {
        remote_config_url: '',
        flush_interval: 15 * SECOND,
        flush_bulkSize: 100,
        flush_network_policy: 1,
        auto_track: 3,
        encrypt: false,
        track_crash: false,
        add_channel_callback_event: false,
        javascript_bridge: false,
        ...PHONE_OPTIONS,
      },
    })
    await sdk.setFlushNetworkPolicy({ policy: ALL_NETWORKS })
  })
}
