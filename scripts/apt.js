import { execFileSync } from 'node:child_process'

export const run = (command, ...values) => execFileSync(command, values, { stdio: 'inherit' })

export const isRoot = process.getuid?.() === 0
const apt = isRoot ? ['apt-get'] : ['sudo', 'apt-get']

/**
 * Installs packages on Debian and its relatives; throws on any other system. Outside CI it only installs for root.
 * Other users are shown the command instead, so that nothing is installed on their machine without their consent.
 */
export function aptInstall(...packages) {
  const install = [...apt, 'install', '-y', '--no-install-recommends', ...packages]
  if (!isRoot && !process.env.CI) throw new Error(`On Debian or Ubuntu, run: ${install.join(' ')}`)
  run(...apt, 'update')
  run(...install)
}
