/* How the wheel turns: it gathers speed, keeps it while the draw is on its way, and comes to rest like a real one. */

const TURN = 360
/** Degrees a millisecond, at full speed. */
const SPEED = 0.72
/** Milliseconds until the wheel is at full speed. */
export const RAMP = 600
/** A draw that takes longer than this has failed. */
const LONGEST = 120_000

/** The speed follows quadratic and cubic curves, so that it never jumps. */
const GATHERING = 'cubic-bezier(0.333, 0, 0.667, 0.333)'
const SLOWING = 'cubic-bezier(0.333, 1, 0.667, 1)'
/** The slope with which the slowing curve begins. */
const SLOWING_START = 3

/** Degrees turned after so many milliseconds. */
export const turnedAfter = (time: number) =>
  time < RAMP ? (SPEED * time * time) / (2 * RAMP) : SPEED * (time - RAMP / 2)

const at = (angle: number) => ({ transform: `rotate(${angle}deg)` })

export const running = (from: number): [Keyframe[], KeyframeAnimationOptions] => [
  [
    { ...at(from), easing: GATHERING },
    { ...at(from + turnedAfter(RAMP)), offset: RAMP / LONGEST },
    at(from + turnedAfter(LONGEST)),
  ],
  { duration: LONGEST, fill: 'forwards' },
]

/** The angle at which the wheel rests: the next that shows `target`, at least so many turns on. */
export function restAfter(angle: number, target: number, turns: number) {
  const least = angle + turns * TURN
  return least + ((((target - least) % TURN) + TURN) % TURN)
}

export const slowing = (from: number, to: number): [Keyframe[], KeyframeAnimationOptions] => [
  [at(from), at(to)],
  { duration: (SLOWING_START * (to - from)) / SPEED, easing: SLOWING, fill: 'forwards' },
]

/** The angle that brings a slot under the pointer, a little off its middle as chance has it. */
export const angleOf = (slot: number, slots: number, chance = Math.random()) =>
  -(slot + (chance - 0.5) * 0.6) * (TURN / slots)
