import type { Point } from '@/composables/touches'
import type { Size } from './cropping'
import { isVisible, type CanvasElement, type ElementChanges } from './elements'

export const TARGET_WIDTH = 1006
export const TARGET_HEIGHT = 640

/** The control icons stand on the corners of the frame, which keeps this distance from its element. */
export const CONTROL_SIZE = 30
const PADDING = 15
/** Larger than the icon, as a finger is. */
const REACH = 20

const DEGREE = Math.PI / 180

export type Action = 'delete' | 'rotate' | 'resize'

export const fontOf = ({ fontSize = 16, fontFamily }: Partial<CanvasElement>) =>
  `${fontSize}px ${fontFamily ? `"${fontFamily}"` : 'Arial'}`

type Measuring = Pick<CanvasRenderingContext2D, 'font' | 'measureText'>

export function measureTextSize(context: Measuring, text: string, fontSize: number, fontFamily?: string) {
  context.font = fontOf({ fontSize, fontFamily })
  return {
    width: Math.max(context.measureText(text).width, 20),
    height: Math.max(fontSize * 1.2, 16),
  }
}

export interface DisplayBounds {
  /** The frame: the scaled box with its padding. */
  left: number
  top: number
  right: number
  bottom: number
  width: number
  height: number
  /** The pivot of rotation and scale. */
  centerX: number
  centerY: number
  /** The scaled box. */
  elementLeft: number
  elementTop: number
  elementWidth: number
  elementHeight: number
  originalWidth: number
  originalHeight: number
  scale: number
}

/** The box of a typed text is that of its letters, whatever the record says. */
function sizeOf(element: CanvasElement, context: Measuring) {
  if (element.type !== 'customText') return element
  const { text = '', fontSize = 16, fontFamily } = element
  const { width, height } = measureTextSize(context, text, fontSize, fontFamily)
  return { width: Math.max(width, 30), height: Math.max(height, 20) }
}

/** An element as it is painted and touched, in its own frame: the rotation is not in it. */
export function getElementDisplayBounds(element: CanvasElement, context: Measuring): DisplayBounds {
  const { x, y, width: originalWidth, height: originalHeight, scale = 1 } = element
  const size = sizeOf(element, context)
  const elementWidth = size.width * scale
  const elementHeight = size.height * scale
  const centerX = x + originalWidth / 2
  const centerY = y + originalHeight / 2
  const elementLeft = centerX - elementWidth / 2
  const elementTop = centerY - elementHeight / 2
  return {
    left: elementLeft - PADDING,
    top: elementTop - PADDING,
    right: elementLeft + elementWidth + PADDING,
    bottom: elementTop + elementHeight + PADDING,
    width: elementWidth + 2 * PADDING,
    height: elementHeight + 2 * PADDING,
    ...{ centerX, centerY, elementLeft, elementTop, elementWidth, elementHeight },
    ...{ originalWidth, originalHeight, scale },
  }
}

/** The room that an element takes on the face, as it is turned. */
function extentOf(element: CanvasElement, context: Measuring) {
  const { centerX, centerY, elementWidth, elementHeight } = getElementDisplayBounds(element, context)
  const turn = (element.rotation ?? 0) * DEGREE
  const [cosine, sine] = [Math.abs(Math.cos(turn)), Math.abs(Math.sin(turn))]
  return {
    ...{ centerX, centerY },
    width: elementWidth * cosine + elementHeight * sine,
    height: elementWidth * sine + elementHeight * cosine,
  }
}

export function reachesBeyond(element: CanvasElement, face: Size, context: Measuring) {
  const { centerX, centerY, width, height } = extentOf(element, context)
  const isCut = (centre: number, length: number, whole: number) =>
    centre < length / 2 || centre > whole - length / 2
  return isCut(centerX, width, face.width) || isCut(centerY, height, face.height)
}

/** How far the icons reach beyond the element's box. */
const REACH_OF_ICONS = PADDING + CONTROL_SIZE / 2

/** Moves an element so that it is completely inside, with its icons in reach. One that is too large is made smaller. */
export function placedWhole(element: CanvasElement, face: Size, context: Measuring): ElementChanges {
  const { centerX, centerY, width, height } = extentOf(element, context)
  const room = { width: face.width - 2 * REACH_OF_ICONS, height: face.height - 2 * REACH_OF_ICONS }
  const fit = Math.min(1, room.width / width, room.height / height)
  const shift = (centre: number, length: number, whole: number) => {
    const least = (length * fit) / 2 + REACH_OF_ICONS
    return Math.max(least, Math.min(centre, whole - least)) - centre
  }
  return {
    x: element.x + shift(centerX, width, face.width),
    y: element.y + shift(centerY, height, face.height),
    scale: (element.scale ?? 1) * fit,
  }
}

/** The icons' places on the frame. */
export const cornersOf = ({ left, top, right, bottom }: DisplayBounds): [Action, Point][] => [
  ['delete', { x: left, y: top }],
  ['rotate', { x: right, y: top }],
  ['resize', { x: right, y: bottom }],
]

/** The point as seen by an element that is turned. */
function turnedBack({ x, y }: Point, { centerX, centerY }: DisplayBounds, rotation = 0): Point {
  const [sine, cosine] = [Math.sin(-rotation * DEGREE), Math.cos(-rotation * DEGREE)]
  const [right, down] = [x - centerX, y - centerY]
  return { x: centerX + right * cosine - down * sine, y: centerY + right * sine + down * cosine }
}

/** The topmost element under a point. */
export function hitTest(elements: readonly CanvasElement[], point: Point, context: Measuring) {
  return elements.findLast((element) => {
    if (!isVisible(element)) return false
    const bounds = getElementDisplayBounds(element, context)
    const { x, y } = turnedBack(point, bounds, element.rotation)
    return (
      Math.abs(x - bounds.centerX) <= bounds.elementWidth / 2 &&
      Math.abs(y - bounds.centerY) <= bounds.elementHeight / 2
    )
  })
}

/** The control icon of an element under a point. */
export function hitTestControlPoints(
  element: CanvasElement,
  point: Point,
  context: Measuring,
): Action | undefined {
  const bounds = getElementDisplayBounds(element, context)
  const { x, y } = turnedBack(point, bounds, element.rotation)
  return cornersOf(bounds).find(([, corner]) => Math.hypot(corner.x - x, corner.y - y) <= REACH)?.[0]
}
