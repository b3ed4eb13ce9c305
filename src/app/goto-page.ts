import { isTab, getCurrentPages, navigateTo, redirectTo, switchTab } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { withSourceModule } from './navigate'

const PAGE_REPLACING_DEPTHS = [10, 8, 5, 7]

/** Follows a link that the store's operators typed in the page designer. */
export function gotoPage(link: string | undefined, depth = getCurrentPages().length, force = false) {
  if (!link) return
  if (isTab(link)) return openTab(link)
  const replaces = force || PAGE_REPLACING_DEPTHS.includes(depth)
  const open = replaces ? redirectTo : navigateTo
  open(withSourceModule(link, '热区组件'))
}

/** A tab page takes no query of its own: it finds the link's first pair in storage when it shows. */
function openTab(link: string) {
  const [pair] = (link.split('?')[1] ?? '').split('&')
  const [key, ...value] = pair.split('=')
  if (value.length) writeStorage(`tab-${key}`, value.join('='))
  switchTab(link)
}
