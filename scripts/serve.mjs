// Builds the app and serves it together with the practice company.
import { root } from './install.mjs'
import { publicKey } from './keys.mjs'

export async function buildAndServe(port) {
  const { build } = await import('vite')
  const quiet = { root, logLevel: 'warn' }
  await build(quiet)
  await build({ ...quiet, build: { ssr: 'server/main.ts', outDir: 'build', copyPublicDir: false } })
  const { serve } = await import('../build/main.js')
  return serve({ port, folder: root + 'dist', packagesFolder: root + 'packages', packageKey: publicKey() })
}
