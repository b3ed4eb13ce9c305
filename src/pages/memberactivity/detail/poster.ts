import type { MemberActivityInfo } from '@/api/member-activities'
import type { PosterConfig, PosterText } from '@/components/sharing/records'
import type { UserInfo } from '@/store/user'
import { formatImg360, formatImg750 } from '@/utils/filters'
import { imgUrl } from '@/utils/pictures'
import { feeTexts } from '../fees'
import { isFree, methodLabel } from '../labels'

const FEE = { y: 695, fontSize: 40, color: '#e54d42', fontWeight: 900, baseLine: 'top', zIndex: 200 } as const
const GREETING = { x: 160, fontSize: 28, color: '#666666', baseLine: 'middle' } as const

/** How one signs up, and what that costs. */
function feeLine(activity: MemberActivityInfo): PosterText[] {
  const { registrationMethod: method, registrationPoints, registrationAmount } = activity
  if (!method) return []
  const fees = isFree(method) ? ['/'] : feeTexts(registrationPoints, registrationAmount).reverse()
  const hasBoth = fees.length > 1
  return [
    { ...FEE, x: hasBoth ? 130 : 220, text: `${methodLabel(method)}:` },
    { ...FEE, x: hasBoth ? 400 : 420, text: fees.map((text, index) => ({ text, marginLeft: index * 24 })) },
  ]
}

/** The activity as a picture, with the code that opens it. */
export function posterOf(activity: MemberActivityInfo, user: UserInfo | undefined): PosterConfig {
  const avatar = user?.headimgUrl
  return {
    width: 750,
    height: 1000,
    backgroundColor: '#fff',
    debug: false,
    blocks: [
      { x: 135, y: 20, width: 480, height: 500, borderRadius: 20 },
      { x: 500, y: 790, width: 2, height: 180, backgroundColor: '#939393', zIndex: 200 },
    ],
    images: [
      {
        x: 10,
        y: 160,
        width: 730,
        height: 480,
        url: formatImg750(activity.sharePicUrl || activity.activityPicUrl),
      },
      { x: 5, y: 680, width: 735, height: 65, url: imgUrl('live/vermicelli.png') },
      { x: 555, y: 800, width: 116, height: 116, url: '', qrCodeName: 'qrCodeName' },
      ...(avatar
        ? [
            {
              x: 15,
              y: 0,
              width: 120,
              height: 120,
              borderRadius: 110,
              zIndex: 200,
              url: formatImg360(avatar),
            },
          ]
        : []),
    ],
    texts: [
      {
        x: 15,
        y: 830,
        text: activity.name,
        width: 445,
        lineNum: 4,
        fontSize: 36,
        color: '#333333',
        baseLine: 'middle',
        zIndex: 200,
      },
      {
        x: 555,
        y: 940,
        text: '扫描/长按识别',
        width: 250,
        lineNum: 10,
        lineHeight: 70,
        fontSize: 20,
        color: '#666666',
        baseLine: 'top',
        zIndex: 200,
      },
      ...feeLine(activity),
      ...(avatar
        ? [
            { ...GREETING, y: 40, text: user?.nickName, fontWeight: 'bold' },
            { ...GREETING, y: 90, text: '就等你了，赶快来参加活动吧!' },
          ]
        : []),
    ],
  }
}
