// Builds the app and serves it together with the practice company.
import { install, root } from './install.mjs'

install()
const { build } = await import('vite')
const quiet = { root, logLevel: 'warn' }
await build(quiet)
await build({ ...quiet, build: { ssr: 'server/main.ts', outDir: 'build', copyPublicDir: false } })

const { serve } = await import('../build/main.js')
const { publicKey } = await import('./keys.mjs')
const port = Number(process.env.PORT ?? 8080)
await serve({ port, folder: root + 'dist', packagesFolder: root + 'packages', packageKey: await publicKey() })
console.log(`
  http://localhost:${port}

  销售员 demo / demo123    经理 boss / boss123
`)
