import { promiseTimeout } from '@vueuse/core'
import { createCanvas, loadPicture } from '@/platform/files'
import { qrCodePath } from '@/utils/codes/qr-code'
import type { PosterBlock, PosterConfig, PosterImage, PosterLine, PosterText, TextRun } from './records'

const FONT = `-apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', sans-serif`

/** How long a poster waits for a picture, in milliseconds. The user can't go on meanwhile. */
const PATIENCE = 15_000

type Draw = (context: CanvasRenderingContext2D) => void

/** Draws a poster, with the QR code of a link in its place. A picture that fails to load in time is left out. */
export async function drawPoster(poster: PosterConfig, link: string) {
  const images = (poster.images ?? []).map(async (image) => ({
    zIndex: image.zIndex,
    draw: image.qrCodeName && !image.url ? code(image, link) : await picture(image),
  }))
  const elements = [
    ...(poster.blocks ?? []).map((each) => ({ zIndex: each.zIndex, draw: block(each) })),
    ...(await Promise.all(images)),
    ...(poster.texts ?? []).map((each) => ({ zIndex: each.zIndex, draw: text(each) })),
    ...(poster.lines ?? []).map((each) => ({ zIndex: each.zIndex, draw: line(each) })),
  ].sort((a, b) => (a.zIndex ?? 0) - (b.zIndex ?? 0))

  const canvas = createCanvas(poster.width, poster.height)
  const context = canvas.getContext('2d')!
  context.fillStyle = poster.backgroundColor || '#fff'
  context.fillRect(0, 0, poster.width, poster.height)
  for (const { draw } of elements) {
    context.save()
    draw(context)
    context.restore()
  }
  return canvas.toDataURL('image/png')
}

function shape(
  context: CanvasRenderingContext2D,
  { x, y, width, height, borderRadius = 0 }: PosterBlock | PosterImage,
) {
  context.beginPath()
  context.roundRect(x, y, width, height, Math.min(borderRadius, width / 2, height / 2))
}

const block =
  (each: PosterBlock): Draw =>
  (context) => {
    context.globalAlpha = each.opacity ?? 1
    shape(context, each)
    if (each.backgroundColor) {
      context.fillStyle = each.backgroundColor
      context.fill()
    }
    if (!each.borderWidth) return
    context.lineWidth = each.borderWidth
    context.strokeStyle = each.borderColor ?? '#000'
    context.stroke()
  }

const line =
  ({ startX, startY, endX, endY, width, color }: PosterLine): Draw =>
  (context) => {
    context.beginPath()
    context.moveTo(startX, startY)
    context.lineTo(endX, endY)
    context.lineWidth = width
    context.strokeStyle = color
    context.stroke()
  }

async function picture(image: PosterImage): Promise<Draw> {
  const loading = image.url ? loadPicture(image.url).catch(() => undefined) : undefined
  const loaded = await Promise.race([loading, promiseTimeout(PATIENCE)])
  if (!loaded) return () => {}
  return (context) => {
    shape(context, image)
    context.clip()
    // Filled and cropped, not stretched.
    const scale = Math.max(image.width / loaded.width, image.height / loaded.height)
    const [width, height] = [image.width / scale, image.height / scale]
    const [left, top] = [(loaded.width - width) / 2, (loaded.height - height) / 2]
    context.drawImage(loaded, left, top, width, height, image.x, image.y, image.width, image.height)
  }
}

const code =
  ({ x, y, width }: PosterImage, link: string): Draw =>
  (context) => {
    const { size, path } = qrCodePath(link)
    context.save()
    context.translate(x, y)
    context.scale(width / size, width / size)
    context.fillStyle = '#000'
    context.fill(new Path2D(path))
    context.restore()
  }

/** The server's texts may be missing, or numbers. */
const runsOf = ({ text, ...look }: PosterText): TextRun[] =>
  Array.isArray(text) ? text : [{ ...look, text: String(text ?? '') }]

const text =
  (each: PosterText): Draw =>
  (context) => {
    const { x, y, fontSize = 28, lineHeight = fontSize * 1.3, baseLine = 'top', textDecoration } = each
    context.textBaseline = baseLine
    let left = x
    for (const run of runsOf(each)) {
      const size = run.fontSize ?? fontSize
      context.font = `${run.fontWeight ?? each.fontWeight ?? 'normal'} ${size}px ${each.fontFamily ?? FONT}`
      context.fillStyle = run.color ?? each.color ?? '#000'
      left += run.marginLeft ?? 0
      const rows = wrap(run.text, run.width, run.lineNum, (part) => context.measureText(part).width)
      rows.forEach((row, index) => context.fillText(row, left, y + index * lineHeight))
      const width = Math.max(...rows.map((row) => context.measureText(row).width))
      if (textDecoration === 'line-through') {
        context.fillRect(left, baseLine === 'top' ? y + size / 2 : y, width, Math.max(1, size / 16))
      }
      left += width
    }
  }

/** A text in lines of a width; what does not fit into the last one is cut. */
export function wrap(
  words: string,
  width = Infinity,
  lineNum = 1,
  widthOf: (part: string) => number,
): string[] {
  const rows = ['']
  for (const letter of words) {
    const row = rows.at(-1)!
    if (row === '' || widthOf(row + letter) <= width) rows[rows.length - 1] += letter
    else if (rows.length < lineNum) rows.push(letter)
    else return [...rows.slice(0, -1), `${[...row].slice(0, -1).join('')}…`]
  }
  return rows
}
