import type { Plugin } from 'vite'
import { START } from './chunks.ts'

const HINT = '//# allFunctionsCalledOnLoad\n'

/**
 * Tells Chrome to compile the whole start on another thread while it loads. Without the hint each function is
 * compiled on the main thread at its first call, which is a tenth of the launch.
 */
export const compileHint: Plugin = {
  name: 'compile-hint',
  generateBundle: {
    // The hint counts only as the file's first line, and Vite puts its own table of preloads there.
    order: 'post',
    handler(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk' && file.name === START) file.code = HINT + file.code
      }
    },
  },
}
