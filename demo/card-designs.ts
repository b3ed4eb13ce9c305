/** What members design their own gift cards with: ready-made faces, backgrounds, stickers, lettering and fonts. */

export const BACKGROUNDS = ['sunset', 'lanterns', 'blossom', 'garden', 'night', 'paper'] as const
export type Background = (typeof BACKGROUNDS)[number]

export interface Theme {
  id: string
  category: string
  title: string
  line: string
  art: string
  background: [string, string]
}

const theme =
  (category: string) =>
  (id: number, title: string, line: string, art: string, from: string, to: string): Theme => ({
    id: String(id),
    category,
    title,
    line,
    art,
    background: [from, to],
  })

const spring = theme('新春')
const birthday = theme('生日')
const love = theme('爱意')
const thanks = theme('感谢')
const everyday = theme('日常')

export const THEMES: Theme[] = [
  spring(7101, '新年快乐', '岁岁常欢愉', 'red-paper-lantern', '#a5161f', '#e4573d'),
  spring(7102, '福气满满', '好事都会发生', 'red-envelope', '#c33a1e', '#f3a04a'),
  spring(7103, '阖家团圆', '灯火可亲', 'pot-of-food', '#7f1d2c', '#c65a4a'),
  birthday(7111, '生日快乐', '愿望都实现', 'birthday-cake', '#c2527d', '#f7b6a9'),
  birthday(7112, '又长一岁', '越来越好', 'balloon', '#3f7fb8', '#a9d7ee'),
  birthday(7113, '小寿星', '今天你最大', 'teddy-bear', '#c9803a', '#f7d79a'),
  love(7121, '爱你呀', '今天也是', 'two-hearts', '#b23a63', '#f2a1b4'),
  love(7122, '纪念日', '一年又一年', 'rose', '#6d2b45', '#c26a78'),
  thanks(7131, '谢谢你', '一直都在', 'bouquet', '#2f6b57', '#9cc9a6'),
  thanks(7132, '老师辛苦了', '桃李芬芳', 'sunflower', '#4c6a2c', '#c3bf63'),
  everyday(7141, '喝杯热茶', '歇一会儿', 'teacup-without-handle', '#5e5138', '#b9a77d'),
  everyday(7142, '周末愉快', '出门走走', 'sailboat', '#23627c', '#8cc5c9'),
]

/** Drawings of the Noto emoji set, by category. */
export const STICKERS = {
  节日: 'red-envelope red-paper-lantern firecracker tangerine moon-cake snowman christmas-tree fireworks',
  庆祝: 'balloon birthday-cake party-popper ribbon wrapped-gift crown sparkles confetti-ball',
  花草: 'tulip cherry-blossom sunflower rose bouquet hibiscus four-leaf-clover maple-leaf',
  爱心: 'red-heart two-hearts sparkling-heart heart-with-arrow love-letter kiss-mark ring hugging-face',
  萌物: 'rabbit-face panda cat-face dog-face teddy-bear hatching-chick penguin unicorn',
}

export interface Lettering {
  words: string[]
  colour: string
}

export const LETTERING: Record<string, Record<string, Lettering>> = {
  祝福: {
    birthday: { words: ['生日', '快乐'], colour: '#d4567c' },
    newyear: { words: ['新年', '快乐'], colour: '#c8232c' },
    peace: { words: ['平安', '喜乐'], colour: '#2f6b57' },
    luck: { words: ['好运', '连连'], colour: '#d0741a' },
  },
  心里话: {
    love: { words: ['爱你'], colour: '#e0446f' },
    thanks: { words: ['谢谢你'], colour: '#7f5d3d' },
    miss: { words: ['想你了'], colour: '#4a6fb5' },
    best: { words: ['你最棒'], colour: '#8250c4' },
  },
}

/** Gifts that a card of the buyer's own design can carry: names, drawings and what each is worth. */
export const GIFTS: [name: string, art: string, price: number][] = [
  ['下午茶礼卡', 'hot-beverage', 38],
  ['一杯奶茶礼卡', 'bubble-tea', 19.9],
  ['电影之夜礼卡', 'popcorn', 88],
  ['蛋糕礼卡', 'shortcake', 128],
  ['鲜花礼卡', 'bouquet', 168],
  ['冰淇淋礼卡', 'soft-ice-cream', 25],
  ['童书礼卡', 'books', 66],
  ['口红礼卡', 'lipstick', 299],
  ['跑鞋礼卡', 'running-shoe', 500],
  ['水果礼卡', 'strawberry', 58],
  ['耳机礼卡', 'headphone', 399],
  ['好茶礼卡', 'teapot', 199],
  ['热汤火锅礼卡', 'pot-of-food', 258],
  ['任意买礼卡', 'shopping-bags', 100],
]
