import { cbc } from '@noble/ciphers/aes.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { appConfig } from '@/config/settings'

/** The key is written as text on both sides: 32 hexadecimal digits, taken as bytes. */
const KEY_LENGTH = 32
const makeKey = () =>
  utf8ToBytes(bytesToHex(sha256(utf8ToBytes(appConfig.numberPassphrase))).slice(0, KEY_LENGTH))

const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

/** The encrypted phone number for the server: a random IV followed by the cipher text. */
export function encryptNumber(phone: string) {
  const vector = crypto.getRandomValues(new Uint8Array(16))
  return `${base64(vector)}:${base64(cbc(makeKey(), vector).encrypt(utf8ToBytes(phone)))}`
}
