import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { globalData } from '@/store/global-data'

/** The values of `AuthenticationType`, by which checkout knows whether to ask again. */
const CERTIFIED = '0'
const REFUSED = '1'

/** Called when the server knows the real name, however it was found out: a purchase that needs it can go on. */
export const noteCertified = () => void (globalData.AuthenticationType = CERTIFIED)

/** Notes the server's verdict and returns whether it accepted. A refusal leaves an earlier certification standing. */
export function noteVerdict(result: ApiResult<unknown>, { wasCertified }: { wasCertified: boolean }) {
  const isCertified = Boolean(result.ok) && succeeded(result)
  if (isCertified) noteCertified()
  else if (!wasCertified && globalData.AuthenticationType !== CERTIFIED)
    globalData.AuthenticationType = REFUSED
  return isCertified
}
