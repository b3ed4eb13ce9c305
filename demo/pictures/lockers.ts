import type { Pictures } from '.'
import { art } from './art'
import { box, centred, gradient, onGradient, picture, text } from './shapes'

const icon = (name: string, background: string) => () =>
  picture(160, 160, box(0, 0, 160, 160, background, 40), art(name, 26, 26, 108))

/** A cabinet whose boxes are so wide and high, with one door open. */
function cabinet(columns: number, rows: number) {
  const width = 112 / columns
  const height = 112 / rows
  const doors = Array.from({ length: columns * rows }, (_, index) => {
    const x = 24 + (index % columns) * width
    const y = 24 + Math.floor(index / columns) * height
    const isOpen = index === columns * rows - 1
    return [
      box(x + 2, y + 2, width - 4, height - 4, isOpen ? '#ffd76a' : '#5b95f5', 5),
      isOpen ? art('luggage', x + width / 2 - 16, y + height / 2 - 16, 32) : '',
      isOpen ? '' : box(x + width - 12, y + height / 2 - 5, 4, 10, '#dce9ff', 2),
    ].join('')
  })
  return picture(160, 160, box(0, 0, 160, 160, '#eaf1fe', 40), box(16, 16, 128, 128, '#2f6fed', 12), ...doors)
}

const HOUSE = 'M12 40 48 10 84 40V84H58V60H38V84H12Z'
const PERSON = 'M48 10a18 18 0 1 1 0 36 18 18 0 0 1 0-36ZM14 86c0-22 15-34 34-34s34 12 34 34Z'
const mark = (path: string, colour: string) => () =>
  picture(
    96,
    96,
    `<path d="${path}" fill="${colour}" stroke="${colour}" stroke-width="4" stroke-linejoin="round"/>`,
  )

const BLUE = '#2f6fed'

const advert = (title: string, line: string, name: string, ...background: string[]) =>
  onGradient(
    714,
    250,
    background,
    0,
    art(name, 500, 34, 182, -8),
    text(title, 44, 112, { size: 46, colour: '#fff', bold: true }),
    text(line, 44, 164, { size: 27, colour: '#ffffffdd' }),
  )

const ADVERTS: Record<string, () => string> = {
  coffee: () => advert('存好包，喝杯咖啡', '领券中心有 1F 咖啡立减券', 'hot-beverage', '#6b3f2a', '#c98a5b'),
  parking: () => advert('开车来的？', '在这里交停车费，15 分钟内离场', 'automobile', '#1a3f8f', '#5b95f5'),
}

export default {
  'storagelocker/bg-1': () =>
    picture(750, 180, gradient('sky', '#8fb9fb', '#b9d4fd'), box(0, 0, 750, 180, 'url(#sky)')),
  'storagelocker/bg-2': () =>
    picture(
      750,
      900,
      '<defs><linearGradient id="fall" x2="0" y2="1"><stop stop-color="#8fb9fb"/><stop offset="1" stop-color="#f5f5f7"/></linearGradient></defs>',
      box(0, 0, 750, 900, 'url(#fall)'),
      '<circle cx="640" cy="250" r="170" fill="#fff" opacity=".14"/>',
      '<circle cx="60" cy="420" r="120" fill="#fff" opacity=".12"/>',
    ),
  'storagelocker/survive': icon('luggage', '#eaf1fe'),
  'storagelocker/get': icon('unlocked', '#fef6dc'),
  'storagelocker/neighbourhood': icon('world-map', '#e8f6ef'),
  'storagelocker/my-order': icon('receipt', '#eaf1fe'),
  'storagelocker/voucher': icon('ticket', '#fdeeee'),
  'storagelocker/service': icon('headphone', '#f3ecfb'),
  'storagelocker/avatar': () =>
    picture(160, 160, box(0, 0, 160, 160, '#dce9ff'), art('grinning-face', 24, 24, 112)),
  'storagelocker/icon-home': mark(HOUSE, '#8d97a8'),
  'storagelocker/icon-home-white': mark(HOUSE, '#fff'),
  'storagelocker/icon-me': mark(PERSON, '#8d97a8'),
  'storagelocker/icon-my-white': mark(PERSON, '#fff'),
  'storagelocker/big': () => cabinet(1, 2),
  'storagelocker/middle': () => cabinet(2, 2),
  'storagelocker/small': () => cabinet(3, 3),
  'storagelocker/self-service-cabinet': () => cabinet(2, 3),
  'storagelocker/cabinet': () => cabinet(3, 2),
  'storagelocker/reach': () =>
    picture(
      300,
      240,
      '<ellipse cx="150" cy="216" rx="120" ry="14" fill="#2458b8" opacity=".15"/>',
      box(40, 30, 220, 180, BLUE, 18),
      ...[0, 1, 2, 3, 4, 5].map((index) =>
        box(54 + (index % 3) * 66, 44 + Math.floor(index / 3) * 78, 60, 72, '#8fb9fb', 8),
      ),
      box(88, 88, 124, 64, '#fff', 32),
      centred('已满', 150, 133, 36, BLUE),
    ),
  'storagelocker/success': () =>
    picture(
      280,
      280,
      '<circle cx="140" cy="140" r="130" fill="#eaf1fe"/>',
      art('luggage', 62, 62, 150),
      `<circle cx="206" cy="206" r="42" fill="#1f9d63" stroke="#fff" stroke-width="8"/><path d="m186 207 14 14 28-30" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  'storagelocker/adverts/*': (name) => ADVERTS[name]?.(),
} satisfies Pictures
