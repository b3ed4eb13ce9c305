import { showModal } from '@/platform/dialogs'
import { navigateTo } from '@/platform/pages'

/** Warns that a purchase or a gift may exist already, and offers the page that lists it, if there is one. */
export async function offerToCheck(content: string, url?: string, { label = '去查看' } = {}) {
  if (!url) return showModal({ title: '提示', content, showCancel: false, outlivesPage: true })
  const warning = {
    title: '提示',
    content,
    cancelText: '留在此页',
    confirmText: label,
    outlivesPage: true,
  }
  if (await showModal(warning)) navigateTo(url)
}
