import type { Plugin, Rolldown } from 'vite'

/** The chunk of all that runs at the start. */
export const START = 'start'

const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1]

/** Pages that come in few files, as they are opened most, with the parts that each needs from the start. */
const FAVOURED = { goods: 'pages/goods/goods-detail/index.vue', till: 'pages/order/order-confirm/index.vue' }
const parts: Record<string, Set<string>> = {}

export const favouredPages: Plugin = {
  name: 'favoured-pages',
  buildEnd() {
    for (const [name, page] of Object.entries(FAVOURED)) {
      const found = (parts[name] = new Set(
        [...this.getModuleIds()].filter((id) => id.endsWith(`/src/${page}`)),
      ))
      // A set also visits what is added meanwhile.
      for (const id of found) this.getModuleInfo(id)?.importedIds.forEach((part) => found.add(part))
    }
  },
}

/**
 * How the app's files are cut. Phones pay for each file, so what many pages share comes in a few larger ones, and each
 * area's shared parts in one. A module goes to the first group that fits.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  // Else a group would also take whatever its modules import, such as the start's own.
  includeDependenciesRecursively: false,
  groups: [
    // Not the entries themselves: the workshop has one of its own, and a chunk runs whole.
    { name: START, tags: ['$initial'], test: /(?<!\/main\.ts|\.html)$/, priority: 9 },
    { name: 'icons', test: /lucide/, minShareCount: 4, priority: 6 },
    { name: 'common', minShareCount: 50, priority: 5 },
    { name: 'often', minShareCount: 20, priority: 4 },
    {
      name: (id) => Object.keys(parts).find((name) => parts[name].has(id)) ?? null,
      minShareCount: 2,
      priority: 3,
    },
    { name: (id) => areaOf(id) && `area-${areaOf(id)}`, minShareCount: 2, priority: 2 },
  ],
}
