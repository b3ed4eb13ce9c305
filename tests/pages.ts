import { routes } from '@/config/routes'
import { navigateTo, reLaunch } from '@/platform/pages'
import { installPages } from '@/platform/pages/stack'

/** Lets every route of the table open, as an empty page, where no screen is needed. */
export const standAllPages = () => installPages({ routes, loadFile: async () => ({ default: {} }) })

/** Opens pages until so many stand on the stack. */
export function standAtDepth(depth: number) {
  reLaunch('/pages/home/index')
  for (let n = 2; n <= depth; n++) navigateTo(`/pages/micro-page/index?id=${n}`)
}
