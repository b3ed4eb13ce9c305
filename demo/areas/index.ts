import type { Area } from '../routes'

/** Every file in this folder or below whose default export is an area, in the order of their names. */
export const areas = Object.values(
  import.meta.glob<{ default?: Area }>(['./**/*.ts', '!./**/*.test.ts'], { eager: true }),
).flatMap((module) => module.default ?? [])
