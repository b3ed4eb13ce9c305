import { appConfig } from '@/config/settings'
import { isNative } from '@/platform/native'
import { ownOrigin } from '@/platform/system'
import { getToken } from '@/store/user'

function parse(address: string) {
  try {
    return new URL(address, appConfig.h5HostUrl || ownOrigin())
  } catch {
    return undefined
  }
}

/** Links and printed codes call the lottery by a short name. */
const LOTTERY = /^nineGrid(?=\?|$)/

/**
 * Whether a page by `http:` is asked for by `https:`. A website does so with all (index.html): one of its own host that isn't
 * known as such could reach the app. On a phone only the group's own pages are, which would leave the app otherwise.
 */
const isUpgraded = ({ host }: URL) =>
  isNative ? parse('/')?.origin === `https://${host}` : ownOrigin().startsWith('https:')

/** The URL that a link names, or undefined when it is none. */
export function resolveUrl(text: string): URL | undefined {
  const url = text ? parse(text.replace(LOTTERY, appConfig.nineGridUrl)) : undefined
  if (url?.protocol === 'http:' && isUpgraded(url)) url.protocol = 'https:'
  return url && /^https?:$/.test(url.protocol) ? url : undefined
}

/** Only the lottery page itself is given the user's token. */
export function isLottery({ origin, pathname }: URL) {
  const lottery = parse(appConfig.nineGridUrl)!
  return origin === lottery.origin && pathname === lottery.pathname
}

/** Which of the lotteries: the first parameter. */
export const activityId = ({ searchParams }: URL) => [...searchParams.values()][0] ?? ''

const withPairs = (url: URL, pairs: Record<string, string>) => {
  const result = new URL(url)
  for (const [key, value] of Object.entries(pairs)) result.searchParams.set(key, value)
  return result
}

export const withSession = (url: URL) =>
  withPairs(url, { 'client-type': 'MA', 'app-id': appConfig.wxAppId, 'third-session': getToken() })

/** The same page under a new URL, which makes the iframe reload it. */
export const anew = (url: URL) => withPairs(url, { times: String(Date.now()) })
