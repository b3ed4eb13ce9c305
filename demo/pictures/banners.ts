import { art } from './art'
import { box, gradient, picture, text } from './shapes'

interface Banner {
  title: string
  line: string
  action?: string
  ground: string[]
  /** Drawings with their place, size and turn. */
  art: [name: string, x: number, y: number, size: number, turn?: number][]
}

const WIDTH = 750
const HEIGHT = 360

const banners: Record<string, Banner> = {
  'new-year': {
    title: '新年礼遇季',
    line: '会员满 599 减 120',
    action: '去看看',
    ground: ['#3b2430', '#8d3a47', '#e0796a'],
    art: [
      ['red-paper-lantern', 600, -10, 130],
      ['wrapped-gift', 440, 130, 190, -6],
      ['lipstick', 585, 150, 150, 10],
    ],
  },
  beauty: {
    title: '冬日润泽',
    line: '护肤彩妆，专柜正品',
    ground: ['#5b2733', '#b4616f', '#edb9b0'],
    art: [
      ['rose', 590, 30, 130, 14],
      ['lotion-bottle', 430, 110, 200, -8],
      ['lipstick', 570, 150, 160, 12],
    ],
  },
  sport: {
    title: '开年动起来',
    line: '跑鞋球具，第二件八折',
    ground: ['#12283f', '#2d5f8d', '#8fc1dd'],
    art: [
      ['basketball', 610, 30, 110],
      ['running-shoe', 420, 100, 240, -14],
    ],
  },
  home: {
    title: '把家过成诗',
    line: '一盏灯，一壶茶，一株绿',
    ground: ['#26382d', '#56765f', '#c2d2b4'],
    art: [
      ['potted-plant', 580, 60, 160],
      ['teapot', 410, 150, 170, -4],
    ],
  },
  journal: {
    title: '青禾手记',
    line: '专柜老师写给你的日常心得',
    action: '去读读',
    ground: ['#2c2a3f', '#5b4b8a', '#c9b6e4'],
    art: [
      ['potted-plant', 600, 20, 120],
      ['open-book', 430, 110, 210, -6],
      ['teacup-without-handle', 610, 190, 120],
    ],
  },
  food: {
    title: '年货先备起来',
    line: '产地直采，同城当天送达',
    ground: ['#5a3212', '#b8742c', '#f1c983'],
    art: [
      ['tangerine', 590, 50, 130, 8],
      ['teacup-without-handle', 420, 130, 180],
      ['cookie', 590, 190, 120],
    ],
  },
}

export function drawBanner(name: string) {
  const banner = banners[name]
  if (!banner) return undefined
  return picture(
    WIDTH,
    HEIGHT,
    gradient('ground', ...banner.ground),
    box(24, 24, WIDTH - 48, HEIGHT - 36, 'url(#ground)', 28),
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
}
