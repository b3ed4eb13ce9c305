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

/** Each run builds into a folder of its own, so that several can run at the same time. It is removed at the end. */
function makeFolder() {
  mkdirSync(CACHE, { recursive: true })
  const folder = mkdtempSync(`${CACHE}/shop-test-`)
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
  return folder
}

/** Runs once for all screen tests: builds the app as for a release, while the tests without a browser run already. */
export default function setup({ provide }: TestProject) {
  // Linux can keep threads from interrupting each other as they wake, which saves a tenth of the browsers' work.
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
