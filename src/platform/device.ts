// What the phone is. A browser tells no serial number, so the app names the phone itself, once.
import { flagStorage } from './store'

function uuid(): string {
  const known = flagStorage.getItem('device')
  if (typeof known === 'string' && known) return known
  const made = [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')
  flagStorage.setItem('device', undefined, made)
  return made
}

export const os = /Android/i.test(navigator.userAgent)
  ? 'Android'
  : /iPhone|iPad|iPod/i.test(navigator.userAgent)
    ? 'iOS'
    : 'other'

/** What stands in the user agent's first brackets: "Linux; Android 14; Pixel 7 Build/UQ1A", "iPhone; CPU iPhone OS 17_5 like Mac OS X". */
function described(): string | undefined {
  const parts = /\(([^)]*)\)/.exec(navigator.userAgent)?.[1]?.split(/; */) ?? []
  return os === 'iOS' ? parts[0] : parts.findLast(part => !/^(rv:|Mobile$|wv$)/.test(part))?.replace(/ Build\/.*/, '')
}

/** Newer browsers hide the model in the user agent's text and tell it when asked. */
async function model(): Promise<string> {
  const hints = (navigator as { userAgentData?: { getHighEntropyValues(names: string[]): Promise<{ model?: string }> } })
    .userAgentData
  const told = await hints?.getHighEntropyValues(['model']).catch(() => undefined)
  return told?.model || described() || os
}

export const device = async () => ({ uuid: uuid(), model: await model() })
