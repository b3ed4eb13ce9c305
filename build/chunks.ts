import type { Rolldown } from 'vite'

const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1]

/**
 * How the app's files are cut. Phones pay for each file, so what many pages share comes in a few larger ones, and each
 * area's shared parts in one. A module goes to the first group that fits.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  // Else a group would also take whatever its modules import, such as the start's own.
  includeDependenciesRecursively: false,
  groups: [
    { name: 'start', tags: ['$initial'], priority: 9 },
    { name: 'icons', test: /lucide/, minShareCount: 4, priority: 6 },
    { name: 'common', minShareCount: 40, priority: 5 },
    { name: 'often', minShareCount: 15, priority: 4 },
    { name: (id) => areaOf(id) && `area-${areaOf(id)}`, minShareCount: 2, priority: 2 },
  ],
}
