import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** A name behind "#" in .env: it has no default. */
const REQUIRED = /^#(VITE_\w+)=/gm

/** Stops a build that lacks a setting; otherwise only a shopper would find out. */
export const settings: Plugin = {
  name: 'settings',
  apply: 'build',
  configResolved({ env }) {
    const names = [...readFileSync('.env', 'utf8').matchAll(REQUIRED)].map(([, name]) => name)
    const missing = names.filter((name) => !env[name])
    if (missing.length) throw new Error(`Set these first; .env tells what they are:\n${missing.join('\n')}`)
  },
}
