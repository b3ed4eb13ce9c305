import { appConfig } from '@/config/settings'
import { httpRequest, type HttpResponse } from '@/platform/http'
import { getToken, getUserInfo } from '@/store/user'

export interface PayNotice {
  /** The gift-card pay code, or one-code pay of the member code. */
  notifyType: 'GIFTCARD' | 'UNIONPAY'
  /** The payment's details as a JSON text. */
  notifyContent: string
}

/**
 * "idle": the server's wait ended without a payment. "refused": any other response. "failed": a time-out, no connection, or
 * a gateway that has not let the poll through.
 */
export type PollResult =
  { status: 'notice'; notice: PayNotice } | { status: 'idle' | 'refused' | 'failed' | 'aborted' }

const NOT_MODIFIED = 304
/** A gateway's own responses, as when too many phones of a mall ask at once. */
const NOT_LET_THROUGH = [429, 502, 503, 504]
/** As the login page of a public network, which comes in the place of the server's answer. */
const isPage = ({ statusCode, data }: HttpResponse) =>
  statusCode === 200 && typeof data === 'string' && data !== ''

/**
 * One long poll for a payment at a till. It is unsigned, shows nothing and never rejects; whether and when to poll
 * again is up to the page.
 */
export async function pollPayNotice(signal: AbortSignal): Promise<PollResult> {
  const response = await httpRequest({
    url: `${appConfig.basePath}/mallapi/userinfo/listener`,
    headers: {
      'client-type': 'APP',
      'tenant-id': String(appConfig.tenantId),
      'third-session': getToken(),
      user_id: String(getUserInfo()?.id ?? ''),
    },
    withCredentials: true,
    signal,
    // Without a network a poll fails every second, which would push all other error records out.
    unrecorded: true,
  }).catch(() => undefined)

  if (signal.aborted) return { status: 'aborted' }
  if (response?.statusCode === NOT_MODIFIED) return { status: 'idle' }
  if (!response || NOT_LET_THROUGH.includes(response.statusCode) || isPage(response))
    return { status: 'failed' }
  const notice = response.statusCode === 200 ? (response.data as PayNotice | null) : undefined
  return notice?.notifyType ? { status: 'notice', notice } : { status: 'refused' }
}
