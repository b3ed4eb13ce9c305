import { Linter } from 'eslint'
import typescript from 'typescript'
import ts from 'typescript-eslint'
import { expect, test } from 'vitest'
import { unreadResponse } from './eslint.config.js'

const DECLARED = `
  import type { ApiResult, Refusal, Success } from './src/api/records/result'
  declare const save: () => Promise<ApiResult>
  declare const renew: () => Promise<Success | Refusal>
  declare const unwrap: (call: Promise<ApiResult>) => Promise<object>
  declare const attempt: <Result>(call: Promise<Result>) => Promise<Result | undefined>
`

/** A program of one file that is on no disk. */
function programOf(name: string, code: string) {
  const options = { target: typescript.ScriptTarget.ES2022, lib: ['lib.es2022.d.ts'], types: [] }
  const host = typescript.createCompilerHost(options)
  const { getSourceFile } = host
  host.getSourceFile = (file, target) =>
    file === name ? typescript.createSourceFile(file, code, target, true) : getSourceFile(file, target)
  return typescript.createProgram([name], options, host)
}

test('the linter notices a response that nobody reads, and lets `void` pass', () => {
  const forgotten = [
    'await save()',
    'await attempt(save())',
    'await Promise.all([save(), save()])',
    'await renew()',
    'void save().then(() => "saved")',
  ]
  const fine = [
    'await unwrap(save())',
    'void save()',
    'export const { code } = await save()',
    'void save().then((response) => response.code)',
  ]
  const code = [...fine, ...forgotten, DECLARED].join('\n')
  const found = new Linter().verify(
    code,
    {
      files: ['**/*.ts'],
      languageOptions: { parser: ts.parser, parserOptions: { programs: [programOf('example.ts', code)] } },
      plugins: { api: { rules: { 'unread-response': unreadResponse } } },
      rules: { 'api/unread-response': 'error' },
    },
    'example.ts',
  )
  expect(found.map(({ line }) => code.split('\n')[line - 1])).toEqual(forgotten)
})
