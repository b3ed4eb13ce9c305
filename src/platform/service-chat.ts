import { startConfig } from '@/config/start-settings'
import { chatApp } from './chat-app'
import { succeeds } from './outside'
import { resultTimeout } from './payment/result-timeout'

/** Opens a customer-service chat in WeChat. Resolves with whether it opened, which it never does in a browser. */
export async function openServiceChat(url: string) {
  if (!url || !chatApp) return false
  const call = chatApp.openCustomerServiceChat({ corpId: startConfig.chatId, url })
  // Whoever returns from the chat by hand has been there, but leaves the call without an answer.
  return succeeds(Promise.race([call, resultTimeout(call)]))
}
