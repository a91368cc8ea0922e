// Serves the resource package that `src/platform/packages.ts` installed, in place of the files that the host has.
// What the package lacks comes from the network, and so does everything while none is installed.

const { scope } = registration
const hostsOwn = [scope + 'config.json', scope + 'sw.js']

addEventListener('install', () => skipWaiting())

addEventListener('fetch', event => {
  const { method, url } = event.request
  const { origin, pathname } = new URL(url)
  const file = origin + pathname
  if (method !== 'GET' || !file.startsWith(scope) || hostsOwn.includes(file)) return
  event.respondWith(answer(event.request, file === scope ? scope + 'index.html' : file))
})

async function answer(request, file) {
  const found = await installed(file).catch(error => console.warn('installed package', error))
  return found ?? fetch(request)
}

async function installed(file) {
  const active = await caches.match(scope, { cacheName: 'packages' })
  if (!active) return undefined
  // A window that hasn't restarted yet may ask for a file of the version before.
  return (await caches.match(file, { cacheName: await active.text() })) ?? caches.match(file)
}
