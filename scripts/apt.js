import { execFileSync } from 'node:child_process'

export const run = (command, ...values) => execFileSync(command, values, { stdio: 'inherit' })

const isRoot = process.getuid?.() === 0
const apt = isRoot ? ['apt-get'] : ['sudo', 'apt-get']

/**
 * Installs packages on Debian and its relatives; throws on any other system. A machine's owner decides what goes on it:
 * outside CI only root installs, and anybody else gets the line to run.
 */
export function aptInstall(...packages) {
  const install = [...apt, 'install', '-y', '--no-install-recommends', ...packages]
  if (!isRoot && !process.env.CI) throw new Error(`On Debian or Ubuntu, run: ${install.join(' ')}`)
  run(...apt, 'update')
  run(...install)
}
