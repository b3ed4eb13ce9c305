import { showModal } from '@/platform/dialogs'
import { navigateTo } from '@/platform/pages'
import type { Look } from './forms'

/** The text while the user may have paid, but the store has not confirmed it yet. */
export const CONFIRMING = '支付结果确认中'

/** Warns that a purchase or a gift may exist already. With a `url` it offers to open the page that lists it. */
export async function offerToCheck({ content, url, label = '去查看', opened }: Look) {
  const warning = { title: '结果还未确认', content, outlivesPage: true }
  if (!url) return showModal({ ...warning, showCancel: false })
  const goes = await showModal({ ...warning, cancelText: '留在此页', confirmText: label })
  if (goes && navigateTo(url)) opened?.()
}
