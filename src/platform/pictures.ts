// Photographs: taken with the camera or chosen among those that the phone has, and made small enough to travel.

/** Nothing when the user takes none. */
export function choosePictures(from: 'camera' | 'album'): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: from === 'album', hidden: true })
  if (from === 'camera') input.capture = 'environment'
  document.body.append(input)
  return new Promise(resolve => {
    const done = () => {
      input.remove()
      resolve([...input.files!])
    }
    input.addEventListener('change', done)
    input.addEventListener('cancel', done)
    input.click()
  })
}

/** So many pixels on the longer side keep the small print of a receipt readable. */
const longest = 1600

/** The picture as the text of a JPEG's address, upright and on white. What is no picture fails. */
export async function shrink(file: Blob): Promise<string> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, longest / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return canvas.toDataURL('image/jpeg', 0.75)
}

/** The picture behind an address, unchanged, as the text of an address that holds it; nothing when it doesn't come. */
export async function fetchPicture(address: string): Promise<string | undefined> {
  try {
    const answer = await fetch(address, { signal: AbortSignal.timeout(30_000) })
    if (!answer.ok) throw new Error(String(answer.status))
    const file = await answer.blob()
    // In its place a page may come that asks to sign in. Whether this phone can draw it says nothing: a receipt may be a PDF.
    if (!file.size || /^text|json/.test(file.type)) throw new Error(`no picture: ${file.type}`)
    return await new Promise((resolve, reject) => {
      const reader = new FileReader()
      reader.onload = () => resolve(String(reader.result))
      reader.onerror = reject
      reader.readAsDataURL(file)
    })
  } catch (error) {
    console.warn(address, error)
    return undefined
  }
}
