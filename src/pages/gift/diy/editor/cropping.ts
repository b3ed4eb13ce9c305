import { distanceOf, type Point } from '@/composables/touches'
import { TARGET_HEIGHT, TARGET_WIDTH } from './geometry'

export interface Box {
  x: number
  y: number
  width: number
  height: number
}

export interface Size {
  width: number
  height: number
}

const RATIO = TARGET_WIDTH / TARGET_HEIGHT
/** On a very long or flat picture the frame comes nearer to its edges. */
const LARGEST_SHARE = 0.1

const centred = ({ width, height }: Size, around: Box): Box => ({
  x: around.x + (around.width - width) / 2,
  y: around.y + (around.height - height) / 2,
  width,
  height,
})

/** The whole picture in the middle of the canvas. */
export function fitted(picture: Size, canvas: Size): Box {
  const factor = Math.min(canvas.width / picture.width, canvas.height / picture.height)
  const size = { width: picture.width * factor, height: picture.height * factor }
  return centred(size, { x: 0, y: 0, ...canvas })
}

/** The largest frame of a card's proportions inside the drawn picture, less a margin in px. */
export function frameIn(drawn: Box, margin: number): Box {
  const kept = Math.min(margin, drawn.width * LARGEST_SHARE, drawn.height * LARGEST_SHARE)
  const width = Math.min(drawn.width - 2 * kept, (drawn.height - 2 * kept) * RATIO)
  return centred({ width, height: width / RATIO }, drawn)
}

/** How far the picture may be scaled, measured from the size that fits. */
const LEAST = 0.3
const MOST = 3

/** A pinch: the point between the fingers stays where it was when they came down. */
export function pinched(start: Box, fitted: Box, from: readonly Point[], to: readonly Point[]): Box {
  if (!distanceOf(from)) return start
  const wanted = (start.width * distanceOf(to)) / distanceOf(from)
  const width = Math.max(LEAST * fitted.width, Math.min(wanted, MOST * fitted.width))
  const factor = width / start.width
  const middle = { x: (from[0].x + from[1].x) / 2, y: (from[0].y + from[1].y) / 2 }
  return {
    x: middle.x + (start.x - middle.x) * factor,
    y: middle.y + (start.y - middle.y) * factor,
    width,
    height: start.height * factor,
  }
}

export const holdsAnything = (frame: Box, drawn: Box) =>
  frame.x < drawn.x + drawn.width &&
  frame.x + frame.width > drawn.x &&
  frame.y < drawn.y + drawn.height &&
  frame.y + frame.height > drawn.y

const within = (value: number, most: number) => Math.max(0, Math.min(value, most))

/** The part of the picture that is cropped, in its own pixels. */
export function cropInfoOf(frame: Box, drawn: Box, picture: Size): Box {
  const scale = picture.width / drawn.width
  const x = within((frame.x - drawn.x) * scale, picture.width)
  const y = within((frame.y - drawn.y) * scale, picture.height)
  return {
    x: Math.round(x),
    y: Math.round(y),
    width: Math.round(Math.max(1, Math.min(frame.width * scale, picture.width - x))),
    height: Math.round(Math.max(1, Math.min(frame.height * scale, picture.height - y))),
  }
}

/** Where the whole picture lies on an export of what the frame shows. */
export function placedFor(target: Size, frame: Box, drawn: Box): Box {
  const scale = target.width / frame.width
  return {
    x: (drawn.x - frame.x) * scale,
    y: (drawn.y - frame.y) * scale,
    width: drawn.width * scale,
    height: drawn.height * scale,
  }
}
