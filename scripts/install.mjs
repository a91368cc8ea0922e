// Installs what a fresh clone lacks, so that one command does everything.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

export const run = (command, ...args) =>
  execFileSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })

export function install() {
  if (!existsSync(root + 'node_modules/.package-lock.json')) run('npm', 'ci', '--no-audit', '--no-fund')
}
