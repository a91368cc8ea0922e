// Everything that must hold before a change lands: types, style, and behaviour in a real browser.
import { installChromium } from './chromium.mjs'
import { install, run } from './install.mjs'

install()
await installChromium()
try {
  run('npm', 'run', '--silent', 'types')
  run('npm', 'run', '--silent', 'lint')
  run('npx', 'vitest', 'run')
} catch {
  // What failed has said so.
  process.exit(1)
}
