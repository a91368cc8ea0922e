// `npm run package -- 101` builds the app as version 101 and makes a signed resource package of it.
import { sign } from 'node:crypto'
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { install, root } from './install.mjs'
import { privateKey, publicKey } from './keys.mjs'

const [version] = process.argv.slice(2)
if (!/^[1-9]\d{0,8}$/.test(version)) {
  console.error('Which version? It is a whole number: npm run package -- 101')
  process.exit(1)
}

install()
const { build } = await import('vite')
const { zipSync } = await import('fflate')

/** The built app's files by their paths, without what belongs to its host, source maps and hidden files. */
async function buildApp() {
  Object.assign(process.env, { NODE_ENV: 'production', VITE_VERSION: version })
  const folder = mkdtempSync(join(tmpdir(), 'package-'))
  try {
    await build({ root, logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } })
    const paths = readdirSync(folder, { recursive: true })
      .filter(path => statSync(join(folder, path)).isFile() && !/^(config\.json|sw\.js)$|\.map$|^\.|[\\/]\./.test(path))
      .sort()
    return Object.fromEntries(paths.map(path => [path.replaceAll('\\', '/'), readFileSync(join(folder, path))]))
  } finally {
    rmSync(folder, { recursive: true })
  }
}

/** The zip with the signature of all its bytes as its comment; the comment's length is the last thing before it. */
function signed(zip) {
  const bytes = Buffer.from(zip)
  bytes.writeUInt16LE(64, bytes.length - 2)
  return Buffer.concat([bytes, sign('sha256', bytes, { key: privateKey(), dsaEncoding: 'ieee-p1363' })])
}

// `PACKAGES` names another folder.
const folder = process.env.PACKAGES || join(root, 'packages')
const file = join(folder, `${version}.zip`)
const zip = signed(zipSync(await buildApp(), { level: 9 }))
mkdirSync(folder, { recursive: true })
writeFileSync(file, zip)
console.log(`Package: ${file}
For config.json: "packageKey": "${publicKey()}"`)
