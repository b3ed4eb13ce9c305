import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { android } from './android.js'
import { ios } from './ios.js'

/*
 * Completes the native projects: `npx cap add` and `npx cap sync` run this for each of them. It adds what is missing, and
 * replaces what is still as Capacitor has made it. All else in there belongs to those who work on these projects.
 */
const platform = process.env.CAPACITOR_PLATFORM_NAME

// Capacitor also names "web", which has no project.
for (const [name, changes] of Object.entries({ android, ios }[platform] ?? {})) {
  const file = `${platform}/${name}`
  const text = existsSync(file) ? readFileSync(file, 'utf8') : ''
  const completed = changes.reduce((changed, change) => change(changed, file), text)
  if (completed === text) continue
  writeFileSync(file, completed)
  console.log(`Completed ${file}`)
}
