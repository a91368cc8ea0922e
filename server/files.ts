// Sends files as any web server does.
import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, resolve, sep } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { createGzip } from 'node:zlib'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.zip': 'application/zip',
}

/** Whether there was such a file. A folder stands for its `index.html`; nothing outside of `folder` is ever sent. */
export async function sendFile(
  folder: string,
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  const root = resolve(folder)
  const file = resolve(root, '.' + path + (path.endsWith('/') ? 'index.html' : ''))
  if (!file.startsWith(root + sep) || file.includes('\0')) return false
  const found = await stat(file).catch(() => undefined)
  if (!found?.isFile()) return false

  const type = types[extname(file)] ?? 'application/octet-stream'
  const text = /^text|json|svg/.test(type)
  const zipped = text && /\bgzip\b/.test(String(request.headers['accept-encoding']))
  response.writeHead(200, {
    'content-type': type,
    // Built assets are named by their content, everything else may change under its name.
    'cache-control': path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
    ...(text && { vary: 'accept-encoding' }),
    ...(zipped ? { 'content-encoding': 'gzip' } : { 'content-length': found.size }),
  })
  if (request.method === 'HEAD') response.end()
  else if (zipped) await pipeline(createReadStream(file), createGzip(), response)
  else await pipeline(createReadStream(file), response)
  return true
}
