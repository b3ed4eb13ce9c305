import { spawnSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildApp } from '../scripts/build-app.js'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app, which is there once the app is ready. */
    app: string
  }
}

const CACHE = 'node_modules/.cache'

/** Another run may stand in another terminal, so each has a folder of its own, which goes with it. */
function makeFolder() {
  mkdirSync(CACHE, { recursive: true })
  const folder = mkdtempSync(`${CACHE}/shop-test-`)
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
  return folder
}

/** Once for all screen tests: the app is built as for a release, while the first tests run that need no browser. */
export default function setup({ provide }: TestProject) {
  // Linux can keep threads from interrupting each other as they wake. That saves the browsers a tenth of their work.
  spawnSync('chrt', ['--all-tasks', '--batch', '--pid', '0', String(process.pid)])
  const folder = makeFolder()
  const [unfinished, app] = [`${folder}/unfinished`, `${folder}/app`]
  buildApp(unfinished, ['index.html', 'workshop/index.html']).then(
    () => renameSync(unfinished, app),
    (error) => {
      console.error(error)
      process.exit(1)
    },
  )
  provide('app', app)
}
