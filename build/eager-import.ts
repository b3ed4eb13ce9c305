import type { Plugin } from 'vite'

/** Vite's helper for dynamic imports, and what it says where it waits for the styles first. */
const HELPER = 'vite/preload-helper'
const START = 'let promise = Promise.resolve()'
const IMPORT = 'return baseModule()'

/** Lets a dynamic import fetch its script beside its styles, and not only after them. */
export const eagerImport: Plugin = {
  name: 'eager-import',
  transform(code, id) {
    if (!id.includes(HELPER)) return
    const eager = code
      .replace(START, `const script = baseModule(); script.catch(() => {}); ${START}`)
      .replace(IMPORT, 'return script')
    if (eager.split('script.catch').length !== 3) throw new Error(`${HELPER} reads unlike before`)
    return eager
  },
}
