import type { Plugin, Rolldown } from 'vite'
import { earlyPages } from '../src/early-pages.ts'
import { fileOf } from './early-pages.ts'

/** The chunk of all that runs at the start. */
export const START = 'start'

const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1]

/** By the name of the file that takes them: the parts that a page needs beside the start. */
const parts: Record<string, Set<string>> = {}

/** Saves the goods page and the checkout some thirty small files each, by noting what belongs to them. */
export const favouredPages: Plugin = {
  name: 'favoured-pages',
  buildEnd() {
    for (const [route, { sharedFile }] of Object.entries(earlyPages)) {
      if (!sharedFile) continue
      const found = (parts[sharedFile] = new Set(
        [...this.getModuleIds()].filter((id) => id.endsWith(fileOf(route))),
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
      debugName: 'early pages',
      name: (id) => Object.keys(parts).find((name) => parts[name].has(id)) ?? null,
      minShareCount: 2,
      priority: 3,
    },
    {
      debugName: 'areas',
      name: (id) => areaOf(id) && `area-${areaOf(id)}`,
      minShareCount: 2,
      priority: 2,
    },
  ],
}
