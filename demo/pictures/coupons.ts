import type { Pictures } from '.'
import { art } from './art'
import { disc, stroke } from './festive'
import { box, gradient, levelGradient, picture, text } from './shapes'

const RED = '#dd2a33'
const GREY = '#a9a9b3'
const GOLD = '#a07a56'
const BACKGROUNDS = ['#fdf0e4', '#f7e9ec', '#eaf1f8', '#edf3e8']

/** A round rubber stamp, a little askew. */
const stamp = (words: string, colour = GREY) =>
  picture(
    200,
    200,
    `<g transform="rotate(-18 100 100)" opacity=".9"><g fill="none" stroke="${colour}">`,
    '<circle cx="100" cy="100" r="92" stroke-width="5" fill="#fff" fill-opacity=".75"/>',
    '<circle cx="100" cy="100" r="78" stroke-width="2" stroke-dasharray="5 6"/></g>',
    text('★ ★ ★', 100, 64, { size: 18, colour, anchor: 'middle' }),
    text(words, 100, 116, { size: 42, colour, bold: true, anchor: 'middle' }),
    text('★ ★ ★', 100, 150, { size: 18, colour, anchor: 'middle' }),
    '</g>',
  )

function banner(height: number, colours: string[], ink: string, title: string, line: string, icon: string) {
  const size = Math.min(height * 0.72, 170)
  return picture(
    702,
    height,
    gradient('ground', ...colours),
    box(0, 0, 702, height, 'url(#ground)'),
    `<circle cx="590" cy="${height / 2}" r="${size}" fill="#fff" opacity=".18"/>`,
    art(icon, 590 - size / 2, (height - size) / 2, size, -8),
    text(title, 40, height / 2 - 2, { size: 40, colour: ink, bold: true, spacing: 2 }),
    text(line, 40, height / 2 + 38, { size: 23, colour: ink }),
  )
}

const roundButton = (background: string, top: string, bottom: string) =>
  picture(
    168,
    168,
    box(0, 0, 168, 168, background, 84),
    text(top, 84, 78, { size: 46, colour: '#fff', bold: true, anchor: 'middle' }),
    text(bottom, 84, 128, { size: 46, colour: '#fff', bold: true, anchor: 'middle' }),
  )

const tile = (icon: string) =>
  picture(
    320,
    320,
    box(0, 0, 320, 320, BACKGROUNDS[icon.length % BACKGROUNDS.length]),
    art(icon, 65, 65, 190),
  )

const cover = (colours: string[], icon: string, words: string) =>
  picture(
    640,
    320,
    gradient('ground', ...colours),
    box(0, 0, 640, 320, 'url(#ground)'),
    '<circle cx="320" cy="135" r="112" fill="#fff" opacity=".22"/>',
    art(icon, 240, 55, 160),
    text(words, 320, 288, { size: 28, colour: '#fff', bold: true, anchor: 'middle', spacing: 4 }),
  )

/** Looks like a QR code and is none. */
function blurredCode() {
  const cells = Array.from({ length: 441 }, (_, cell) =>
    Math.sin(cell * cell * 7.3) > 0
      ? box(32 + (cell % 21) * 16, 32 + Math.floor(cell / 21) * 16, 16, 16, '#dcdce2')
      : '',
  )
  return picture(
    400,
    400,
    '<filter id="blur"><feGaussianBlur stdDeviation="4"/></filter>',
    `<g filter="url(#blur)">${cells.join('')}</g>`,
  )
}

const STATES: Record<string, () => string> = {
  '01': () => stamp('待使用', RED),
  '02': () => stamp('已使用'),
  '03': () => stamp('已过期'),
  '04': () => stamp('已作废'),
  '05': () => stamp('未生效', GOLD),
  '07': () => stamp('赠送中', GOLD),
  '08': () => stamp('未激活', GOLD),
}

/** Cut out of a ticket's upper and lower edge. */
const notches = (x: number, height: number) => [0, height].map((y) => disc(x, y, 12, '#f5f5f7')).join('')

/** What the card of an activity lies on, and its tinted side. */
const ticket = (height: number, divider: number) => () =>
  picture(702, height, box(0, 0, 702, height, '#fff'), notches(divider, height))
const ticketSide = (width: number, height: number, edge: number) => () =>
  picture(width, height, box(0, 0, width, height, '#fff7f6'), notches(edge, height))

const badge =
  (...colours: string[]) =>
  () =>
    picture(120, 40, levelGradient('ground', ...colours), box(0, 0, 120, 40, 'url(#ground)'))

/** The app writes a present's value on it in white. */
const packet = () =>
  picture(
    640,
    260,
    gradient('ground', '#dd2a33', '#b81d27'),
    box(0, 0, 640, 260, 'url(#ground)'),
    disc(560, 40, 130, '#fff', 0.06),
    disc(60, 250, 110, '#fff', 0.06),
    disc(0, 130, 16, '#fff'),
    disc(640, 130, 16, '#fff'),
  )

const WARM = ['#f2685f', '#c8232c']
const FADED = ['#c4c4cc', '#9b9ba5']

export default {
  'coupon/arts/*': tile,
  'coupon/Invalid': () => stamp('已失效'),
  'coupon/advert': () =>
    banner(140, ['#f9e6cf', '#efc99c'], '#6b4420', '省钱攻略', '好券一页看全，逛店更划算', 'red-envelope'),
  'coupon/tiktok': () => roundButton('#1c1c1f', '抖音', '兑券'),
  'live/coupon/status*': (status) => STATES[status]?.(),
  'live/coupon/blurry-qrcode': blurredCode,
  'live/coupon/new': () =>
    picture(
      136,
      64,
      `<path d="M0 48A48 48 0 0 1 48 0h88v32a32 32 0 0 1-32 32H0Z" fill="#fdeccb"/>`,
      text('新到', 72, 46, { size: 40, colour: RED, bold: true, anchor: 'middle' }),
    ),
  'storagelocker/no-data': () =>
    picture(320, 320, '<circle cx="160" cy="160" r="140" fill="#ededf1"/>', art('ticket', 75, 75, 170, -12)),
  '1/material/a875a3f8-23af-4147-a591-a2246b1a21c0': () =>
    banner(180, WARM, '#fff', '天天领好券', '免费领 · 限时抢 · 积分兑', 'red-envelope'),
  '-1/material/2c6a4778-47e6-4311-87ba-25c2bbd560a2': () =>
    picture(
      750,
      200,
      gradient('ground', '#fff', '#fde3e1'),
      box(0, 0, 750, 200, 'url(#ground)'),
      disc(700, 30, 120, '#fff', 0.5),
    ),
  '-1/material/e5c43d18-47fd-4f32-9534-bf9deaff0d82': ticket(280, 472),
  '-1/material/8d83c2fe-b483-4119-a269-5e8cb49af8b7': ticketSide(230, 280, 0),
  '-1/material/5c1e883f-6b9a-433f-aa07-9efece3bd73e': ticket(250, 242),
  '-1/material/2ef09705-c481-4901-8298-012bb9bd42b5': ticketSide(242, 250, 242),
  '-1/material/d37e92a8-2b08-4227-8683-cded7e455136': ticket(176, 502),
  '-1/material/dd5fdc69-ea5e-4305-aacd-7ad869d9f5e8': ticketSide(200, 176, 0),
  '-1/material/c4b4bca9-927d-4e3b-9882-842993922315': badge('#dd2a33', '#c8232c'),
  '-1/material/611f53ca-cbc4-4f7b-b638-006b84268306': badge('#178150', '#157a4b'),
  '-1/material/5f157493-45c7-4616-82fb-c021379b4305': badge('#c42f69', '#c8232c'),
  '-1/material/5df11d2d-8182-43fd-aaf7-40c4a6928243': badge('#ffe3a3', '#f6c767'),
  '-1/material/9715966a-0270-43f4-a839-b5ba9e8ec775': badge('#dd2a33', '#b84f06'),
  '-1/material/3f30c4e5-adaa-4d2b-81d1-3d3b471c4652': badge('#dd2a33', '#b84f06'),
  '-1/material/a6e7df29-d47f-4d86-98e2-3fd7c390373f': packet,
  '-1/material/bb885964-709b-4673-8505-25c680a8e74c': packet,
  '-1/material/7d186abe-b098-493b-8ab7-90f628c2d80e': () =>
    picture(96, 96, disc(48, 48, 48, '#157a4b'), stroke('M29 50l13 13 26-28', '#fff', 9)),
  '-1/material/71db1c49-ade6-4509-acd5-46ebd01a42a9': () => stamp('已领取', RED),
  '-1/material/fe4015bf-7e6e-4981-8789-a2d92b7e0672': () => stamp('已抢光'),
  '-1/material/82605642-da48-4a50-897e-26e05b2ab58b': STATES['07'],
  '-1/material/5ba00ad5-c236-41fa-93ea-a4f4fb89a5e8': () => tile('admission-tickets'),
  '-1/material/fc67cabb-a3a3-4476-9cd2-f6f40966fa21': () => cover(WARM, 'wrapped-gift', '送你一份礼券'),
  '-1/material/8e0cf165-ba82-4146-89ca-992f3e376f5f': () => cover(WARM, 'wrapped-gift', '一份心意，等你拆开'),
  '-1/material/d3604358-732d-4b3a-b3b6-f075ce391879': () => cover(FADED, 'package', '已领完'),
  '-1/material/d5e9ce7c-d34a-4ec5-973c-46b385e22fec': () => cover(FADED, 'broken-heart', '已退回'),
  '-1/material/a9f557c4-3bbe-4510-899b-0080e5aa9934': () => picture(96, 96, art('crying-face', 0, 0, 96)),
} satisfies Pictures

export const fileHost = {
  'car/定位@2x': () => picture(96, 96, art('round-pushpin', 0, 0, 96)),
} satisfies Pictures

export const bucket = {
  'client/mp/coupon-center': () => roundButton(RED, '领券', '中心'),
} satisfies Pictures
