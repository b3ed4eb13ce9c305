import { qrCodeUnlimited } from '@/api/codes'
import type { WaterTask } from '@/api/records/water-tree'
import { unwrap } from '@/api/request'
import { getCurPage } from '@/app/links'
import { drawPoster } from '@/components/sharing/poster'
import type { PosterConfig } from '@/components/sharing/records'
import { getCurrentPages, pageUrl } from '@/platform/pages'
import { globalData } from '@/store/global-data'
import { getUserInfo } from '@/store/user'
import { base64src } from '@/utils/base64-pictures'

const GAME = '/pages/sproutParadise/home/index'

/** The card that lets friends help this user. */
export const invitationCard = ({ waterInfoId, detail = '', taskImg = '' }: WaterTask) => ({
  title: detail,
  imageUrl: taskImg,
  path: pageUrl(GAME, {
    shareId: waterInfoId,
    sharer_user_code: getUserInfo()?.userCode || undefined,
  }) as string,
})

const posterOf = ({ taskImg, detail }: WaterTask, code: string): PosterConfig => {
  const { headimgUrl, nickName } = getUserInfo() ?? {}
  const text = { fontSize: 28, fontWeight: 500, color: '#000', baseLine: 'middle' as const }
  return {
    width: 514,
    height: 750,
    backgroundColor: '#fff',
    images: [
      { url: taskImg, width: 480, height: 480, x: 17, y: 17 },
      ...(headimgUrl ? [{ url: headimgUrl, width: 44, height: 44, x: 17, y: 537, borderRadius: 22 }] : []),
      { url: code, width: 134, height: 134, x: 340, y: 536 },
    ],
    texts: [
      { ...text, text: nickName, x: headimgUrl ? 77 : 17, y: 560, width: 210, lineNum: 1 },
      { ...text, text: detail, x: 17, y: 650, width: 230, lineNum: 2 },
      { text: '扫描/长按识别', x: 336, y: 678, width: 142, fontSize: 22, fontWeight: 500, color: '#606060' },
    ],
    lines: [{ startX: 305, startY: 554, endX: 305, endY: 690, width: 2, color: '#333' }],
  }
}

/** A poster with a QR code of the WeChat mini program. It opens the game as a friend of this user. */
export async function drawInvitation(invitation: WaterTask) {
  const { userCode } = getUserInfo() ?? {}
  const code = await unwrap(
    qrCodeUnlimited({
      theme: globalData.theme,
      page: getCurPage(getCurrentPages()),
      scene: [invitation.waterInfoId, userCode].filter(Boolean).join('&'),
    }),
  )
  let file = ''
  await base64src(code, (path) => (file = path))
  return drawPoster(posterOf(invitation, file), '')
}
