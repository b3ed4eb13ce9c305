import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** A name behind "#" in .env: it has no default. */
const REQUIRED = /^#(VITE_\w+)=/gm

/** Addresses to which the app adds a path with its "/". One "/" too many, and it no longer knows its own links. */
const WITHOUT_SLASH = [
  'VITE_BASE_URL',
  'VITE_PRODUCTION_URL',
  'VITE_TEST_URL',
  'VITE_ANALYTICS_URL',
  'VITE_CLOUD_URL',
  'VITE_MAP_URL',
  'VITE_STORAGE_DOMAIN',
]
/** Addresses to which the app adds a picture's path without one. */
const WITH_SLASH = ['VITE_IMG_URL', 'VITE_FILE_URL', 'VITE_BUCKET_URL']

/** Stops a build that lacks a setting or has a wrong one; otherwise only a shopper would find out. */
export const settings: Plugin = {
  name: 'settings',
  apply: 'build',
  configResolved({ env }) {
    const names = [...readFileSync('.env', 'utf8').matchAll(REQUIRED)].map(([, name]) => name)
    const missing = names.filter((name) => !env[name])
    if (missing.length) throw new Error(`Set these first; .env tells what they are:\n${missing.join('\n')}`)
    const endsInSlash = (name: string) => String(env[name] ?? '').endsWith('/')
    const wrong = [
      ...WITHOUT_SLASH.filter(endsInSlash).map((name) => `${name} must not end in "/"`),
      ...WITH_SLASH.filter((name) => !endsInSlash(name)).map((name) => `${name} must end in "/"`),
    ]
    if (wrong.length) throw new Error(wrong.join('\n'))
  },
}
