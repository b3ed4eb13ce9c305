import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

const onPath = () =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => NAMES.map((name) => join(folder, name)))
    .find((file) => existsSync(file))

/** The browser that tests and measurements run in: the one named by CHROMIUM, Playwright's own, or the machine's. */
export const findChromium = () =>
  process.env.CHROMIUM ?? [chromium.executablePath()].find((file) => existsSync(file)) ?? onPath()

const run = (command, ...values) => execFileSync(command, values, { stdio: 'inherit' })

function fetchChromium() {
  const ways = [
    () => run(process.execPath, 'node_modules/playwright-core/cli.js', 'install', 'chromium'),
    () => {
      const [first, ...rest] = process.getuid?.() === 0 ? ['apt-get'] : ['sudo', 'apt-get']
      run(first, ...rest, 'update')
      run(first, ...rest, 'install', '-y', 'chromium')
    },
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
