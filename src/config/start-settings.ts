import { requestConfig } from './request-settings'

const env = import.meta.env

const BASE_URL = env.VITE_BASE_URL
export const isProduction = BASE_URL !== '' && BASE_URL === env.VITE_PRODUCTION_URL

/** The part of the settings that every start needs: the others load with the first page that has a use for them. */
export const startConfig = {
  ...requestConfig,
  /** Switches all analytics. */
  isSen: env.VITE_ANALYTICS === 'on',
  senUrl: `${env.VITE_ANALYTICS_URL}/sa?project=${isProduction ? 'production' : 'default'}`,
  /** Path of the API that takes error records; empty: nothing is sent. */
  errorPath: env.VITE_ERROR_PATH,

  h5HostUrl: BASE_URL,
  appScene: `${BASE_URL}/cfshop-h5/mp/scene.json`,

  wxAppId: env.VITE_CHAT_APP_ID,
  /** The universal link by which WeChat returns to this app on an iPhone. */
  universalLink: env.VITE_CHAT_APP_LINK,
  originAppid: env.VITE_CHAT_PROGRAM_ID,
  chatId: env.VITE_CHAT_CORP_ID,
  /** WeChat's id of its live-player plug-in, as designer links name it. */
  livePlayerId: env.VITE_LIVE_PLAYER_ID,
}
