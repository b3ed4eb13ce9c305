import { runnerImport } from 'vite'

const { module } = await runnerImport('./bench/measure.ts')
await module.measure(process.argv.slice(2))
