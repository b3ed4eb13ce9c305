import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type Reporter, type TestSpecification } from 'vitest/node'
import app from './vite.config.ts'

// The tests run abroad, and so do their browsers: whoever forgets that the stores' day is China's soon learns it.
process.env.TZ = 'America/New_York'

function kindOf({ project, moduleId }: TestSpecification) {
  if (project.name !== 'screens') return 'rules'
  if (moduleId.endsWith('/every-route.screen.test.ts')) return 'longest'
  return /(troubles|steady)\.screen/.test(moduleId) ? 'waiting' : 'busy'
}

/**
 * First those that need no browser, while the app is being built. Then the longest, as Vitest itself has it once it
 * knows them, and after every third one that mostly waits.
 */
class KeepCoresBusy extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const sorted = await super.sort(files)
    const all = (kind: ReturnType<typeof kindOf>) => sorted.filter((file) => kindOf(file) === kind)
    const waiting = all('waiting')
    const mixed = all('busy').flatMap((file, index) => (index % 3 ? [file] : [...waiting.splice(0, 1), file]))
    return [...all('rules'), ...all('longest'), ...mixed, ...waiting]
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
      sequence: { sequencer: KeepCoresBusy },
      maxWorkers: '100%',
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
            pool: 'threads',
            include: ['**/*.test.ts'],
            exclude: ['**/*.screen.test.ts', '**/*.zones.test.ts', 'node_modules'],
          },
        },
        // Only a process can change its time zone, a thread can't.
        { extends: true, test: { name: 'zones', pool: 'forks', include: ['src/**/*.zones.test.ts'] } },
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
            // The first hook may wait for the build.
            hookTimeout: 180_000,
            expect: { poll: { timeout: 30_000 } },
          },
        },
      ],
    },
  }),
)
