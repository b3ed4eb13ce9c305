import type { UserInfo } from '@/store/user'
import { formatImg360 } from '@/utils/filters'
import type { PosterConfig } from './records'

/** The sharer's avatar and name, at the top of a campaign's poster. */
export function withSharer(poster: PosterConfig, user?: UserInfo): PosterConfig {
  if (!user?.headimgUrl) return poster
  const avatar = { x: 30, y: 30, width: 62, height: 62, borderRadius: 62, url: formatImg360(user.headimgUrl) }
  const name = {
    x: 113,
    y: 61,
    baseLine: 'middle',
    text: user.nickName,
    fontSize: 32,
    color: '#8d8d8d',
  } as const
  return {
    ...poster,
    images: [...(poster.images ?? []), avatar],
    texts: [...(poster.texts ?? []), name],
  }
}
