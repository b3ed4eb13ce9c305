import type { RoomIds } from '@/api/records/feed'
import { appConfig } from '@/config/settings'
import { withQuery } from '@/platform/pages'
import { gotoProgram, LIVE_PLAYER } from './goto-page'

/** WeChat's live player only runs in the shop's mini program, so the room opens there. */
export const openLiveRoom = (room: RoomIds | undefined) =>
  gotoProgram(appConfig.originAppid, withQuery(LIVE_PLAYER, { room_id: room?.roomid || room?.roomId }))
