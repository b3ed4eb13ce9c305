import { art } from './art'
import { disc, heading, rays, shaded } from './festive'
import type { Pictures } from './index'
import { logo, paperRain, sprout } from './play'
import { picture } from './shapes'

const BACKGROUNDS: Record<string, string[]> = {
  'teddy-bear': ['#fff0c9', '#ffc98f'],
  teapot: ['#d8f3e4', '#8fd0b4'],
  camping: ['#cfe6ff', '#8fb6f0'],
}

const SIZE = 600
const scene = (name: string) =>
  [
    shaded(0, 0, SIZE, SIZE, BACKGROUNDS[name] ?? ['#fff', '#eee']),
    disc(300, 310, 230, '#fff', 0.4),
    paperRain(SIZE, SIZE, 24),
    art(name, 90, 90, 420),
  ].join('')

/** "teapot-4": the fifth of nine pieces, row by row. */
function piece(name: string) {
  const [, drawing, index] = /^(.+)-(\d)$/.exec(name) ?? []
  if (!drawing) return undefined
  const [x, y] = [Number(index) % 3, Math.floor(Number(index) / 3)].map((cell) => cell * 200)
  return picture(
    200,
    200,
    `<svg width="200" height="200" viewBox="${x} ${y} 200 200">${scene(drawing)}</svg>`,
  )
}

const item = (name: string, colours: string[]) =>
  picture(92, 92, shaded(0, 0, 92, 92, colours, 46), art(name, 18, 18, 56))

export default {
  'puzzle/whole/*': (name) => picture(SIZE, SIZE, scene(name)),
  'puzzle/piece/*': piece,
  'live/pintu/act-deesc-bg': () =>
    picture(
      780,
      1688,
      shaded(0, 0, 780, 1688, ['#5b3aa8', '#9066d4', '#cfa9ee', '#f6d9f4']),
      disc(90, 340, 190, '#fff', 0.07),
      disc(720, 620, 260, '#fff', 0.08),
      disc(120, 1180, 240, '#fff', 0.1),
      art('puzzle-piece', 610, 1090, 140, 24),
    ),
  'live/pintu/logo': () =>
    picture(
      500,
      400,
      shaded(0, 0, 500, 400, ['#5b3aa8', '#cfa9ee']),
      logo('拼图得好礼', 500, 140, 76, '#3a1d86'),
      art('puzzle-piece', 170, 190, 160),
    ),
  'live/pintu/index-icon': () =>
    picture(
      480,
      480,
      rays(240, 250, 240, '#ffe9b8'),
      sprout(120, 120, 230, 272),
      art('puzzle-piece', 280, 250, 150, 14),
      logo('拼图游戏', 480, 90, 84, '#3a1d86'),
    ),
  'live/pintu/act-title': () => picture(420, 110, logo('拼图游戏', 420, 80, 76, '#3a1d86')),
  'live/pintu/rays': () => picture(700, 700, rays(350, 350, 350)),
  'live/pintu/help': () => picture(300, 260, art('handshake', 70, 10, 170), sprout(190, 110, 110, 130)),
  'live/pintu/not-started': () =>
    picture(
      686,
      700,
      sprout(210, 60, 270, 320),
      heading('活动还没有开始', 343, 470, 48),
      heading('过几天再来看看吧', 343, 540, 32),
    ),
  'live/pintu/acr-desc-icon': () => item('scroll', ['#ffe9ae', '#ffb938']),
  'live/pintu/share-icon': () => item('love-letter', ['#ffd0d8', '#ff8fa8']),
  'live/pintu/my-prize': () => item('wrapped-gift', ['#d8f3e4', '#7ccba4']),
} satisfies Pictures
