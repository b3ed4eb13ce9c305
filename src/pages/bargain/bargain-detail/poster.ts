import type { BargainInfo } from '@/api/campaigns'
import { withSharer } from '@/components/sharing/campaign-poster'
import type { PosterConfig } from '@/components/sharing/records'
import type { UserInfo } from '@/store/user'
import { formatImg360, formatImg750 } from '@/utils/filters'
import { difference, exactYuan, withCents } from '@/utils/money'

const INK = '#080808'
const GREY = '#929292'
const RED = '#ec1731'

/** The share poster, in its own 750 × 1700 pixels. */
export function bargainPoster(info: BargainInfo, user?: UserInfo): PosterConfig {
  const line = { baseLine: 'middle', fontSize: 38, color: INK } as const
  const price = [
    { text: '砍价成功仅需', fontSize: 38, color: RED },
    { text: exactYuan(info.bargainPrice), fontSize: 36, color: RED, marginLeft: 38 },
  ]
  return withSharer(
    {
      width: 750,
      height: 1700,
      backgroundColor: '#fff',
      debug: false,
      texts: [
        {
          x: 150,
          y: 160,
          ...line,
          fontSize: 40,
          fontFamily: 'STSong',
          text: `邀请好友帮砍价${exactYuan(info.bargainPrice, '￥')}购商品`,
        },
        { x: 59, y: 1100, ...line, text: info.goodsSpu?.name, width: 540, lineNum: 1, zIndex: 200 },
        { x: 59, y: 1150, ...line, text: `原价: ${exactYuan(info.goodsSku?.salesPrice)}` },
        { x: 59, y: 1250, baseLine: 'middle', text: price },
        { x: 59, y: 1300, ...line, fontSize: 28, color: GREY, text: '价格具有时效性' },
        { x: 360, y: 1550, ...line, baseLine: 'top', text: '长按识别二维码' },
        { x: 360, y: 1600, ...line, baseLine: 'top', fontSize: 28, color: GREY, text: '快来帮好友砍一刀' },
      ],
      images: [
        { x: 59, y: 250, width: 668, height: 720, url: formatImg750(info.picUrl) },
        { x: 92, y: 1410, width: 200, height: 230, qrCodeName: 'qrCodeName' },
      ],
    },
    user,
  )
}

/** The picture of a bargain that is shared to a chat. */
export function bargainCard(info: BargainInfo): PosterConfig {
  const text = { baseLine: 'middle', fontWeight: 700, fontSize: 20, color: 'red' } as const
  const saving = difference(info.cutGoodsValue, info.bargainPrice)
  return {
    width: 375,
    height: 350,
    images: [{ x: 0, y: 0, width: 375, height: 300, url: formatImg360(info.picUrl), zIndex: -1 }],
    blocks: [
      {
        x: 280,
        y: 23,
        width: 70,
        height: 70,
        borderRadius: 35,
        backgroundColor: '#fff6e6',
        borderWidth: 4,
        borderColor: '#f1c983',
      },
      { x: 0, y: 250, width: 375, height: 50, backgroundColor: '#c8232c' },
    ],
    texts: [
      { x: 296, y: 43, ...text, text: '立减' },
      { x: 300, y: 69, ...text, text: saving },
      { x: 287, y: 70, ...text, fontSize: 16, text: '￥' },
      {
        x: 50,
        y: 274,
        ...text,
        fontSize: 16,
        color: '#ffe3a3',
        text: `原价 ￥ ${withCents(info.cutGoodsValue)}`,
      },
      {
        x: 260,
        y: 274,
        ...text,
        fontSize: 16,
        color: '#FBF1EF',
        text: `${withCents(info.bargainPrice)}元拿走`,
      },
    ],
  }
}
