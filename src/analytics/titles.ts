import { getCurrentPages, type Page } from '@/platform/pages'
import { getSharerUserCode } from '@/store/sharer'

/** The names of designed pages, one for each live page that has a design. */
const names = new WeakMap<Page, { id: string | number; name: string }>()

export const pageNameStack = {
  /** The design of a page has loaded, or loaded again. */
  push(page: Page, id: string | number, name: string) {
    names.set(page, { id, name })
  },
  pop: (page: Page) => void names.delete(page),
  /** The name of the topmost page that has one. */
  top: () =>
    getCurrentPages()
      .map((page) => names.get(page)?.name)
      .findLast(Boolean),
}

const DESIGNED_PAGE = '微页面'

/** The analytics title of the page `back` steps down the stack. */
export function getCurrentTitle(back = 0): string {
  const title = getCurrentPages().at(-1 - back)?.settings.title
  if (title === undefined) return getSharerUserCode()

  const name = pageNameStack.top()
  if (!name) return title
  if (title === DESIGNED_PAGE) return name
  return title ? `${name} - ${title}` : title
}
