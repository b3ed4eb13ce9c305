import { execFileSync } from 'node:child_process'

export const run = (command, ...values) => execFileSync(command, values, { stdio: 'inherit' })

/** Installs packages on Debian and its relatives; throws on any other system. */
export function aptInstall(...packages) {
  const [first, ...rest] = process.getuid?.() === 0 ? ['apt-get'] : ['sudo', 'apt-get']
  run(first, ...rest, 'update')
  run(first, ...rest, 'install', '-y', '--no-install-recommends', ...packages)
}
