import type { Plugin } from 'vite'
import { earlyPages } from '../src/early-pages.ts'

/** From the root of the project. */
export const fileOf = (route: string) => `/src${route}.vue`

/** The pages of the table that have files of their own. */
export const earlyRoutes = Object.entries(earlyPages)
  .filter(([, { isInStart }]) => !isInStart)
  .map(([route]) => route)

const MODULE = 'virtual:early-files'

/** Lets these pages open without the long table of all pages. A missing page file stops the build. */
export const earlyFiles: Plugin = {
  name: 'early-files',
  resolveId: (id) => (id === MODULE ? id : undefined),
  load(id) {
    if (id !== MODULE) return
    const files = earlyRoutes.map((route) => `'${route.slice(1)}': () => import('${fileOf(route)}')`)
    return `export const earlyFiles = { ${files.join()} }`
  },
}
