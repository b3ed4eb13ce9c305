import type { Plugin, Rolldown } from 'vite'
import { earlyPages } from '../src/early-pages.ts'
import { fileOf } from './early-pages.ts'

/** Name of the chunk with everything that runs at the start. */
export const START = 'start'

const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1]

/** For each file name: the modules that go into that file, because an early page needs them beside the start. */
const parts: Record<string, Set<string>> = {}

/** Collects the modules of the goods page and the checkout, which would otherwise be some thirty small files each. */
export const favouredPages: Plugin = {
  name: 'favoured-pages',
  buildEnd() {
    for (const [route, { sharedFile }] of Object.entries(earlyPages)) {
      if (!sharedFile) continue
      const found = (parts[sharedFile] = new Set(
        [...this.getModuleIds()].filter((id) => id.endsWith(fileOf(route))),
      ))
      // The loop also visits modules that are added while it runs, so this finds all indirect imports.
      for (const id of found) this.getModuleInfo(id)?.importedIds.forEach((part) => found.add(part))
    }
  },
}

/**
 * Which module goes into which file. Phones pay for each file, so code that many pages share is put into a few larger
 * ones, and so is the code that the pages of one area share. A module goes to the first group that matches.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  // Otherwise a group would also take whatever its modules import, such as the start's own.
  includeDependenciesRecursively: false,
  groups: [
    // Without the entry modules: the workshop has another one, and loading a chunk would run both.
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
