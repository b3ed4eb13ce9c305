import { angleOf, distanceOf, useTouches, type Point } from '@/composables/touches'
import type { CanvasElement, ElementChanges } from './elements'
import { getElementDisplayBounds, hitTest, hitTestControlPoints, type Action } from './geometry'

const DEGREES = 180 / Math.PI

/** What the gestures do to the face. */
export interface Editing {
  elements: readonly CanvasElement[]
  selected: () => CanvasElement | undefined
  context: () => CanvasRenderingContext2D | undefined
  /** px of the drawing area for each px on screen. */
  zoom: () => number
  selectElement: (element?: CanvasElement) => void
  deleteElement: (id: string) => void
  moveElement: (element: CanvasElement, right: number, down: number) => void
  scaleElement: (element: CanvasElement, factor: number) => void
  rotateElement: (element: CanvasElement, degrees: number) => void
  /** Changes an element without telling the host. */
  adjust: (element: CanvasElement, changes: ElementChanges) => void
  /** Paints once for all changes of the task. */
  together: (task: () => void) => void
}

/** Growth beyond this is slowed tenfold. */
const EASY_SCALE = 5

function dampened(scale: number) {
  if (scale < 0.1) return 0.1
  return scale > EASY_SCALE ? EASY_SCALE + 0.1 * (scale - EASY_SCALE) : scale
}

/** Touches on the canvas: they select, drag, and use the control icons; two fingers turn and scale the selection. */
export function useEditingTouches(editing: Editing) {
  /** What a move of the fingers does until they are lifted. */
  let follow: ((fingers: Point[]) => void) | undefined

  const onFace = (fingers: readonly Point[]) =>
    fingers.map(({ x, y }) => ({ x: x * editing.zoom(), y: y * editing.zoom() }))

  function drag(element: CanvasElement, [from]: Point[]) {
    let last = from
    return ([point]: Point[]) => {
      editing.moveElement(element, point.x - last.x, point.y - last.y)
      last = point
    }
  }

  function turnOrResize(action: Action, element: CanvasElement, start: Point) {
    const { centerX: x, centerY: y } = getElementDisplayBounds(element, editing.context()!)
    const pivot = { x, y }
    const { rotation = 0, scale = 1 } = element
    const startAngle = angleOf([pivot, start])
    const startDistance = distanceOf([pivot, start])
    return ([point]: Point[]) => {
      if (action === 'rotate') {
        const turned = (angleOf([pivot, point]) - startAngle) * DEGREES
        editing.adjust(element, { rotation: rotation + turned })
      } else if (startDistance > 0) {
        editing.adjust(element, { scale: dampened((scale * distanceOf([pivot, point])) / startDistance) })
      }
    }
  }

  function pinch(element: CanvasElement, fingers: Point[]) {
    let last = fingers
    return (now: Point[]) => {
      const distance = distanceOf(last)
      if (distance > 0) {
        editing.together(() => {
          editing.scaleElement(element, distanceOf(now) / distance)
          editing.rotateElement(element, (angleOf(now) - angleOf(last)) * DEGREES)
        })
      }
      last = now
    }
  }

  function begin(fingers: Point[]): typeof follow {
    const context = editing.context()
    if (!context) return undefined
    const held = editing.selected()
    if (fingers.length === 2) return held && pinch(held, fingers)

    const [point] = fingers
    const action = held && hitTestControlPoints(held, point, context)
    if (action === 'delete') return void editing.deleteElement(held!.id)
    if (action) return turnOrResize(action, held!, point)

    const touched = hitTest(editing.elements, point, context)
    editing.selectElement(touched)
    return touched && drag(touched, fingers)
  }

  return useTouches({
    started: (fingers) => (follow = begin(onFace(fingers))),
    moved: (fingers) => follow?.(onFace(fingers)),
    ended: () => (follow = undefined),
  })
}
