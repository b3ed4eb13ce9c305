import { callPage, type PageMethods } from '@/app/page-methods'
import { manifest } from '@/config/manifest'
import { closePage, getCurrentPages, replacePage, topPage, usePage } from '@/platform/pages'

/**
 * Navigation relative to the component's own page. Use it after every `await`: by the time a response arrives, the
 * user may have left the page or opened another over it, and `navigateBack` would then close the wrong one.
 */
export function useNavigation() {
  const page = usePage()

  function pageBelow() {
    const pages = getCurrentPages()
    return pages[pages.indexOf(page) - 1] as typeof page | undefined
  }

  return {
    isOnTop: () => page === topPage.value,
    pageBelow,

    /** Goes back. If no page is below, as after a link or a reload, `orOpen` replaces the page. */
    close({ orOpen = `/${manifest.entryPage}` }: { orOpen?: string } = {}) {
      if (pageBelow()) closePage(page)
      else replacePage(page, orOpen)
    },

    replaceWith: (url: string) => replacePage(page, url),

    callPageBelow: <Name extends keyof PageMethods>(name: Name, ...values: Parameters<PageMethods[Name]>) =>
      callPage(pageBelow(), name, ...values),
  }
}
