// Resource packages: a newer build of the app as a zip, whose comment is the signature of every byte before it.
// An installed one lies in a cache of its own, from which `sw.js` serves it. The cache `packages` says which one
// that is, by a single entry that changes last: until then, and whatever fails before, the running version stays.
import { unzipSync } from 'fflate'

const reasons = {
  1: '当前环境不支持安装更新，请使用 HTTPS 地址访问',
  2: '未配置有效的更新公钥',
  3: '更新包已损坏或签名无效',
  4: '更新包内容有误',
  5: '更新包保存失败',
}

class PackageError extends Error {
  constructor(
    readonly code: keyof typeof reasons,
    cause?: unknown,
  ) {
    super(reasons[code], { cause })
  }
}

type Bytes = Uint8Array<ArrayBuffer>
type Files = Map<string, Bytes>

/** Packages are installed only where the browser lets the app serve itself. */
export function checkPlace() {
  if (!navigator.serviceWorker) throw new PackageError(1)
}

/** Installs a package that is whole and signed for the key; `restart` then runs it. Refuses others with a `PackageError`. */
export async function installPackage(file: Blob, publicKey: string): Promise<void> {
  checkPlace()
  const key = await step(2, () => readKey(publicKey))
  const bytes = await step(3, () => readSigned(file, key))
  const files = await step(4, async () => unpack(bytes))
  await step(5, () => store(files))
}

export const restart = () => location.reload()

/** Whatever goes wrong in a step has the step's reason. */
async function step<T>(code: keyof typeof reasons, job: () => Promise<T>): Promise<T> {
  try {
    return await job()
  } catch (error) {
    throw new PackageError(code, error)
  }
}

function readKey(text: string) {
  const bytes = Uint8Array.from(atob(text), character => character.charCodeAt(0))
  return crypto.subtle.importKey('spki', bytes, { name: 'ECDSA', namedCurve: 'P-256' }, false, ['verify'])
}

/** Many times the app's size, and still no trouble for a phone. */
const sizeLimit = 64 * 1024 * 1024

async function readSigned(file: Blob, key: CryptoKey): Promise<Bytes> {
  if (file.size > sizeLimit) throw new Error('too large')
  const bytes = new Uint8Array(await file.arrayBuffer())
  const algorithm = { name: 'ECDSA', hash: 'SHA-256' }
  if (!(await crypto.subtle.verify(algorithm, key, bytes.subarray(-64), bytes.subarray(0, -64))))
    throw new Error('damaged, or not signed for this key')
  return bytes
}

function unpack(bytes: Bytes): Files {
  let size = 0
  const files = unzipSync(bytes, {
    filter({ name, originalSize }) {
      size += originalSize
      if (size > sizeLimit || !isPlain(name)) throw new Error(`too large or misplaced: ${name}`)
      return true
    },
  })
  if (!files['index.html']) throw new Error('no page')
  return new Map(Object.entries(files as Record<string, Bytes>))
}

/** Whether a path stays within the app's folder, however it is read, and leaves alone what belongs to the host. */
const isPlain = (path: string) =>
  path.split('/').every(name => /^[\p{L}\p{N}_-][\p{L}\p{N}_.@-]*$/u.test(name)) && !['sw.js', 'config.json'].includes(path)

async function store(files: Files) {
  const { scope } = await navigator.serviceWorker.register('sw.js')
  await navigator.serviceWorker.ready

  const pointers = await caches.open('packages')
  const active = async () => (await pointers.match(scope))?.text()
  const running = await active()
  try {
    const name = `${scope}#${crypto.randomUUID()}`
    const cache = await caches.open(name)
    await Promise.all([...files].map(([path, data]) => cache.put(scope + path, respond(path, data))))
    await pointers.put(scope, new Response(name))
  } finally {
    // Until they restart, windows still load screens of the version that they run.
    const kept = [running, await active()]
    for (const name of await caches.keys()) if (name.startsWith(`${scope}#`) && !kept.includes(name)) await caches.delete(name)
  }
}

/** The types without which browsers refuse a file; pictures and fonts they know by their content. */
const types: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
  svg: 'image/svg+xml',
}

function respond(path: string, data: Bytes) {
  const type = types[path.split('.').pop()!]
  return new Response(data, { headers: type ? { 'Content-Type': type } : {} })
}
