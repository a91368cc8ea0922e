// The one secret that the app remembers, encrypted with a key that the browser keeps and never hands out.
// Without a secure origin there is no such key, and nothing is remembered.

const open = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('credentials', 1)
    request.onupgradeneeded = () => request.result.createObjectStore('items')
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function items<T>(mode: IDBTransactionMode, use: (store: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  const database = await open()
  try {
    return await new Promise<T>((resolve, reject) => {
      const transaction = database.transaction('items', mode)
      const request = use(transaction.objectStore('items'))
      transaction.oncomplete = () => resolve(request.result)
      transaction.onabort = transaction.onerror = () => reject(transaction.error)
    })
  } finally {
    database.close()
  }
}

/** Changes follow one another, so that a sign-out right after a sign-in leaves nothing behind. */
let last: Promise<unknown> = Promise.resolve()
function inTurn<T>(job: () => Promise<T>, otherwise: T): Promise<T> {
  const done = last.then(job).catch(error => {
    console.warn('credential store', error)
    return otherwise
  })
  last = done
  return done
}

export const credentials = {
  save: (secret: string) =>
    inTurn<unknown>(async () => {
      const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(secret))
      await items('readwrite', store => store.put({ key, iv, data }, 'password'))
    }, undefined),

  /** Empty when nothing is remembered. */
  read: () =>
    inTurn(async () => {
      const kept = await items('readonly', store => store.get('password'))
      if (!kept) return ''
      return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv: kept.iv }, kept.key, kept.data))
    }, ''),

  remove: () => inTurn<unknown>(() => items('readwrite', store => store.delete('password')), undefined),
}
