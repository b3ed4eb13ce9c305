import { art } from './art'
import { lookOf } from './looks'
import { box, gradient, picture, text } from './shapes'

interface Banner {
  title: string
  line: string
  action?: string
  background: string[]
  /** Drawings with their place, size and turn. */
  art: [name: string, x: number, y: number, size: number, turn?: number][]
}

const WIDTH = 750
const HEIGHT = 360

const banners: Partial<Record<string, Banner>> = {
  'new-year': {
    title: '新年礼遇季',
    line: '会员满 599 减 120',
    action: '去看看',
    background: ['#3b2430', '#8d3a47', '#e0796a'],
    art: [
      ['red-paper-lantern', 604, 18, 112],
      ['wrapped-gift', 440, 130, 190, -6],
      ['lipstick', 585, 150, 150, 10],
    ],
  },
  journal: {
    title: '青禾手记',
    line: '专柜老师写给你的日常心得',
    action: '去读读',
    background: ['#2c2a3f', '#5b4b8a', '#c9b6e4'],
    art: [
      ['potted-plant', 600, 20, 120],
      ['open-book', 430, 110, 210, -6],
      ['teacup-without-handle', 610, 190, 120],
    ],
  },
}

function shopBanner(shop: string): Banner | undefined {
  const look = lookOf(shop)
  return (
    look && {
      ...look,
      background: look.colours,
      art: [
        [look.art[2], 596, 44, 104, 12],
        [look.art[0], 404, 104, 200, -8],
        [look.art[1], 574, 184, 130, 8],
      ],
    }
  )
}

/** A card with room around it; with "-whole" behind its name, the card alone. */
export function drawBanner(path: string) {
  const name = path.replace(/-whole$/, '')
  const banner = banners[name] ?? shopBanner(name)
  if (!banner) return undefined
  const card = picture(
    WIDTH,
    HEIGHT,
    gradient('ground', ...banner.background),
    box(24, 24, WIDTH - 48, HEIGHT - 36, 'url(#ground)', name === path ? 28 : 0),
    ...banner.art.map((drawing) => art(...drawing)),
    text(banner.title, 64, 130, { size: 46, colour: '#fff', bold: true, spacing: 2 }),
    text(banner.line, 64, 180, { size: 24, colour: 'rgb(255 255 255 / 85%)' }),
    ...(banner.action
      ? [
          `<rect x="64" y="222" width="124" height="46" rx="23" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="2"/>`,
          text(banner.action, 126, 254, { size: 24, colour: '#fff', anchor: 'middle' }),
        ]
      : []),
  )
  return name === path
    ? card
    : picture(WIDTH - 48, HEIGHT - 36, `<g transform="translate(-24 -24)">${card}</g>`)
}
