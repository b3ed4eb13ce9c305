import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'
import { aptInstall, isRoot, run } from './apt.js'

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

/** Needed for Chinese texts to be as wide as on a phone. */
const CHINESE_FONT = 'fonts-noto-cjk'

function fetchChromium() {
  const debian = [
    () => aptInstall('chromium-headless-shell', CHINESE_FONT),
    () => aptInstall('chromium', CHINESE_FONT),
  ]
  const playwright = () => run(process.execPath, 'node_modules/playwright-core/cli.js', 'install', 'chromium')
  // Playwright's comes without the font, which only root can install.
  for (const way of isRoot ? [...debian, playwright] : [playwright, ...debian]) {
    try {
      way()
    } catch ({ message }) {
      // Try the next way.
      console.error(message)
    }
    if (findChromium()) return
  }
  console.error('No Chromium: install one, or name it in the variable CHROMIUM.')
  process.exitCode = 1
}

if (process.argv[1] === import.meta.filename && !findChromium()) fetchChromium()
