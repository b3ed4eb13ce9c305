import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

/** The headless shell comes first: it opens a page in half the time, and every screen test opens one. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

const onPath = () =>
  NAMES.flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name))).find(
    (file) => existsSync(file),
  )

/** The browser that tests and measurements run in: the one named by CHROMIUM, Playwright's own, or the machine's. */
export const findChromium = () =>
  process.env.CHROMIUM ?? [chromium.executablePath()].find((file) => existsSync(file)) ?? onPath()

const run = (command, ...values) => execFileSync(command, values, { stdio: 'inherit' })

/** With a Chinese font, without which the pages would be laid out unlike a phone's. */
function aptInstall(browser) {
  const [first, ...rest] = process.getuid?.() === 0 ? ['apt-get'] : ['sudo', 'apt-get']
  run(first, ...rest, 'update')
  run(first, ...rest, 'install', '-y', '--no-install-recommends', browser, 'fonts-noto-cjk')
}

function fetchChromium() {
  const ways = [
    () => run(process.execPath, 'node_modules/playwright-core/cli.js', 'install', 'chromium'),
    () => aptInstall('chromium-headless-shell'),
    () => aptInstall('chromium'),
  ]
  for (const way of ways) {
    try {
      way()
    } catch {
      // The next way may work where this one can't.
    }
    if (findChromium()) return
  }
  console.error('No Chromium: install one, or name it in the variable CHROMIUM.')
  process.exitCode = 1
}

if (process.argv[1] === import.meta.filename && !findChromium()) fetchChromium()
