import { runnerImport } from 'vite'

const { module } = await runnerImport('./scripts/screenshot-row.ts')
await module.writeScreenshotRow('docs/screenshots.webp')
