import { execFile } from 'node:child_process'
import { promisify } from 'node:util'

const BUILD = ['node_modules/vite/bin/vite.js', 'build', '--mode', 'demo', '--logLevel', 'warn']

/**
 * Builds the app as for a release, but for the demo store; "workshop/index.html" is a page too. Vite would refuse a second
 * build at the same time, even into another folder.
 */
export const buildApp = (folder, pages = ['index.html']) =>
  promisify(execFile)(process.execPath, [...BUILD, '--bypass-lock', '--emptyOutDir', '--outDir', folder], {
    env: { ...process.env, NODE_ENV: 'production', SHOP_PAGES: pages.join() },
  })
