import { runnerImport } from 'vite'

const { module } = await runnerImport(new URL('screenshot-row.ts', import.meta.url).pathname)
await module.writeScreenshotRow('docs/screenshots.webp')
