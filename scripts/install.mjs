// Installs what a fresh clone lacks, so that one command does everything.
import { execFileSync } from 'node:child_process'
import { statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

/**
 * Ends with a separator, so file names can be appended directly.
 */
export const root = fileURLToPath(new URL('..', import.meta.url))

/**
 * Throws when the command fails. Windows needs a shell, because npm is a script there.
 */
export const run = (command, ...args) =>
  execFileSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })

/**
 * A missing file counts as 0, older than any other, so a clone without `node_modules` gets
 * installed.
 */
const changed = file => statSync(root + file, { throwIfNoEntry: false })?.mtimeMs ?? 0

export function install() {
  if (changed('node_modules/.package-lock.json') < changed('package-lock.json'))
    run('npm', 'ci', '--include=dev', '--no-audit', '--no-fund')
}

// Only when started directly, not when imported.
if (process.argv[1] === fileURLToPath(import.meta.url)) install()
