import { empty, folder as open } from './files'

interface Progress {
  downloadedSize: number
  /** 0 while nobody knows. */
  totalSize: number
}

/** `status` is the server's, or 0 when the download didn't come to its end; only a whole one has a file. */
interface Download {
  status: number
  file?: Blob
}

/** Downloads into a folder of the app's private file area, in place of whatever was there. */
export async function download(url: string, folder: string, onProgress: (progress: Progress) => void): Promise<Download> {
  // A download may take long, but not stand still.
  const stop = new AbortController()
  let timer = 0
  const goOn = () => {
    clearTimeout(timer)
    timer = window.setTimeout(() => stop.abort(new Error('stands still')), 30_000)
  }
  try {
    const directory = await open(folder)
    await empty(directory)
    goOn()
    // The file is the copy to keep; a second one in the browser's cache would only take room, or be an outdated one.
    const { ok, status, headers, body } = await fetch(url, { cache: 'no-store', signal: stop.signal })
    if (!ok) return { status }

    // The length of a compressed answer isn't that of the file.
    const totalSize = headers.has('Content-Encoding') ? 0 : Number(headers.get('Content-Length'))
    let downloadedSize = 0
    const counted = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(chunk, rest) {
        goOn()
        downloadedSize += chunk.length
        onProgress({ downloadedSize, totalSize })
        rest.enqueue(chunk)
      },
    })
    const content = body!.pipeThrough(counted, { signal: stop.signal })
    const file = await directory.getFileHandle('download', { create: true })
    // Some phones let a page read their files and not write them: there it stays in memory.
    if (!('createWritable' in file)) return { status, file: await new Response(content).blob() }
    await content.pipeTo(await file.createWritable())
    return { status, file: await file.getFile() }
  } catch (error) {
    console.warn('download', url, error)
    return { status: 0 }
  } finally {
    clearTimeout(timer)
  }
}
