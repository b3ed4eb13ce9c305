import { art } from './art'
import { shaded } from './festive'
import type { Pictures } from './index'
import { candy, land } from './play'
import { box, picture } from './shapes'

export default {
  'myPrize/huang': () => picture(336, 144, candy(336, 144, '')),
  'myPrize/hui': () => picture(336, 144, box(0, 0, 336, 144, '#6c6c76', 72)),
  'live/home/cloud': () => picture(780, 336, land(0, -400, 780, 1688)),
  'live/home/qrCodePopUrl': () =>
    picture(
      620,
      760,
      shaded(0, 0, 620, 760, ['#ffe3a8', '#fffdf8', '#fffaf0'], 44),
      art('sparkles', 70, 70, 64),
      art('sparkles', 490, 120, 48),
    ),
} satisfies Pictures
