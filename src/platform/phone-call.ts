import { appConfig } from '@/config/settings'
import { tell } from './dialogs'
import { openScheme } from './outside'
import { system } from './system'

type Phone = string | number | null | undefined

/** The number without blanks, dashes and brackets; undefined when what is left can't be dialled. */
function dialable(phone: Phone) {
  const number = String(phone ?? '').replace(/[\s\-–—－()（）]/g, '')
  return /^\+?\d+$/.test(number) && Number(number) > 0 ? number : undefined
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
