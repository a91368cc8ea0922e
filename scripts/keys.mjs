// The key pair that resource packages are signed with. The app installs only what is signed for the public key in its
// `config.json`, so whoever has the private key decides what runs on the phones.
import { createPrivateKey, createPublicKey, generateKeyPairSync } from 'node:crypto'
import { existsSync, linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'

const ownKey = fileURLToPath(new URL('../.local/package-key.pem', import.meta.url))

function makeOwnKey() {
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  mkdirSync(dirname(ownKey), { recursive: true })
  const made = `${ownKey}.${process.pid}`
  writeFileSync(made, privateKey.export({ type: 'pkcs8', format: 'pem' }), { mode: 0o600 })
  try {
    // A link never replaces a key that another process has just made.
    linkSync(made, ownKey)
  } catch (error) {
    if (error.code !== 'EEXIST') throw error
  } finally {
    rmSync(made)
  }
}

/** From the file that `PACKAGE_KEY` names, else this clone's own, made when first needed. */
export function privateKey() {
  const file = process.env.PACKAGE_KEY || ownKey
  if (file === ownKey && !existsSync(file)) makeOwnKey()
  const key = createPrivateKey(readFileSync(file))
  if (key.asymmetricKeyDetails?.namedCurve !== 'prime256v1') throw new Error(`${file} holds no P-256 key`)
  return key
}

/** As `packageKey` in `config.json` wants it. */
export const publicKey = () => createPublicKey(privateKey()).export({ type: 'spki', format: 'der' }).toString('base64')
