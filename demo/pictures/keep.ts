import { randomUUID } from 'node:crypto'
import { mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Writes a file that appears whole or not at all: the stores of tests run side by side and share what they keep. */
export function keep(file: string, data: string | Buffer) {
  const draft = `${file}.${randomUUID()}`
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(draft, data)
  renameSync(draft, file)
}
