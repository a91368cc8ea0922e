// Finds the browser that the tests run in; where the machine has none, it is installed.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { run } from './install.mjs'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** The file of a Chromium: named by `CHROMIUM`, on the path, or installed by Playwright. */
export async function chromium() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const files = [process.env.CHROMIUM, ...names.flatMap(name => folders.map(folder => join(folder, name)))]
  const own = (await import('playwright')).chromium.executablePath()
  return [...files, own].find(file => file && existsSync(file))
}

export async function installChromium() {
  if (await chromium()) return
  try {
    execFileSync('apt-get', ['--version'], { stdio: 'ignore' })
    run('apt-get', 'update')
    run('apt-get', 'install', '-y', 'chromium', 'fonts-noto-cjk')
  } catch {
    run('npx', 'playwright', 'install', 'chromium')
  }
}
