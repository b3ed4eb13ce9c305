import type { Plugin } from 'vite'

/** An import of one of the app's own files. The quotes depend on the minifier. */
const IMPORT = /\bimport\([`'"]\.\/[^)]+\)/g

/** Lets each part of the app that a bad line has lost come at the next try, see `src/platform/import-again.ts`. */
export const importAgain: Plugin = {
  name: 'import-again',
  apply: 'build',
  renderChunk: (code) => ({ code: code.replace(IMPORT, '$&.catch(importAgain)'), map: null }),
}
