/*
 * Installs signed zip packages in a browser and checks which version of the app opens afterwards,
 * then tests downloads that succeed, break off or stall. `pack` builds and signs the bytes,
 * `install` passes them on with a public key, and `opened` loads the app in a frame and reads its
 * text. Before each test a package with the page 'earlier' is installed, so a refused package can
 * be told by that word still showing. Caches are deleted after each test, while the key pair and
 * the service worker serve the whole run.
 */
import { zipSync } from 'fflate'
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { download } from '../src/platform/download'
import { folder } from '../src/platform/files'
import { installPackage } from '../src/platform/packages'

const utf8 = (text: string) => new TextEncoder().encode(text)
const keyPair = () => crypto.subtle.generateKey({ name: 'ECDSA', namedCurve: 'P-256' }, true, ['sign', 'verify'])
const keys = await keyPair()
/**
 * The public key is handed over as base64 text of its SPKI bytes.
 */
const publicKey = btoa(String.fromCharCode(...new Uint8Array(await crypto.subtle.exportKey('spki', keys.publicKey))))

/**
 * The result is the zip followed by its signature. For P-256, Web Crypto returns a signature of
 * exactly 64 bytes, so the boundary lies 64 bytes before the end.
 */
async function pack(files: Record<string, string | Uint8Array>, key = keys.privateKey) {
  const contents = Object.entries(files).map(([path, data]) => [path, typeof data === 'string' ? utf8(data) : data])
  const zip = zipSync(Object.fromEntries(contents)) as Uint8Array<ArrayBuffer>
  // A zip ends with the two-byte length of its comment, low byte first. Setting it to 64 declares
  // the appended signature as that comment, so the whole stays a valid zip. This must happen
  // before signing, because the signature covers this byte too.
  zip[zip.length - 2] = 64
  const signature = await crypto.subtle.sign({ name: 'ECDSA', hash: 'SHA-256' }, key, zip)
  return new Uint8Array([...zip, ...new Uint8Array(signature)])
}

/** `at` counts from the end where it is negative. */
async function changed(at: number) {
  const data = await pack(page)
  // XOR with 1 flips one bit, so the byte differs whatever it held. At -1 that hits the signature;
  // at -70 it hits the zip, six bytes before the signature starts.
  data[at < 0 ? data.length + at : at] ^= 1
  return data
}

const install = (data: Uint8Array, key = publicKey) => installPackage(new Blob([data as Uint8Array<ArrayBuffer>]), key)

/** What a window shows that opens the app now. */
async function opened() {
  const frame = document.createElement('iframe')
  frame.src = '/?from=home'
  // The handler is set before the frame is attached, since attaching starts the loading. The text
  // is read before the frame is removed, because its document is gone afterwards.
  const loaded = new Promise(resolve => (frame.onload = resolve))
  document.body.append(frame)
  await loaded
  const text = frame.contentDocument!.body.textContent
  frame.remove()
  return text
}

// The page of the tests lies in a folder of its own, the app doesn't.
const base = document.createElement('base')
base.href = '/'

beforeEach(async () => {
  // The base goes in before the install, so relative addresses already resolve against the root
  // there.
  document.head.append(base)
  await install(await pack({ 'index.html': 'earlier' }))
})

afterEach(async () => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  base.remove()
  // A cache left behind could be what the next test opens.
  for (const name of await caches.keys()) await caches.delete(name)
})

// Not after each test: a page waits for its first worker only.
afterAll(async () => {
  for (const registration of await navigator.serviceWorker.getRegistrations()) await registration.unregister()
})

test('an installed package is what opens next, and its files are found', async () => {
  expect(await opened()).toBe('earlier')
  // The page has no text of its own. 'later' appears only if the script is found in the package as
  // well.
  await install(await pack({ 'index.html': '<script src="assets/app.js"></script>', 'assets/app.js': 'document.write("later")' }))
  expect(await opened()).toContain('later')
})

const page = { 'index.html': 'bad' }
// Paths that leave the app's folder, however they are read, and what belongs to the host.
const foreign = ['../a.js', 'a/%2e%2e/%2e%2e/a.js', '..\\a.js', '/a.js', 'https://host/a.js', 'config.json', 'sw.js']

/**
 * `make` is a function so that a package is built when its test runs, not when the table is read.
 */
type Refusal = [kind: string, code: number, make: () => Promise<Uint8Array>]
// Code 3 is expected where the signature doesn't fit the bytes, code 4 where a well signed package
// has unacceptable contents. The oversized file has 65 << 20 = 68,157,440 zero bytes, which
// compress to very little, so its size shows only on unpacking.
test.each<Refusal>([
  ['cut off', 3, async () => (await pack(page)).slice(0, -30)],
  ['not a package', 3, async () => utf8('<h1>404</h1>')],
  ['unsigned', 3, async () => zipSync({ 'index.html': utf8('bad') })],
  ['signed with another key', 3, async () => pack(page, (await keyPair()).privateKey)],
  ...[0, 45, -70, -1].map((at): Refusal => [`changed in byte ${at}`, 3, () => changed(at)]),
  ['too large when unpacked', 4, () => pack({ ...page, 'more.js': new Uint8Array(65 << 20) })],
  ['without a page', 4, () => pack({ 'app.js': '' })],
  ...foreign.map((path): Refusal => [`with ${path}`, 4, () => pack({ ...page, [path]: '' })]),
])('a package %s is refused, and the earlier version stays', async (_, code, make) => {
  await expect(install(await make())).rejects.toMatchObject({ code })
  expect(await opened()).toBe('earlier')
})

test.each(['', 'no key'])('with "%s" as the public key nothing is installed', async key => {
  // The package is correctly signed, so the refusal comes from the key alone and has its own code.
  await expect(install(await pack(page), key)).rejects.toMatchObject({ code: 2 })
})

test('a phone that runs out of space keeps the earlier version, and nothing of the new one', async () => {
  const before = await caches.keys()
  // The real method is saved before the spy replaces it; the replacement would otherwise call
  // itself without end.
  const put = Cache.prototype.put
  vi.spyOn(Cache.prototype, 'put').mockImplementation(function (this: Cache, request, response) {
    // Only the last file fails, so others may already be written. The unchanged list of caches
    // below shows that a half-filled one is not left over.
    return String(request).endsWith('last.js')
      ? Promise.reject(new DOMException('', 'QuotaExceededError'))
      : put.call(this, request, response)
  })
  await expect(install(await pack({ ...page, 'last.js': '' }))).rejects.toMatchObject({ code: 5 })
  expect(await opened()).toBe('earlier')
  expect(await caches.keys()).toEqual(before)
})

test('a download reports its progress, and nothing of an earlier one stays', async () => {
  const directory = await folder('update')
  const earlier = await directory.getFileHandle('earlier', { create: true })
  const progress = vi.fn()
  const { status, file } = await download(URL.createObjectURL(new Blob(['short'])), 'update', progress)
  expect([status, await file?.text()]).toEqual([200, 'short'])
  expect(progress).toHaveBeenLastCalledWith({ downloadedSize: 5, totalSize: 5 })
  await expect(earlier.getFile()).rejects.toThrow()
})

const cutShort = () => {
  let chunks = 0
  // The first pull delivers two bytes and the second fails, so the connection breaks after the
  // response has begun.
  return new ReadableStream({ pull: rest => (chunks++ ? rest.error(new TypeError('network error')) : rest.enqueue(utf8('PK'))) })
}

test.each<[string, () => Promise<Response>, number]>([
  ['without a network', () => Promise.reject(new TypeError('Failed to fetch')), 0],
  ['cut short', async () => new Response(cutShort()), 0],
  ['of a missing file', async () => new Response('no such file', { status: 404 }), 404],
])('a download %s has a status and no file', async (_, answer, status) => {
  vi.spyOn(window, 'fetch').mockImplementation(answer)
  // The broken body gives status 0 although its response began with 200. `toEqual` ignores
  // undefined members, so a `file` that is undefined passes as well.
  expect(await download('101.zip', 'update', () => {})).toEqual({ status })
})

test('a download that stands still is given up', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The stream delivers one chunk and never closes, so without a time limit the download would
  // wait for ever.
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response(new ReadableStream({ start: rest => rest.enqueue(utf8('PK')) })))
  const progress = vi.fn()
  const downloaded = download('101.zip', 'update', progress)
  // The clock moves only after the first chunk has been reported, so the 30 seconds are a
  // standstill in the middle of a download.
  await vi.waitUntil(() => progress.mock.calls.length)
  vi.advanceTimersByTime(30_000)
  expect(await downloaded).toEqual({ status: 0 })
})

test('where files can’t be written a download stays in memory', async () => {
  const { createWritable } = FileSystemFileHandle.prototype
  Reflect.deleteProperty(FileSystemFileHandle.prototype, 'createWritable')
  const { file } = await download(URL.createObjectURL(new Blob(['short'])), 'update', () => {})
  // The method is put back before the assertion, so a failed expectation can't leave it missing
  // for later tests.
  FileSystemFileHandle.prototype.createWritable = createWritable
  expect(await file?.text()).toBe('short')
})
