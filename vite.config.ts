import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { codeSplitting, favouredPages, START } from './build/chunks.ts'
import { compileHint } from './build/compile-hint.ts'
import { demoStore } from './build/demo-store.ts'
import { eagerImport } from './build/eager-import.ts'
import { earlyFiles } from './build/early-pages.ts'
import { firstScript } from './build/first-script.ts'
import { importAgain } from './build/import-again.ts'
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
    firstScript(),
    importAgain,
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
    // Most dependencies ask to be published with their licence.
    license: { fileName: 'licenses.md' },
    target: ['chrome99', 'safari16.4'],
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
})
