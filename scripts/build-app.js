import { execFile } from 'node:child_process'
import { promisify } from 'node:util'

/** Builds the app as for a release, whatever mode the calling process runs in; "workshop/index.html" is a page too. */
export const buildApp = (folder, pages = ['index.html'], settings = {}) =>
  promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--emptyOutDir', '--outDir', folder],
    { env: { ...process.env, ...settings, NODE_ENV: 'production', SHOP_PAGES: pages.join() } },
  )
