import { execFile } from 'node:child_process'
import { promisify } from 'node:util'

/** Builds the app as for a release, whatever mode the calling process runs in. */
export const buildApp = (folder) =>
  promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--emptyOutDir', '--outDir', folder],
    { env: { ...process.env, NODE_ENV: 'production' } },
  )
