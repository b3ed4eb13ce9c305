import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type Reporter, type TestSpecification } from 'vitest/node'
import app from './vite.config.ts'

/** The files with the most work, and those that mostly wait: whatever else runs at the end then keeps all cores busy. */
const LONGEST = ['/every-route.screen.test.ts', '/troubles.screen.test.ts']
function rank({ moduleId }: TestSpecification) {
  const place = LONGEST.findIndex((name) => moduleId.endsWith(name))
  return place < 0 ? LONGEST.length : place
}

/** Vitest itself begins with the longest only once an earlier run has shown which those are. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const sorted = await super.sort(files)
    return sorted.sort((a, b) => rank(a) - rank(b))
  }
}

/** Names at the end what passed only when it was tried again. */
const showRetries: Reporter = {
  onTestRunEnd(files) {
    const passed = files.flatMap((file) => [...file.children.allTests('passed')])
    for (const test of passed.filter((each) => each.diagnostic()?.flaky))
      console.warn(`Tried again: ${test.module.relativeModuleId} > ${test.fullName}`)
  },
}

export default mergeConfig(
  app,
  defineConfig({
    test: {
      sequence: { sequencer: LongestFirst },
      silent: 'passed-only',
      // A busy machine can starve a browser. `--retry 0` turns this off.
      retry: 2,
      reporters: ['default', showRetries],
      // The rules run beside the screen tests, whose browser keeps the machine busy.
      testTimeout: 30_000,
      // As in the app, a failure that the user was told of may go unhandled. So may what a test no longer waits for when
      // its page closes: the test itself has passed by then, or failed.
      onUnhandledError: ({ name, message }) =>
        name !== 'ReportedError' &&
        !/browser has been closed|has been disposed|while running route callback/.test(message),
      projects: [
        {
          extends: true,
          test: {
            name: 'rules',
            include: ['**/*.test.ts'],
            exclude: ['**/*.screen.test.ts', 'node_modules'],
          },
        },
        {
          extends: true,
          test: {
            name: 'screens',
            include: ['src/**/*.screen.test.ts'],
            globalSetup: 'tests/setup.ts',
            maxConcurrency: 3,
            isolate: false,
            // These drive a real browser, which a busy machine can starve.
            testTimeout: 180_000,
            hookTimeout: 60_000,
            expect: { poll: { timeout: 30_000 } },
          },
        },
      ],
    },
  }),
)
