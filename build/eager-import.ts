import type { Plugin } from 'vite'

/** Vite's helper for dynamic imports, and the code in it that waits for the styles before it loads the script. */
const HELPER = 'vite/preload-helper'
const START = 'let promise = Promise.resolve()'
const IMPORT = 'return baseModule()'

/**
 * Makes dynamic imports load a page's script together with its styles, not after them. That saves a round trip at the
 * first visit to each page. If a later Vite has another helper, it is left unchanged, with a warning.
 */
export const eagerImport: Plugin = {
  name: 'eager-import',
  transform(code, id) {
    if (!id.includes(HELPER)) return
    if (!code.includes(START) || !code.includes(IMPORT)) {
      return this.warn(`${HELPER} reads unlike before: pages load their scripts after their styles`)
    }
    return code
      .replace(START, `const script = baseModule(); script.catch(() => {}); ${START}`)
      .replace(IMPORT, 'return script')
  },
}
