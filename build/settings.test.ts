import { execFile } from 'node:child_process'
import { promisify } from 'node:util'
import { expect, test } from 'vitest'

/** Builds with the demo store's settings, which all tests have, except for those given. */
const build = (settings: Record<string, string>) =>
  promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build'], {
    env: { ...process.env, ...settings },
  })

test.each([
  [{ VITE_SIGN_WORD: '', VITE_MAP_KEY: '', VITE_CASHIER_URL: '' }, ['VITE_SIGN_WORD', 'VITE_MAP_KEY']],
  [
    { VITE_BASE_URL: 'https://shop.example/', VITE_IMG_URL: 'https://pictures.example' },
    ['VITE_BASE_URL', 'VITE_IMG_URL'],
  ],
])('a build with %j stops and names what is missing or wrong', async (settings, named) => {
  const { stderr } = (await build(settings).catch((reason: unknown) => reason)) as { stderr: string }
  expect(stderr.match(/VITE_\w+/g)).toEqual(named)
})
