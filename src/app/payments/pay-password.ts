import { getIsPassword } from '@/api/pay-code'
import type { PaymentPassword } from '@/api/records/gift-card'
import { unwrap } from '@/api/request'
import { navigateTo, pageUrl } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { getUserInfo } from '@/store/user'
import { difference, type Money } from '@/utils/money'
import { isOff, isOn } from '@/utils/values'

const SETTINGS = 'paypaymentuserpassword'

export const storedPaySettings = () => readStorage(SETTINGS)

/** Counts fetches and changes, so that a late response can't overwrite a newer copy. */
let started = 0
let stored = 0

/** Fetches and stores the settings. A failure rejects and leaves the stored copy as it is. */
export async function loadPaySettings() {
  const { id: userId, phone } = getUserInfo() ?? {}
  const mine = ++started
  // The server may keep no settings before there is a password.
  const found: PaymentPassword = (await unwrap(getIsPassword())) ?? { isActive: '0' }
  const settings = { ...found, phone: found.phone || phone }
  // Another user may have signed in meanwhile.
  if (userId !== getUserInfo()?.id) return undefined
  if (mine < stored) return storedPaySettings() ?? settings
  stored = mine
  writeStorage(SETTINGS, settings)
  return settings
}

/** Writes a change that the server has confirmed into the stored copy, if there is one. */
export function updatePaySettings(changes: PaymentPassword) {
  const settings = storedPaySettings()
  stored = ++started
  if (settings) writeStorage(SETTINGS, { ...settings, ...changes })
}

/**
 * What paying this amount by gift card takes. "none": there is no amount, or no settings are stored. "unset": a
 * password must be set first. "free": the amount is within the password-free limit. "ask": the password.
 */
export function passwordGate(amount: Money): 'none' | 'unset' | 'free' | 'ask' {
  const settings = storedPaySettings()
  if (!(Number(amount) > 0) || !settings) return 'none'
  if (isOff(settings.isActive)) return 'unset'
  const isWithinLimit = difference(settings.passwordlessAmount, amount) >= 0
  return isOn(settings.isPasswordless) && isWithinLimit ? 'free' : 'ask'
}

const FLOW_QUERY = { first: undefined, change: '1', forgotten: '2' }

/** Opens the pages that set a new password. They are always pushed, because they lead back to the current page. */
export function openPasswordFlow(kind: keyof typeof FLOW_QUERY = 'first') {
  navigateTo(pageUrl('/pages/gift/set-password/code/index', { password: FLOW_QUERY[kind] }))
}

/** Opens the pay code of one card, or of all cards. The card is in the URL, so that a sign-in or a reload keeps it. */
export const openPayCode = (cardNo?: string) =>
  void navigateTo(pageUrl('/pages/gift/payment-code/index', { cardNo }))
