import { ReportedError } from '@/api/errors'
import { showModal } from '@/platform/dialogs'
import { navigateTo } from '@/platform/pages'

/** A call that failed without a code from the server may have taken effect all the same. */
export const isUnconfirmed = (error: unknown) => error instanceof ReportedError && error.code === undefined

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
