import { isGiftCard, isPointsGoods, type GoodsSpu } from '@/api/records/goods'
import { fullPriceOf } from '@/components/goods/marks'
import type { PosterConfig, PosterText } from '@/components/sharing/records'
import type { UserInfo } from '@/store/user'
import { formatImg360, formatImg750 } from '@/utils/filters'
import { exactYuan } from '@/utils/money'
import { imgUrl } from '@/utils/pictures'
import { numberOf } from '@/utils/values'
import { hasEstimate, posterShowsDiscount, priceLook, reductionsOf, shownPrice } from './estimate'

/* The share poster, in its own 750 × 750 pixels. */

const PICTURE = { x: 135, y: 10, width: 480, height: 480 }
const NAME_LENGTH = 16

/** An upper estimate of a text's width, in font sizes. Bold digits are about 0.62 wide. */
export const widthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '~' ? 1 : 0.62), 0)

const fitted = (text: string, width: number, most: number) =>
  Math.min(most, Math.floor(width / widthOf(text)))

function retailPriceOf(goods: GoodsSpu) {
  if (isPointsGoods(goods) || isGiftCard(goods)) return 0
  const [original, lowest, highest] = [goods.priceOriginal, goods.priceDown, goods.priceUp].map(numberOf)
  if (original > lowest && original !== highest) return original
  const unitPrice = numberOf(goods.estimatedPriceVo?.price)
  return unitPrice === lowest ? 0 : unitPrice
}

export function plainPoster(goods: GoodsSpu, user?: UserInfo): Required<PosterConfig> {
  const letters = [...(goods.name ?? '')]
  const name = letters.length > NAME_LENGTH ? `${letters.slice(0, NAME_LENGTH - 2).join('')}...` : goods.name
  const price = isPointsGoods(goods)
    ? `${numberOf(goods.goodsPoints)}积分`
    : exactYuan(shownPrice(goods), '￥')
  const retailPrice = retailPriceOf(goods)

  const poster: Required<PosterConfig> = {
    width: 750,
    height: 750,
    backgroundColor: '#fff',
    debug: false,
    lines: [],
    blocks: [
      { x: 135, y: 20, width: 480, height: 500, borderRadius: 20 },
      { x: 375, y: 560, width: 2, height: 170, backgroundColor: '#939393', zIndex: 200 },
    ],
    images: [
      {
        ...PICTURE,
        url: formatImg750(goods.sharePic?.startsWith('http') ? goods.sharePic : goods.picUrls?.[0]),
      },
      { x: 355, y: 496, width: 275, height: 55, url: imgUrl('live/logo/sharelogo1.jpeg') },
      { x: 438, y: 570, width: 116, height: 116, qrCodeName: 'qrCodeName' },
    ],
    texts: [
      { text: name, x: 135, y: 568, fontSize: 26, width: 230, lineNum: 2, color: '#333333', zIndex: 200 },
      { text: '扫描/长按识别', x: 432, y: 700, fontSize: 20, color: '#666666', zIndex: 200 },
      { text: price, x: 135, y: 686, fontSize: fitted(price, 230, 40), fontWeight: '900', color: '#e54d42' },
    ],
  }
  if (user?.headimgUrl) {
    poster.images.push({
      x: 135,
      y: 503,
      width: 42,
      height: 42,
      borderRadius: 42,
      url: formatImg360(user.headimgUrl),
      zIndex: 200,
    })
    poster.texts.push({ text: user.nickName, x: 190, y: 513, fontSize: 22, width: 160, color: '#666666' })
  }
  if (retailPrice > 0) {
    const text = `零售价${exactYuan(retailPrice, '￥')}`
    const fontSize = fitted(text, 230, 24)
    poster.texts.push({ text, x: 135, y: 648, fontSize, color: '#999999', textDecoration: 'line-through' })
  }
  return poster
}

/** Unlike the page, the poster puts the promotion last, unless a coupon is the only other reduction. */
function posterReductions({ estimatedPriceVo: estimate }: GoodsSpu) {
  const reductions = reductionsOf(estimate)
  const movesLast = numberOf(estimate?.promotionsDiscountPrice) && numberOf(estimate?.discountPrice)
  return movesLast ? [...reductions.slice(1), reductions[0]] : reductions
}

/** "estimate = total ━ reduction ━ …" in columns that share the picture's width. Long figures shrink all of them. */
function breakdownTexts(goods: GoodsSpu): PosterText[] {
  const look = priceLook()
  const right = { color: look.right, valueColor: look.rightValue }
  const columns = [
    {
      label: '预估到手价',
      value: exactYuan(shownPrice(goods), '￥'),
      color: look.left,
      valueColor: look.leftValue,
    },
    { label: '', value: '=', ...right },
    { label: '总价格', value: exactYuan(fullPriceOf(goods), '￥'), ...right },
    ...posterReductions(goods).flatMap(({ label, amount }) => [
      { label: '', value: '━', ...right },
      { label, value: exactYuan(amount, '￥'), ...right },
    ]),
  ].map((column) => ({ ...column, width: Math.max(widthOf(column.label), widthOf(column.value)) }))

  const room = PICTURE.width - 24
  const total = columns.reduce((sum, { width }) => sum + width, 0)
  const fontSize = Math.min(22, Math.floor((room - 2 * columns.length) / total))
  const gap = (room - total * fontSize) / columns.length
  let left = PICTURE.x + 12 + gap / 2

  return columns.flatMap(({ label, value, color, valueColor, width }) => {
    const style = { x: left, fontSize, fontWeight: '900', zIndex: 300 }
    left += width * fontSize + gap
    return [
      { ...style, y: 424, text: label, color },
      { ...style, y: 456, text: value, color: valueColor },
    ].filter(({ text }) => text)
  })
}

/** The plain poster with the price breakdown on the theme's background, where there is a breakdown to show. */
export function pricedPoster(goods: GoodsSpu, user?: UserInfo) {
  const poster = plainPoster(goods, user)
  if (!posterShowsDiscount(goods) || !hasEstimate(goods) || !reductionsOf(goods.estimatedPriceVo).length)
    return poster

  const { coversPicture, background, border } = priceLook()
  poster.images.push({ ...PICTURE, ...(!coversPicture && { y: 410, height: 80 }), url: background })
  poster.texts.push(...breakdownTexts(goods))
  if (border) {
    const style = { width: 4, color: border, zIndex: 200 }
    poster.lines.push(
      { startX: 135, startY: 10, endX: 135, endY: 490, ...style },
      { startX: 135, startY: 10, endX: 615, endY: 10, ...style },
      { startX: 615, startY: 10, endX: 615, endY: 490, ...style },
    )
  }
  return poster
}
