import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import { codeSplitting, favouredPages, START } from './build/chunks.ts'
import { compileHint } from './build/compile-hint.ts'
import { demoStore } from './build/demo-store.ts'
import { eagerImport } from './build/eager-import.ts'
import { earlyFiles } from './build/early-pages.ts'
import { linkPreload } from './build/link-preload.ts'
import { rpxUnits } from './build/rpx.ts'
import { settings } from './build/settings.ts'

export default defineConfig({
  plugins: [
    vue({ features: { optionsAPI: false } }),
    demoStore(),
    compileHint,
    eagerImport,
    earlyFiles,
    favouredPages,
    linkPreload,
    settings,
  ],
  resolve: {
    alias: {
      '@': fileURLToPath(new URL('src', import.meta.url)),
      '@demo': fileURLToPath(new URL('demo', import.meta.url)),
    },
  },
  css: { postcss: { plugins: [rpxUnits] } },
  build: {
    target: ['chrome111', 'safari16.4'],
    modulePreload: {
      polyfill: false,
      // The start would otherwise list every file of every block and dialog, which slows each launch.
      resolveDependencies: (_file, files, { hostId }) => (hostId.includes(`/${START}-`) ? [] : files),
    },
    // Tests and measurements build the workshop's page as well.
    rolldownOptions: {
      input: process.env.SHOP_PAGES?.split(',') ?? 'index.html',
      // The start's own file tells where some sixty style sheets are, so their names are short.
      output: {
        codeSplitting,
        assetFileNames: 'assets/[hash:6][extname]',
      },
      // Drops the plug-ins that Capacitor registers for browsers and the app never calls.
      treeshake: { manualPureFunctions: ['registerPlugin'] },
    },
  },
  test: {
    silent: 'passed-only',
    // The rules run beside the screen tests, whose browser keeps the machine busy.
    testTimeout: 30_000,
    // As in the app, a failure that the user was told of may go unhandled. So may what a test no longer waits for when
    // its page closes: the test itself has passed by then, or failed.
    onUnhandledError: ({ name, message }) =>
      name !== 'ReportedError' && !/browser has been closed|while running route callback/.test(message),
    projects: [
      {
        extends: true,
        test: { name: 'rules', include: ['**/*.test.ts'], exclude: ['**/*.screen.test.ts', 'node_modules'] },
      },
      {
        extends: true,
        test: {
          name: 'screens',
          include: ['src/**/*.screen.test.ts'],
          globalSetup: 'tests/setup.ts',
          maxConcurrency: 2,
          // These drive a real browser, which a busy machine can starve.
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
})
