// The practice company on the web: the directory service at the origin's root, the ERP server under /erp,
// and, with `serve`, the built app beside them.
import { readdir } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { extname } from 'node:path'
import type { TLSSocket } from 'node:tls'
import { createCompany } from './company'
import { sendFile } from './files'
import { screens } from './screens'
import type { Params, ServerAnswer } from './wire'

export { accounts } from './world/people'

interface Options {
  /** The public key that resource packages are signed for. */
  packageKey?: string
  /** Holds resource packages, named by their version: `101.zip`. */
  packagesFolder?: string
}

/** A week of photographed receipts comes at once. */
const biggest = 32 * 1024 * 1024

/** What photographs are. Nothing else that a form sends is ever given back, be it a page or a script. */
const pictures: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.webp': 'image/webp',
}

/** What was asked for; undefined when it is no address. */
function addressOf({ url = '/' }: IncomingMessage): string | undefined {
  try {
    return decodeURIComponent(new URL(url, 'http://app').pathname)
  } catch {
    return undefined
  }
}

/** What was posted; undefined when it is no JSON object. */
async function body(request: IncomingMessage): Promise<Params | undefined> {
  const parts: Buffer[] = []
  let size = 0
  for await (const part of request) {
    size += part.length
    if (size <= biggest) parts.push(part)
  }
  try {
    const sent = JSON.parse(size > biggest ? '' : Buffer.concat(parts).toString())
    return sent && typeof sent === 'object' && !Array.isArray(sent) ? sent : undefined
  } catch {
    return undefined
  }
}

function send(response: ServerResponse, status: number, answer: unknown) {
  const text = JSON.stringify(answer)
  response.writeHead(status, {
    'content-type': 'application/json; charset=utf-8',
    'content-length': Buffer.byteLength(text),
    'cache-control': 'no-store',
  })
  response.end(text)
}

const originOf = ({ headers, socket }: IncomingMessage) =>
  `${headers['x-forwarded-proto'] ?? ((socket as TLSSocket).encrypted ? 'https' : 'http')}://${headers.host}`

/** Answers what is meant for the practice company, and says whether it was. */
function createPractice({ packageKey = '', packagesFolder }: Options = {}) {
  const company = createCompany(screens)

  async function newestPackage(origin: string) {
    const files = packagesFolder ? await readdir(packagesFolder).catch(() => []) : []
    const versions = files.filter(name => /^\d+\.zip$/.test(name)).map(name => parseInt(name))
    const Version = Math.max(...versions)
    return versions.length ? { Version, DownloadLink: `${origin}/packages/${Version}.zip` } : {}
  }

  /** The company doesn't know where on the web it is. */
  async function ask(path: string, params: Params, origin: string): Promise<ServerAnswer> {
    const answer = company.answer(path.replace(/^\/erp(?=\/)/, ''), params)
    if (answer.code !== 200) return answer
    const [row] = path.startsWith('/erp') ? [] : (answer.data as Params[])
    if (path === '/getUrl') row.RequestURL = `${origin}${row.RequestURL}`
    if (path === '/getVersion') Object.assign(row, await newestPackage(origin))
    return answer
  }

  return async function practice(path: string, request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    if (path === '/config.json') {
      send(response, 200, { directory: '', packageKey })
      return true
    }
    if (packagesFolder && path.startsWith('/packages/')) {
      return sendFile(packagesFolder, path.slice('/packages'.length), request, response)
    }
    const [, name = ''] = /^\/erp\/public\/IMAGE\/(.+)/.exec(path) ?? []
    const type = pictures[extname(name)]
    const picture = type && company.picture(name)
    if (picture) {
      response.writeHead(200, {
        'content-type': type,
        'x-content-type-options': 'nosniff',
        'cache-control': 'max-age=31536000, immutable',
      })
      response.end(Buffer.from(picture, 'base64'))
      return true
    }
    if (!/^\/(getUrl$|getVersion$|erp\/)/.test(path)) return false

    const params = request.method === 'POST' ? await body(request) : undefined
    if (!params) {
      send(response, 400, { code: 400, message: '请求不是 JSON' })
      return true
    }
    try {
      send(response, 200, await ask(path, params, originOf(request)))
    } catch (error) {
      console.error(path, error)
      send(response, 500, { code: 500, message: '服务器错误' })
    }
    return true
  }
}

/** Serves the built app in `folder` together with the practice company. */
export function serve({ port, folder, ...options }: Options & { port: number; folder: string }): Promise<Server> {
  const practice = createPractice(options)
  const server = createServer(async (request, response) => {
    try {
      const path = addressOf(request)
      if (path === undefined) return send(response, 400, { code: 400, message: '地址无效' })
      if ((await practice(path, request, response)) || (await sendFile(folder, path, request, response))) return
      response.writeHead(404).end()
    } catch (error) {
      // A phone that went away in the middle of an answer is nobody's fault.
      if (request.errored) return
      if (!response.headersSent) response.writeHead(400)
      response.end()
      console.warn(request.url, error)
    }
  })
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, () => resolve(server))
  })
}
