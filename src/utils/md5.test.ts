import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { md5 } from './md5'

test('agrees with the standard for texts around the ends of a block', () => {
  for (const length of [0, 1, 54, 55, 56, 63, 64, 65, 119, 120, 1000]) {
    const text = '青a'.repeat(length).slice(0, length)
    expect(md5(text), `${length} characters`).toBe(createHash('md5').update(text).digest('hex'))
  }
})
