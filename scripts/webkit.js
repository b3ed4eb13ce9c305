import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { aptInstall } from './apt.js'

/** The driver of WebKitGTK, and a display in memory for its window. */
const PROGRAMS = ['WebKitWebDriver', 'Xvfb']

const isOnPath = (name) =>
  (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(join(folder, name)))

/** Whether the machine can run the test in WebKit, which is skipped elsewhere. */
export const hasWebKit = () => PROGRAMS.every(isOnPath)

if (process.argv[1] === import.meta.filename && !hasWebKit()) {
  try {
    aptInstall('webkit2gtk-driver', 'xvfb')
  } catch ({ message }) {
    console.error(`No WebKit: its test will be skipped. ${message}`)
  }
}
