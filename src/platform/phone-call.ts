import { appConfig } from '@/config/settings'
import { tell } from './dialogs'
import { openScheme } from './outside'
import { system } from './system'

type Phone = string | number | null | undefined

/** Whole numbers of the country, or with a country's code. Longer ones hold an extension or a second number. */
const WHOLE = /^(\+\d{6,14}|1\d{10}|0\d{7,11}|[48]00\d{7}|\d{3,8})$/

/** The number without blanks, dashes and brackets; undefined when what is left can't be dialled. */
function dialable(phone: Phone) {
  const number = String(phone ?? '').replace(/[\s\-–—－()（）]/g, '')
  return WHOLE.test(number) && Number(number) > 0 ? number : undefined
}

/** Opens the dialler with the number, or with the hotline when it is missing or unusable. Needs no permission. */
export function makePhoneCall(phone?: Phone) {
  const shown = dialable(phone) ? phone : appConfig.serviceHotline
  const number = dialable(shown)
  if (!number) return
  if (system.platform !== 'other') return openScheme(`tel:${number}`)
  // A desktop has no dialler.
  void tell(`请拨打 ${shown}`)
}
