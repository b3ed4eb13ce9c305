import type { LotteryPrize } from '@/api/activities'
import type { PosterConfig } from '@/components/sharing/records'
import { getUserInfo } from '@/store/user'
import { imgUrl } from '@/utils/pictures'

const NOTHING = 5
export const isNothing = (prize: LotteryPrize | undefined) => Number(prize?.objType) === NOTHING

export const SHARE_BACKGROUND = 'live/activity/nineGrid/default-share.jpg'

/** The prizes that the share pictures show. */
export const shownPrizes = (prizes: LotteryPrize[]) => prizes.filter((prize) => !isNothing(prize)).slice(0, 3)

/** The poster that invites friends, with the sharer's name beside the code. */
export function posterOf(prizes: LotteryPrize[]): PosterConfig {
  const user = getUserInfo()
  const shown = shownPrizes(prizes)
  const RED = '#f00'
  const BLACK = '#000'
  return {
    width: 750,
    height: 1030,
    backgroundColor: '#fff',
    debug: false,
    blocks: shown.map((_prize, index) => ({
      x: [20, 262, 502][index],
      y: 300,
      width: 232,
      height: 274,
      borderRadius: 30,
      backgroundColor: '#ffffff',
      zIndex: 1,
    })),
    images: [
      { x: 10, y: 10, width: 730, height: 584, url: imgUrl(SHARE_BACKGROUND) },
      { x: 490, y: 614, width: 200, height: 200, qrCodeName: 'qrCodeName' },
      ...shown.map(({ url }, index) => ({
        x: [20, 272, 512][index],
        y: 310,
        width: 232,
        height: 260,
        borderRadius: 30,
        url,
        zIndex: 2,
      })),
      ...(user?.headimgUrl
        ? [{ x: 10, y: 614, width: 121, height: 121, borderRadius: 120, url: user.headimgUrl }]
        : []),
    ],
    texts: [
      { x: 10, y: 780, fontSize: 40, color: RED, text: '扫码参与瓜分亿元红包' },
      { x: 10, y: 840, fontSize: 40, color: BLACK, text: '邀请您来帮忙助力!' },
      { x: 500, y: 850, fontSize: 30, color: '#B3B3B3', text: '扫描/长按识别!' },
      ...(user?.headimgUrl
        ? [
            { x: 150, y: 664, fontSize: 32, color: BLACK, text: user.nickName },
            { x: 150, y: 710, fontSize: 32, color: BLACK, text: user.phone },
          ]
        : []),
    ],
  }
}
