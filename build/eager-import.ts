import type { Plugin } from 'vite'

/** Vite's helper for dynamic imports, and what it says where it waits for the styles first. */
const HELPER = 'vite/preload-helper'
const START = 'let promise = Promise.resolve()'
const IMPORT = 'return baseModule()'

/**
 * Saves a trip to the server at the first visit to each page: its script comes beside its styles, and not only after
 * them. Should a later Vite have another helper, that stays as it is.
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
