import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Identifies an attachment by a digest; it protects nothing. */
export const md5sign = (text: string) => bytesToHex(md5(utf8ToBytes(text)))
