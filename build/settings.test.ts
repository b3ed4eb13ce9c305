import { execFile } from 'node:child_process'
import { promisify } from 'node:util'
import { expect, test } from 'vitest'

/** Builds with the demo store's settings, which all tests have, except for those given. */
const build = (settings: Record<string, string>) =>
  promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build'], {
    env: { ...process.env, ...settings },
  })

test('a build stops and names the settings that it lacks', async () => {
  const lacking = build({ VITE_SIGN_WORD: '', VITE_MAP_KEY: '', VITE_CASHIER_URL: '' })
  const { stderr } = (await lacking.catch((reason: unknown) => reason)) as { stderr: string }
  expect(stderr.match(/VITE_\w+/g)).toEqual(['VITE_SIGN_WORD', 'VITE_MAP_KEY'])
})
