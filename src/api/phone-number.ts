import { appConfig } from '@/config/settings'
import { httpRequest } from '@/platform/http'

interface NumberResponse {
  phoneNumber?: string
  errMsg?: string
}

/** Resolves a carrier credential to the phone number; rejects with the service's error. */
export async function getPhoneNumber(credential: { openid: string; access_token: string }): Promise<string> {
  const { data } = await httpRequest({
    url: `${appConfig.cloudUrl}/getPhoneNumber`,
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(credential),
  })
  const { phoneNumber, errMsg } = (data ?? {}) as NumberResponse
  if (!phoneNumber) throw { errMsg: errMsg || '取号失败，请稍后再试' }
  return phoneNumber
}
