export const userAgent = globalThis.navigator?.userAgent ?? ''

function platformName() {
  if (/android/i.test(userAgent)) return 'android'
  // An iPad calls itself a Mac; no Mac has a touch screen.
  if (/iphone|ipad|ipod/i.test(userAgent)) return 'ios'
  if (/macintosh/i.test(userAgent) && navigator.maxTouchPoints > 1) return 'ios'
  return 'other'
}

/** What the app runs on. "other" is a desktop browser, "wxwork" is WeCom, WeChat's edition for companies. */
export const system: {
  platform: 'android' | 'ios' | 'other'
  environment: 'wxwork' | ''
  /** Version of WeChat's base library, where the app runs as a mini program. */
  SDKVersion: string
} = {
  platform: platformName(),
  environment: /wxwork/i.test(userAgent) ? 'wxwork' : '',
  SDKVersion: '',
}
