import { isPicture, isVisible, type CanvasElement } from './elements'
import { CONTROL_SIZE, cornersOf, fontOf, getElementDisplayBounds, type Action } from './geometry'

type Context = CanvasRenderingContext2D
type PictureOf = (url: string | undefined) => CanvasImageSource | undefined

const ROUND = 19
const LOGO = { x: 15, y: 15, width: 320 / 3, height: 62 / 3 }
const EMPTY_FACE = '#f5f5f5'
const ACCENT = '#bc8468'

interface Drawing {
  pictureOf: PictureOf
  isLoading?: (url: string | undefined) => boolean
  /** A picture that failed to load leaves nothing behind. */
  isExport?: boolean
}

export interface Face {
  width: number
  height: number
  background?: CanvasImageSource
  logo?: CanvasImageSource
  elements: readonly CanvasElement[]
}

/** The outline of a card. Its corners are curves through the corner points, not arcs. */
function traceOutline(context: Context, { width, height }: Face) {
  context.beginPath()
  context.moveTo(ROUND, 0)
  context.lineTo(width - ROUND, 0)
  context.quadraticCurveTo(width, 0, width, ROUND)
  context.lineTo(width, height - ROUND)
  context.quadraticCurveTo(width, height, width - ROUND, height)
  context.lineTo(ROUND, height)
  context.quadraticCurveTo(0, height, 0, height - ROUND)
  context.lineTo(0, ROUND)
  context.quadraticCurveTo(0, 0, ROUND, 0)
  context.closePath()
}

/** The background with the logo; without one, a grey card. */
export function drawBackground(context: Context, face: Face) {
  context.save()
  traceOutline(context, face)
  if (face.background) {
    context.clip()
    context.drawImage(face.background, 0, 0, face.width, face.height)
    if (face.logo) context.drawImage(face.logo, LOGO.x, LOGO.y, LOGO.width, LOGO.height)
  } else {
    context.fillStyle = EMPTY_FACE
    context.fill()
  }
  context.restore()
}

function drawPlaceholder(context: Context, { width, height }: CanvasElement) {
  context.lineWidth = 1
  context.strokeStyle = '#ddd'
  context.setLineDash([5, 5])
  context.strokeRect(-width / 2, -height / 2, width, height)
  context.setLineDash([])
  context.strokeStyle = '#ccc'
  context.beginPath()
  context.moveTo(-width / 4, -height / 4)
  context.lineTo(width / 4, height / 4)
  context.moveTo(width / 4, -height / 4)
  context.lineTo(-width / 4, height / 4)
  context.stroke()
}

function drawLoadingPlaceholder(context: Context, { width, height }: CanvasElement) {
  context.lineWidth = 2
  context.strokeStyle = context.fillStyle = '#007AFF'
  context.strokeRect(-width / 2, -height / 2, width, height)
  context.font = '12px Arial'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillText('加载中...', 0, 0)
}

function drawText(context: Context, element: CanvasElement) {
  const { text, color = '#000000', strokeColor, strokeWidth = 1 } = element
  if (!text) return
  context.font = fontOf(element)
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  if (strokeColor) {
    context.strokeStyle = strokeColor
    context.lineWidth = strokeWidth
    context.strokeText(text, 0, 0)
  }
  context.fillStyle = color
  context.fillText(text, 0, 0)
}

function drawElement(
  context: Context,
  element: CanvasElement,
  { pictureOf, isLoading = () => false, isExport }: Drawing,
) {
  const { x, y, width, height, rotation = 0, scale = 1 } = element
  context.save()
  context.translate(x + width / 2, y + height / 2)
  context.rotate((rotation * Math.PI) / 180)
  context.scale(scale, scale)
  const picture = isPicture(element) ? pictureOf(element.src) : undefined
  if (picture) context.drawImage(picture, -width / 2, -height / 2, width, height)
  else if (element.type === 'customText') drawText(context, element)
  else if (isLoading(element.src)) drawLoadingPlaceholder(context, element)
  else if (!isExport) drawPlaceholder(context, element)
  context.restore()
}

export function drawElements(context: Context, elements: readonly CanvasElement[], drawing: Drawing) {
  for (const element of elements) if (isVisible(element)) drawElement(context, element, drawing)
}

/** The finished face on white, within its outline. */
export function drawForExport(context: Context, face: Face, pictureOf: PictureOf) {
  context.fillStyle = '#ffffff'
  context.fillRect(0, 0, face.width, face.height)
  context.save()
  traceOutline(context, face)
  context.clip()
  drawBackground(context, face)
  drawElements(context, face.elements, { pictureOf, isExport: true })
  context.restore()
}

function drawFallbackControlPoint(context: Context, x: number, y: number) {
  context.beginPath()
  context.arc(x, y, CONTROL_SIZE / 2, 0, 2 * Math.PI)
  context.fillStyle = '#007AFF'
  context.fill()
  context.lineWidth = 2
  context.strokeStyle = '#ffffff'
  context.stroke()
}

/** The frame of the selected element, with its control icons. */
export function drawControlPoints(
  context: Context,
  element: CanvasElement,
  iconOf: (action: Action) => CanvasImageSource | undefined,
  isDebugging: boolean,
) {
  const bounds = getElementDisplayBounds(element, context)
  const { left, top, width, height, centerX, centerY } = bounds
  context.save()
  context.translate(centerX, centerY)
  context.rotate(((element.rotation ?? 0) * Math.PI) / 180)
  context.translate(-centerX, -centerY)

  context.fillStyle = 'rgba(188, 132, 104, 0.1)'
  context.fillRect(left, top, width, height)
  context.strokeStyle = ACCENT
  context.lineWidth = 2
  context.setLineDash([8, 4])
  context.strokeRect(left, top, width, height)
  context.setLineDash([])
  if (isDebugging) drawBoxes(context, element)

  for (const [action, { x, y }] of cornersOf(bounds)) {
    const icon = iconOf(action)
    if (icon) context.drawImage(icon, x - CONTROL_SIZE / 2, y - CONTROL_SIZE / 2, CONTROL_SIZE, CONTROL_SIZE)
    else drawFallbackControlPoint(context, x, y)
  }
  context.restore()
}

/** For diagnosis: the scaled and the unscaled box. */
function drawBoxes(context: Context, element: CanvasElement) {
  const bounds = getElementDisplayBounds(element, context)
  context.lineWidth = 1
  context.strokeStyle = '#007AFF'
  context.setLineDash([2, 2])
  context.strokeRect(bounds.elementLeft, bounds.elementTop, bounds.elementWidth, bounds.elementHeight)
  if (bounds.scale !== 1) {
    context.strokeStyle = '#FF3B30'
    context.setLineDash([1, 3])
    context.strokeRect(element.x, element.y, element.width, element.height)
    context.font = '10px Arial'
    context.fillStyle = '#007AFF'
    context.textAlign = 'left'
    context.fillText(`Scale: ${bounds.scale.toFixed(2)}x`, bounds.left + 2, bounds.bottom + 2)
  }
  context.setLineDash([])
}
