import { getLivingTag as getPlatformSettings } from '@/api/account'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { chatApp } from '@/platform/chat-app'
import { holdLoading, showToast } from '@/platform/dialogs'
import { makePhoneCall } from '@/platform/phone-call'
import { openServiceChat } from '@/platform/service-chat'
import { globalData } from '@/store/global-data'

/** Requests the platform's chat link and caches it. Empty when it has none; undefined after a reported failure. */
export async function loadPlatformChatLink(): Promise<string | undefined> {
  const link = await attempt(
    unwrap(getPlatformSettings()).then((settings) => settings?.platWxCustomerUrl ?? ''),
  )
  if (link) globalData.wxCustomerUrl = link
  return link
}

/** "failed": WeChat is missing or refused. "ignored": a second tap, or a failed request that was reported. */
export type ChatOutcome = 'opened' | 'failed' | 'no-link' | 'ignored'

let isLoading = false

async function platformLink() {
  if (globalData.wxCustomerUrl) return globalData.wxCustomerUrl
  if (isLoading) return undefined
  isLoading = true
  return loadPlatformChatLink()
    .finally(holdLoading())
    .finally(() => (isLoading = false))
}

/** Opens the shop's customer-service chat, else the platform's. The caller decides what a failure leads to. */
export async function openCustomerService(shopLink?: string | null): Promise<ChatOutcome> {
  const link = shopLink || (await platformLink())
  if (link === undefined) return 'ignored'
  if (!link) return 'no-link'
  return (await openServiceChat(link)) ? 'opened' : 'failed'
}

/** For buttons that offer nothing but the chat. A browser can never open it, so there the user is told where it works. */
export async function chatOnly(shopLink?: string | null) {
  if ((await openCustomerService(shopLink)) !== 'failed') return
  void showToast(chatApp ? '无法打开微信，请检查是否已安装' : '请在手机APP中打开')
}

/** The platform's chat, else a call to the hotline. */
export async function chatOrHotline() {
  const outcome = await openCustomerService()
  if (outcome === 'no-link' || outcome === 'failed') makePhoneCall()
}

/** The usual way to reach a shop: its chat, else a call to `phone` or the hotline. */
export async function chatOrCall(shopLink?: string | null, phone?: string | null) {
  const outcome = await openCustomerService(shopLink)
  if (outcome === 'no-link') void showToast('请店铺客服先配置下客服链接')
  if (outcome === 'failed') makePhoneCall(phone)
}
