import type { Amount } from '@/api/records/result'
import { createCanvas, loadPicture } from '@/platform/files'
import { formatImg360 } from '@/utils/filters'
import { exactYuan, withCents, type Money } from '@/utils/money'
import { UNKNOWN } from '@/utils/values'

/* The picture of a goods item that is shared to a chat. It is laid out in 350 × 280 units, whatever its size. */

export type CardIcons = Record<'bgimg' | 'order' | 'biscount' | 'popular' | 'estimateBgimg', string>

export interface ProductCard {
  /** With the saving and the struck retail price. */
  showDesc: boolean
  /** The saving. */
  riTime: string
  estimatedPrice: Money
  originalPrice: Money
  spuImg: string
  icons: CardIcons
}

const UNITS = 350
const COUPON_OUTLINE =
  'M15 25a10 10 0 0 1 10-10h90a10 10 0 0 0 20 0h210v30H135a10 10 0 0 0-20 0H25a10 10 0 0 1-10-10Z'

function drawCouponOutline(context: CanvasRenderingContext2D) {
  context.save()
  Object.assign(context, {
    strokeStyle: '#ffffff',
    shadowOffsetX: 1,
    shadowOffsetY: 1.5,
    shadowBlur: 3,
    shadowColor: '#a3a3a3',
  })
  context.stroke(new Path2D(COUPON_OUTLINE))
  context.setLineDash([5, 8])
  context.stroke(new Path2D('M125 25v10'))
  context.restore()
}

/** Rejects when a picture can't be loaded. */
export async function drawProductCard(card: ProductCard, width: number) {
  const { showDesc, icons } = card
  const canvas = createCanvas(width, Math.round(width * 0.8))
  const context = canvas.getContext('2d')!

  async function picture(url: string, ...box: [x: number, y: number, width: number, height: number]) {
    context.drawImage(await loadPicture(url), ...box)
  }

  /** A text that would pass `right` is drawn smaller. Returns where it ends. */
  function text(
    words: Amount,
    {
      x,
      y,
      size,
      color,
      right = UNITS,
    }: { x: number; y: number; size: number; color: string; right?: number },
  ) {
    context.font = `${size}px sans-serif`
    const natural = context.measureText(String(words)).width
    const scale = Math.min(1, (right - x) / natural)
    context.font = `${size * scale}px sans-serif`
    context.fillStyle = color
    context.fillText(String(words), x, y)
    return x + natural * scale
  }

  context.fillStyle = '#ffffff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.scale(width / UNITS, width / UNITS)
  drawCouponOutline(context)
  await picture(icons.bgimg, 0, 0, 370, 350)

  if (showDesc) {
    await picture(icons.biscount, 15, 20, 160, 62)
    const x = text('￥', { x: 170, y: 67, size: 26, color: '#FEE2BB' })
    text(card.riTime, { x, y: 67, size: 50, color: '#FEE2BB', right: 335 })
  } else await picture(icons.popular, 85, 5, 260, 70)

  context.fillStyle = '#ffffff'
  context.fillRect(15, 85, 318, 180)
  await picture(card.spuImg && formatImg360(card.spuImg), 20, 90, 175, 170)

  const top = showDesc ? 130 : 115
  const isLong = typeof card.estimatedPrice === 'string' && card.estimatedPrice.length > 4
  await picture(icons.estimateBgimg, 200, top, 130, 65)
  text(showDesc ? '预计到手价' : '到手价', {
    x: showDesc ? 225 : 241,
    y: top + 20,
    size: 16,
    color: '#ffffff',
  })
  const x = text('￥', { x: 205, y: top + 60, size: 18, color: '#000000' })
  const size = showDesc ? (isLong ? 34 : 36) : 38
  text(withCents(card.estimatedPrice) || UNKNOWN, { x, y: top + 60, size, color: '#000000', right: 326 })
  await picture(icons.order, 203, 208, 120, 45)

  if (showDesc) {
    const end = text(`零售价${exactYuan(card.originalPrice, '￥')}`, {
      x: 200,
      y: 115,
      size: 18,
      color: '#828282',
      right: 330,
    })
    context.fillRect(200, 109, end - 200, 1)
  }
  return canvas
}
