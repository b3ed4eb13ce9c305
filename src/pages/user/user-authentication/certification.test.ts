import { expect, test } from 'vitest'
import type { ApiResult } from '@/api/records/result'
import { globalData } from '@/store/global-data'
import { noteVerdict } from './certification'

test.each([
  { result: { code: 0, ok: true }, wasCertified: false, noted: '0' },
  { result: { code: 0 }, wasCertified: false, noted: '1' },
  { result: { code: 90000, ok: true }, wasCertified: false, noted: '1' },
  { result: { code: 90000 }, wasCertified: true, noted: '' },
  { result: { code: 90000 }, wasCertified: false, before: '0', noted: '0' },
])(
  '$result with wasCertified $wasCertified tells checkout $noted',
  ({ result, wasCertified, before, noted }) => {
    globalData.AuthenticationType = before ?? ''
    expect(noteVerdict(result as ApiResult<unknown>, { wasCertified })).toBe(
      result.code === 0 && 'ok' in result,
    )
    expect(globalData.AuthenticationType).toBe(noted)
  },
)
