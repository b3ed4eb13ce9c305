import { exec } from 'node:child_process'
import { promisify } from 'node:util'

/** The quick checks, side by side; only a failed one is heard. */
const CHECKS = ['typecheck', 'lint', 'format:check']

await Promise.all(
  CHECKS.map(async (check) => {
    try {
      await promisify(exec)(`npm run --silent ${check}`, { maxBuffer: Infinity })
      console.log(`${check}: ok`)
    } catch ({ stdout, stderr }) {
      console.error(`${check}: failed\n${stdout}${stderr}`)
      process.exitCode = 1
    }
  }),
)
