import type { Pictures } from '.'
import { art } from './art'
import { box, centred, gradient, picture, text } from './shapes'

const NAMES: Record<string, string> = { 201: '西林店', 203: '东门店', 301: '江北店' }

/** The board at the entrance, as a tall picture. */
function tariff(store: string) {
  const name = NAMES[store]
  if (!name) return undefined
  const rows = [
    ['每小时', '6 元', '不足 1 小时按 1 小时计'],
    ['24 小时封顶', '60 元', '次日重新计费'],
    ['金卡会员', '每日免 1 小时', '缴费时自动减免'],
    ['积分抵扣', '500 积分 = 1 小时', '每 100 积分抵 1.20 元'],
    ['缴费后', '15 分钟内离场', '超时将重新计费'],
  ]
  return picture(
    750,
    1000,
    gradient('ground', '#c8232c', '#e9725d'),
    box(0, 0, 750, 1000, 'url(#ground)'),
    art('automobile', 520, 40, 180),
    text(`青禾百货 ${name}`, 56, 110, { size: 34, colour: '#ffe3da' }),
    text('停车收费标准', 56, 172, { size: 56, colour: '#fff', bold: true }),
    box(36, 232, 678, 732, '#fff', 32),
    ...rows.flatMap(([label, price, hint], index) => [
      text(label, 76, 312 + index * 138, { size: 30, colour: '#5d5d66' }),
      text(price, 674, 312 + index * 138, { size: 40, bold: true, anchor: 'end' }),
      text(hint, 674, 354 + index * 138, { size: 24, colour: '#8a8a94', anchor: 'end' }),
      index < rows.length - 1 ? box(76, 382 + index * 138, 598, 2, '#ededf1') : '',
    ]),
  )
}

const MODELS = ['automobile', 'oncoming-automobile', 'sport-utility-vehicle', 'taxi', 'oncoming-taxi']
const PILLARS: Record<string, string> = { B1: '#2f6fed', B2: '#1f9d63', B3: '#f27a1a' }

/** What a camera of the garage sees: "front-B1-A027". */
function parkedCar(name: string) {
  const [view, floor, space] = decodeURIComponent(name).split('-')
  if (!space) return undefined
  const colour = PILLARS[floor] ?? '#8250c4'
  const model = MODELS[(space.charCodeAt(0) + Number(space.slice(1))) % MODELS.length]
  const left = view === 'side' ? 170 : 200
  return picture(
    600,
    400,
    gradient('wall', '#e4e4ea', '#c9cad3'),
    box(0, 0, 600, 250, 'url(#wall)'),
    box(0, 250, 600, 150, '#8d909c'),
    '<path d="M120 250 40 400M480 250 560 400" stroke="#fff" stroke-width="8"/>',
    box(106, 0, 76, 270, colour),
    centred(floor, 144, 90, 38),
    box(366, 44, 124, 56, '#fff', 10),
    text(space, 428, 83, { size: 32, bold: true, anchor: 'middle' }),
    '<ellipse cx="300" cy="334" rx="130" ry="16" opacity=".25"/>',
    art(model, left, 130, 220),
  )
}

const ADVERTS: Record<string, [title: string, line: string, icon: string, ...background: string[]]> = {
  'new-year': ['新年停车礼', '金卡会员每日免费停车 1 小时', 'tangerine', '#8f1a22', '#d9574a', '#f0a06c'],
  charge: ['边逛边充电', 'B1 层 12 个充电车位，停好就能充', 'high-voltage', '#12503a', '#2f9a6c', '#a9dcb8'],
}

function advert(name: string) {
  const found = ADVERTS[name]
  if (!found) return undefined
  const [title, line, icon, ...background] = found
  return picture(
    702,
    184,
    gradient('ground', ...background),
    box(0, 0, 702, 184, 'url(#ground)'),
    art(icon, 530, 20, 144, -6),
    text(title, 36, 80, { size: 36, colour: '#fff', bold: true }),
    text(line, 36, 126, { size: 24, colour: '#ffe9e0' }),
  )
}

export default {
  'parking/tariff/*': tariff,
  'parking/cars/*': parkedCar,
  'parking/adverts/*': advert,
} satisfies Pictures
