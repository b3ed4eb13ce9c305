type Mix = (b: number, c: number, d: number) => number

/** Each round's mix of the state, the order in which it takes the block's words, and how far it turns the sums. */
const ROUNDS: { mix: Mix; factor: number; offset: number; turns: number[] }[] = [
  { mix: (b, c, d) => (b & c) | (~b & d), factor: 1, offset: 0, turns: [7, 12, 17, 22] },
  { mix: (b, c, d) => (d & b) | (~d & c), factor: 5, offset: 1, turns: [5, 9, 14, 20] },
  { mix: (b, c, d) => b ^ c ^ d, factor: 3, offset: 5, turns: [4, 11, 16, 23] },
  { mix: (b, c, d) => c ^ (b | ~d), factor: 7, offset: 0, turns: [6, 10, 15, 21] },
]
const ADDENDS = Uint32Array.from({ length: 64 }, (_, step) => Math.abs(Math.sin(step + 1)) * 2 ** 32)

export const hexOf = (bytes: Uint8Array) =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')

/**
 * The MD5 digest of a text in hexadecimal: for the signatures that the server checks so, not for keeping secrets.
 * `@noble/hashes` has one too, but the first request needs a signature, and the launch loads less this way.
 */
export function md5(text: string) {
  const bytes = new TextEncoder().encode(text)
  // A bit and the text's length follow it, in the last of its blocks of 64 bytes or in one more.
  const size = (((bytes.length + 8) >> 6) + 1) * 64
  const message = new DataView(new ArrayBuffer(size))
  new Uint8Array(message.buffer).set(bytes)
  message.setUint8(bytes.length, 0x80)
  message.setUint32(size - 8, bytes.length * 8, true)

  const digest = Uint32Array.of(0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476)
  for (let block = 0; block < size; block += 64) {
    let [a, b, c, d] = digest
    for (let step = 0; step < 64; step++) {
      const { mix, factor, offset, turns } = ROUNDS[step >> 4]
      const word = message.getUint32(block + ((factor * step + offset) % 16) * 4, true)
      const sum = (a + mix(b, c, d) + ADDENDS[step] + word) | 0
      const turn = turns[step % 4]
      a = d
      d = c
      c = b
      b = (b + ((sum << turn) | (sum >>> (32 - turn)))) | 0
    }
    for (const [index, value] of [a, b, c, d].entries()) digest[index] += value
  }
  // All processors that run the app keep a word's lowest byte first, which is the digest's order.
  return hexOf(new Uint8Array(digest.buffer))
}
