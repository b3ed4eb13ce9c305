export const userAgent = globalThis.navigator?.userAgent ?? ''

function platformName() {
  if (/android/i.test(userAgent)) return 'android'
  // An iPad calls itself a Mac; no Mac has a touch screen.
  if (/iphone|ipad|ipod/i.test(userAgent)) return 'ios'
  if (/macintosh/i.test(userAgent) && navigator.maxTouchPoints > 1) return 'ios'
  return 'other'
}

/** What the app runs on. "other" is a desktop browser, "wxwork" the chat platform's company edition. */
export const system: {
  platform: 'android' | 'ios' | 'other'
  environment: 'wxwork' | ''
  /** Version of the chat platform's own library, where the app runs as one of its programs. */
  SDKVersion: string
} = {
  platform: platformName(),
  environment: /wxwork/i.test(userAgent) ? 'wxwork' : '',
  SDKVersion: '',
}
