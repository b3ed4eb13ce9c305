export interface Point {
  x: number
  y: number
}

/** Points of the curve that leaves the first point towards the second and arrives at the third. */
export function bezier([start, control, end]: [Point, Point, Point], count: number) {
  const between = (a: number, b: number, c: number, part: number) =>
    (1 - part) ** 2 * a + 2 * part * (1 - part) * b + part ** 2 * c
  const bezier_points = Array.from({ length: count }, (_point, index) => {
    const part = index / (count - 1)
    return { x: between(start.x, control.x, end.x, part), y: between(start.y, control.y, end.y, part) }
  })
  return { bezier_points }
}

const STEPS = 30
/** How far above both ends the curve is pulled, in px. */
const RISE = 260

/** Where the flying picture shows, step by step, on its way from a finger to the cart. */
export function flightPath(finger: Point, cart: Point): Point[] {
  const control = { x: (finger.x + cart.x) / 2, y: Math.min(finger.y, cart.y) - RISE }
  if (finger.x > cart.x) return bezier([cart, control, finger], STEPS).bezier_points.reverse()
  return bezier([finger, control, cart], STEPS).bezier_points.slice(1, -1)
}
