import type { Rolldown } from 'vite'

/** The chunk of all that runs at the start. */
export const START = 'start'

const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1]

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
    { name: (id) => areaOf(id) && `area-${areaOf(id)}`, minShareCount: 2, priority: 2 },
  ],
}
