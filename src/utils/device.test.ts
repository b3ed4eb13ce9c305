import { expect, test } from 'vitest'
import { system } from '@/platform/system'
import { getversion } from './device'

test("WeChat's profile prompt depends on the version of its library", () => {
  const versions = ['2.21.2', '2.21.0', '2.21.1', '2.10.4', '2.9.4', '2.9.5', '']
  const classes = versions.map((version) => {
    system.SDKVersion = version
    return getversion()
  })
  expect(classes).toEqual([1, 2, undefined, 2, 3, undefined, undefined])
})
