import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { globalData } from '@/store/global-data'

/** The values of `AuthenticationType`, by which checkout knows whether to ask again. */
const CERTIFIED = '0'
const REFUSED = '1'

export function noteCertification({ isCertified }: { isCertified: boolean }) {
  globalData.AuthenticationType = isCertified ? CERTIFIED : REFUSED
}

/** Notes the server's verdict and returns whether it accepted. A refused update leaves the certification standing. */
export function noteVerdict(result: ApiResult<unknown>, { wasCertified }: { wasCertified: boolean }) {
  const isCertified = Boolean(result.ok) && succeeded(result)
  if (isCertified || !wasCertified) noteCertification({ isCertified })
  return isCertified
}
