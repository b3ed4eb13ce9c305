import type { Pictures } from '.'
import { art } from './art'
import { box, gradient, picture } from './shapes'

const scene =
  (name: string, background: string, mark = '') =>
  () =>
    picture(
      240,
      240,
      `<circle cx="120" cy="120" r="112" fill="${background}"/>`,
      art(name, 52, 46, 136),
      mark,
    )

const DONE =
  '<circle cx="176" cy="176" r="38" fill="#1f9d63" stroke="#fff" stroke-width="8"/><path d="m158 177 13 13 25-27" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>'

export default {
  'gift/shop': scene('department-store', '#f5f5f7'),
  'invoice/success': scene('receipt', '#e8f6ef', DONE),
  'invoice/wait': scene('hourglass-not-done', '#fef6dc'),
  'invoice/invoice-info-bg': () =>
    picture(
      750,
      240,
      gradient('ground', '#a4262c', '#e0665a'),
      box(0, 0, 750, 240, 'url(#ground)'),
      art('receipt', 560, 36, 150, -10),
    ),
} satisfies Pictures
