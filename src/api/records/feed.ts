import type { GoodsSpu } from './goods'
import type { Id } from './result'

/** WeChat's id of a live room, which comes under either name. */
export interface RoomIds {
  roomid?: Id
  roomId?: Id
}

export interface FeedCategory {
  id: Id
  name?: string
  levelName?: string
  picUrl?: string
  /** Its level, "1" to "5". */
  hierarchy?: string | number
}

/** One item of the mixed recommendation feed. */
export interface MixedFeedItem {
  /** 1 goods, 2 live room, 3 shop, 4 category picker, 5 shop video, 6 picture; or "swiper". */
  type?: number | string
  goodsInfo?: GoodsSpu | null
  liveInfo?: RoomIds & { coverImg?: string; shareImg?: string; name?: string }
  goodsCategories?: FeedCategory[]
  /** The shop's id, name and logo. */
  id?: Id
  name?: string
  shopLogo?: string
  /** The picture or the video. */
  url?: string
  videoWidth?: number | string
  videoHeight?: number | string
  /** In seconds. */
  videoTime?: number | string
  likeNum?: number | string
  linkUrl?: string
  themeImgRadius?: number | string
}
