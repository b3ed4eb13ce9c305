// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

const LINK = 'yuexuan://pages/micro-page/index?id=7'

/** Starts the app, as a reload does. */
async function start() {
  vi.resetModules()
  const launch = await import('./launch')
  await launch.takeLaunchArguments()
  return launch
}

test('a reload names the link again until its page has opened', async () => {
  window.history.replaceState(null, '', `/?arguments=${encodeURIComponent(LINK)}`)
  expect((await start()).getLaunchArguments()).toBe(LINK)
  const { getLaunchArguments, clearLaunchArguments } = await start()
  expect(getLaunchArguments()).toBe(LINK)
  clearLaunchArguments()
  expect(getLaunchArguments()).toBe('')
  expect((await start()).getLaunchArguments()).toBe('')
})
