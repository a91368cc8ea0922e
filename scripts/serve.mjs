// Builds the app and serves it together with the practice company.
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { root } from './install.mjs'
import { publicKey } from './keys.mjs'

/** `folder` gets what is built, and has the resource packages that are announced in its `packages`. */
export async function buildAndServe(port, folder = root) {
  // Tests, too, get the app as it is shipped.
  process.env.NODE_ENV = 'production'
  const { build } = await import('vite')
  const [app, server, packagesFolder] = ['dist', 'build', 'packages'].map(name => join(folder, name))
  const into = outDir => ({ outDir, emptyOutDir: true })
  await build({ root, logLevel: 'warn', build: into(app) })
  await build({ root, logLevel: 'warn', build: { ...into(server), ssr: 'server/main.ts', copyPublicDir: false } })
  const { serve } = await import(pathToFileURL(join(server, 'main.js')))
  return serve({ port, folder: app, packagesFolder, packageKey: publicKey() })
}
