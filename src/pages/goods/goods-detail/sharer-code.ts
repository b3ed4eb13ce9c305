import { nextTick } from 'vue'
import { getCurrentPages, onUnload, usePage } from '@/platform/pages'
import { removeSharerUserCode, saveSharerUserCode } from '@/store/sharer'
import { LOGIN_PAGE } from '@/utils/login'

/** Keeps the sharer's code while the page that brought it is open, and through a sign-in that starts there. */
export function useSharerCode() {
  const { options, route } = usePage()
  saveSharerUserCode(options)

  onUnload(async () => {
    // The page that replaces this one is only on the stack after this hook, so the check waits.
    await nextTick()
    const pages = getCurrentPages()
    if (pages.at(-1)?.route === LOGIN_PAGE) return
    removeSharerUserCode()
    for (const page of pages) {
      if (page.route === route || page.options.sharer_user_code) saveSharerUserCode(page.options)
    }
  })
}
