import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/dialogs'

/** Copies a number for the user, and says whether that worked. */
export async function copyWithToast(text: string) {
  try {
    await copyText(text)
    await showToast('复制成功', { icon: 'success' })
  } catch {
    await showToast('复制失败')
  }
}
