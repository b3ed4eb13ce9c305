import { startConfig } from '@/config/start-settings'
import { nativePlugin, fireAndForget } from './native'
import { system } from './system'

interface ChatCard {
  /** 0: a chat; 1: the user's Moments. */
  scene: 0 | 1
  type: 'link'
  title: string
  description?: string
  link: string
  thumbUrl?: string
}

interface ChatProgramCard {
  scene: 0
  type: 'miniprogram'
  title: string
  description?: string
  imageUrl: string
  miniProgramUsername: string
  miniProgramPath: string
  /** 0: the released version. */
  miniProgramType: 0
  miniProgramWebPageUrl: string
}

interface ChatPlugin {
  /** Registers this app with WeChat; needed before any other call. */
  initialize(app: { appId: string; universalLink: string }): Promise<void>
  openMiniProgram(program: { username: string; path: string }): Promise<unknown>
  openCustomerServiceChat(chat: { corpId: string; url: string }): Promise<unknown>
  share(card: ChatCard | ChatProgramCard): Promise<void>
  /** Some plug-ins resolve with WeChat's own response, also when nothing was paid. */
  sendPaymentRequest(
    order: Record<'partnerId' | 'prepayId' | 'nonceStr' | 'timeStamp' | 'package' | 'sign', string>,
  ): Promise<{ errCode?: number | string; errStr?: string | null } | undefined>
}

const { wxAppId: appId, universalLink } = startConfig
/** On an iPhone WeChat needs the universal link to return to this app. */
const isKnown = appId !== '' && (universalLink !== '' || system.platform !== 'ios')

/** The phone's WeChat app; undefined in builds that can't reach it. */
export const chatApp = isKnown ? nativePlugin<ChatPlugin>('CapacitorWechat') : undefined

fireAndForget(chatApp?.initialize({ appId, universalLink }))
