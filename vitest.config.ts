import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type Reporter, type TestSpecification } from 'vitest/node'
import app from './vite.config.ts'

// All tests run in another time zone, so that they fail if code uses the phone's time instead of the stores' (China's).
process.env.TZ = 'America/New_York'

function kindOf({ project, moduleId }: TestSpecification) {
  if (project.name !== 'screens') return 'rules'
  if (moduleId.endsWith('/every-route.screen.test.ts')) return 'longest'
  return /(troubles|steady)\.screen/.test(moduleId) ? 'waiting' : 'busy'
}

/**
 * Runs the tests without a browser first, while the app is being built. Then the longest file, and the others in
 * Vitest's own order, but with one that mostly waits after every third.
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

/** Lists the tests at the end that passed only after a retry. */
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
      // Node 25 and later have a `localStorage` of their own, which would stay in place of happy-dom's.
      execArgv: 'localStorage' in globalThis ? ['--no-webstorage'] : [],
      silent: 'passed-only',
      reporters: ['default', showRetries],
      // The rules run beside the screen tests, whose browser keeps the machine busy.
      testTimeout: 30_000,
      // As in the app, a failure that the user was told of needs no `catch`. The other errors come from code that
      // was still running when its test had ended and the browser closed.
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
            // These drive a real browser, which may be too slow on a busy machine. `--retry 0` turns this off.
            retry: 2,
            testTimeout: 180_000,
            // The first hook waits until the app is built.
            hookTimeout: 180_000,
            expect: { poll: { timeout: 30_000 } },
          },
        },
      ],
    },
  }),
)
