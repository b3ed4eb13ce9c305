import { drawing } from '../play'

/* What the scenes of the growth game are made of. Light comes from the upper left: undersides are deeper and cooler. */

const PUFF = `<symbol id="puff" viewBox="0 0 100 100"><path d="M87 50A14 14 0 0 1 80 74A11 11 0 0 1 62 84A14 14 0 0 1 36 85A12 12 0 0 1 18 74A12 12 0 0 1 13 52A15 15 0 0 1 19 26A12 12 0 0 1 39 16A14 14 0 0 1 64 14A11 11 0 0 1 79 28A13 13 0 0 1 87 50z"/><g fill="#f3ffb8" opacity=".34"><path d="M27 36q2-12 14-13-2 12-14 13zM44 27q6-9 16-5-6 9-16 5zM25 54q-3-10 5-15 4 10-5 15z"/></g><g fill="#0d5a2e" opacity=".16"><path d="M58 70q9-6 16 1-9 6-16 1zM70 58q3-9 12-7-2 10-12 7zM42 76q8-3 12 4-9 3-12-4z"/></g></symbol>`
const PETALS = `<g fill="#fff"><circle cy="-5" r="4.4"/><circle cx="4.8" cy="-1.5" r="4.4"/><circle cx="3" cy="4.2" r="4.4"/><circle cx="-3" cy="4.2" r="4.4"/><circle cx="-4.8" cy="-1.5" r="4.4"/></g><circle r="2.8" fill="#ffc23d"/>`
const FLOWER = `<symbol id="flower" viewBox="-10 -10 20 20">${PETALS}</symbol>`
const TRUNK = `<path fill="url(#bark)" d="M92 354c20-14 25-54 21-96-3-30-24-46-42-62l10-10c18 14 32 24 38 38 2-24 3-48 1-74h18c-1 30 1 50 4 70 10-16 24-26 42-38l9 11c-22 15-40 34-44 66-5 44 2 84 24 95-24-8-55-8-81 0z"/><path fill="none" stroke="#5b371d" stroke-width="2.5" stroke-linecap="round" opacity=".4" d="M122 334c4-20 6-40 4-62M141 338c-2-18-2-32 0-48M128 250c1-8 1-14 0-20"/><path fill="#4a2b14" opacity=".35" d="M111 222q20 12 42 0l-2 20q-18 12-37 2z"/>`

const use = (name: string, places: [x: number, y: number, size: number][]) =>
  places
    .map(([x, y, size]) => `<use href="#${name}" x="${x}" y="${y}" width="${size}" height="${size}"/>`)
    .join('')

export const puffs = drawing(
  '0 0 300 120',
  `<defs>${PUFF}${FLOWER}</defs><g fill="url(#leaf2)">${use('puff', [
    [0, 20, 100],
    [180, 14, 110],
  ])}</g><g fill="url(#leaf)">${use('puff', [[70, 4, 130]])}</g>${use('flower', [
    [60, 60, 16],
    [150, 30, 18],
    [226, 54, 16],
  ])}`,
)

export const flower = drawing('-10 -10 20 20', PETALS)
export const store = drawing(
  '0 0 90 80',
  `<path fill="#fff6e4" d="M8 28h74v50H8z"/><path fill="#ead3ae" d="M62 28h20v50H62z"/><path fill="#e53c43" d="M26 6h38v18H26z"/><path fill="#fff" d="M8 24h74v5H8z"/><path fill="#fff" d="M44 22v-7c-4 0-7-2-7-6 4 0 6 1 7 4 1-3 4-5 8-5 0 4-2 7-6 7v7z"/><path fill="#e53c43" d="M4 36h82l-4-10H8z"/><path fill="#fff" d="M14.6 26h10l-2 10h-11zM35 26h10v10H33.5zM55 26h10l2.5 10h-11zM75 26h7l4 10h-9z"/><path fill="#7cc7e8" d="M14 46h16v18H14zM60 46h16v18H60z"/><path fill="#a9643a" d="M36 46h18v32H36z"/><path fill="#ffe9a8" d="M39 49h12v14H39z"/>`,
)
export const bush = drawing(
  '0 0 60 60',
  `<path fill="#8a5c35" d="M27 36h6l2 22H25z"/><circle cx="30" cy="24" r="23" fill="url(#leaf)"/>`,
)
export const can = drawing(
  '0 0 150 116',
  `<path fill="none" stroke="#a81a24" stroke-width="10" stroke-linecap="round" d="M112 44c34-8 38 44 2 46"/><path fill="none" stroke="#d22f38" stroke-width="9" d="M56 34C60 0 106 0 110 34"/><path fill="#c4252f" d="M54 92L20 42l11-8 31 30z"/><path fill="#f0555a" d="M47 74L22 40l5-4 27 28z"/><ellipse cx="23" cy="36" rx="14" ry="7" fill="#f2a51f" transform="rotate(-38 23 36)"/><ellipse cx="21.5" cy="34" rx="12" ry="5" fill="#ffe17a" transform="rotate(-38 21.5 34)"/><path fill="url(#red)" d="M48 36h70l6 66q0 10-11 11H54q-11-1-11-11z"/><path fill="#fff" opacity=".28" d="M54 46h9l-3 56h-8q-2 0-2-4z"/><ellipse cx="83" cy="36" rx="35" ry="8" fill="#ff8a80"/><ellipse cx="83" cy="37" rx="30" ry="5.8" fill="#3ba9e6"/><ellipse cx="76" cy="36" rx="14" ry="2" fill="#c8efff"/>`,
)

const CROWN = `<g fill="#1c7a3d">${use('puff', [
  [6, 112, 104],
  [150, 112, 106],
  [50, 134, 100],
  [108, 136, 100],
  [60, 50, 150],
])}</g><g fill="url(#leaf2)">${use('puff', [
  [164, 92, 96],
  [0, 94, 96],
  [120, 118, 98],
  [40, 120, 98],
])}</g><g fill="url(#leaf)">${use('puff', [
  [138, 38, 108],
  [16, 40, 110],
  [74, 76, 116],
  [70, -6, 122],
])}</g>`

const BLOSSOM = use('flower', [
  [92, 44, 18],
  [206, 110, 20],
  [34, 112, 18],
  [160, 26, 16],
  [70, 172, 19],
  [184, 176, 16],
])

const fruit = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})"><path d="M0-10q2-6 6-8" stroke="#6d4325" stroke-width="2" fill="none"/><circle r="11" fill="#b31824" cy="1"/><circle r="11" fill="url(#shine)"/><path d="M-6-4q2-4 6-4" stroke="#fff" stroke-width="2" stroke-linecap="round" fill="none" opacity=".8"/></g>`

const SEEDLING = `<path fill="none" stroke="#3d9d3f" stroke-width="9" stroke-linecap="round" d="M100 196q-4-40 2-84"/><path fill="#6fcf45" d="M101 118C88 70 48 60 18 76c12 38 48 54 83 42z"/><path fill="#43b04a" d="M102 116C106 60 148 38 188 50c-4 44-44 76-86 66z"/><path fill="none" stroke="#e3f9b6" stroke-width="3" stroke-linecap="round" d="M36 84q34 6 56 26M170 60q-34 12-54 44"/><circle cx="60" cy="80" r="5" fill="#fff" opacity=".7"/>`

const SAPLING = `<path fill="url(#bark)" d="M112 356c14-30 14-70 10-120l-30-36 9-8 26 26 2-60h14l2 62 28-30 9 9-34 40c-4 50 0 90 16 117q-26-8-52 0z"/><g fill="#1c7a3d">${use(
  'puff',
  [
    [34, 96, 110],
    [118, 94, 112],
    [72, 40, 120],
  ],
)}</g><g fill="url(#leaf2)">${use('puff', [
  [28, 86, 104],
  [128, 84, 106],
])}</g><g fill="url(#leaf)">${use('puff', [
  [70, 28, 122],
  [84, 92, 96],
])}</g>`

/** The tree at its four stages, each standing on the bottom of its box. */
export const TREES = [
  drawing('0 0 200 200', SEEDLING),
  drawing('0 0 260 360', `<defs>${PUFF}</defs>${SAPLING}`),
  drawing('0 0 260 360', `<defs>${PUFF}${FLOWER}</defs>${TRUNK}${CROWN}${BLOSSOM}`),
  drawing(
    '0 0 260 360',
    `<defs>${PUFF}${FLOWER}</defs>${TRUNK}${CROWN}${BLOSSOM}${fruit(54, 96)}${fruit(122, 60)}${fruit(196, 86)}${fruit(226, 150)}${fruit(96, 140)}${fruit(158, 168)}${fruit(30, 160)}`,
  ),
]

const ball = (x: number, y: number, radius: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="url(#snowball)"/><path d="M${x - radius * 0.7} ${y - radius * 0.3}a${radius * 0.8} ${radius * 0.8} 0 0 1 ${radius * 0.5}-${radius * 0.45}" fill="none" stroke="#fff" stroke-width="${radius * 0.09}" stroke-linecap="round"/>`

const face = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><ellipse cx="-15" cy="-4" rx="4.6" ry="6" fill="#33404f"/><ellipse cx="15" cy="-4" rx="4.6" ry="6" fill="#33404f"/><circle cx="-13.5" cy="-6" r="1.7" fill="#fff"/><circle cx="16.5" cy="-6" r="1.7" fill="#fff"/><path d="M-3 4q16-4 30 6-16 6-29 2z" fill="#f58a2a"/><path d="M-3 4q10-3 18 0-8 3-17 3z" fill="#ffb562"/><ellipse cx="-25" cy="8" rx="6" ry="3.6" fill="#ff9aa8" opacity=".7"/><ellipse cx="30" cy="12" rx="5" ry="3.4" fill="#ff9aa8" opacity=".7"/><path d="M-11 14q9 9 20 3" fill="none" stroke="#33404f" stroke-width="2.6" stroke-linecap="round"/></g>`

const HEAP = `<path fill="url(#drift2)" d="M10 196q10-70 60-74 24-40 66-18 44 4 54 92z"/><path fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" d="M40 140q14-12 30-12M96 108q16-6 30 2"/>`
const SCARF = `<path fill="#e53c43" d="M74 172q56 30 112 0l3 20q-59 32-118 0z"/><path fill="#c8232c" d="M160 188l26-6 8 58-24 4z"/><path d="M172 236l2 8M180 235l2 8M188 233l2 8" stroke="#c8232c" stroke-width="4"/>`
const HAT = `<path fill="#2f4a7a" d="M84 46q46-22 92 0l-6-40q-40-14-80 0z"/><path fill="#e53c43" d="M83 38q47-22 94 0l2 14q-49-20-98 0z"/><path fill="#24395f" d="M62 62q68-36 136 0l-3 8q-65-26-130 0z"/>`
const ARMS = `<path fill="none" stroke="#7a4a26" stroke-width="8" stroke-linecap="round" d="M62 236Q34 214 14 206M30 212l-8-20M24 209l-16 8M198 236q28-30 46-36M232 206l2-22M238 202l18 4"/>`
const BUTTONS = `<circle cx="130" cy="238" r="6" fill="#33404f"/><circle cx="130" cy="270" r="6" fill="#33404f"/><circle cx="130" cy="302" r="6" fill="#33404f"/>`

/** The snowman at its four stages. */
export const SNOWMEN = [
  drawing('0 0 200 200', `${HEAP}${ball(158, 166, 30)}${ball(32, 178, 20)}`),
  drawing('0 0 260 260', `${ball(130, 150, 108)}${face(130, 130, 2.1)}`),
  drawing('0 0 260 360', `${ARMS}${ball(130, 262, 94)}${ball(130, 122, 68)}${SCARF}${face(130, 118, 1.5)}`),
  drawing(
    '0 0 260 360',
    `${ARMS}${ball(130, 262, 96)}${BUTTONS}${ball(130, 122, 72)}${SCARF}${face(130, 122, 1.55)}${HAT}`,
  ),
]

const LIGHT = `<radialGradient id="treasure"><stop stop-color="#fff"/><stop offset=".4" stop-color="#ffe98a"/><stop offset="1" stop-color="#ffd34d" stop-opacity="0"/></radialGradient>`
const BODY = `<path fill="url(#chest)" d="M20 110h200v76q0 8-8 8H28q-8 0-8-8z"/><path fill="#ffc845" d="M20 110h200v14H20zM36 124h14v70H36zM190 124h14v70h-14z"/>`
const LOCK = `<path fill="#ffdf7d" d="M104 100h32v36q-16 12-32 0z"/><circle cx="120" cy="116" r="5" fill="#6f3214"/><path fill="#6f3214" d="M117 118h6l2 10h-10z"/>`
const GOLD = `<g fill="url(#gold)"><circle cx="64" cy="106" r="15"/><circle cx="94" cy="98" r="17"/><circle cx="126" cy="96" r="18"/><circle cx="158" cy="100" r="16"/><circle cx="184" cy="106" r="13"/></g>`
const lid = (up: number, turn: number) =>
  `<g transform="translate(0 ${-up}) rotate(${turn} 20 110)"><path fill="url(#chest)" d="M20 110V84q0-46 46-46h108q46 0 46 46v26z"/><path fill="#ffc845" d="M20 98h200v12H20zM36 98V60q4-10 14-16v54zM190 98V44q10 6 14 16v38z"/></g>`
const glow = (height: number) =>
  `<defs>${LIGHT}</defs><ellipse cx="120" cy="104" rx="118" ry="${height}" fill="url(#treasure)"/>`

/** The treasure that the beast guards, opening in four stages. */
export const CHESTS = [
  drawing(
    '-10 -52 260 256',
    `${BODY}${lid(0, 0)}<path d="M24 110h192" stroke="#ffe98a" stroke-width="4"/>${LOCK}`,
  ),
  drawing('-10 -52 260 256', `${glow(40)}${BODY}${lid(10, -3)}${LOCK}`),
  drawing('-10 -52 260 256', `${lid(14, -16)}${glow(60)}${GOLD}${BODY}`),
  drawing(
    '-10 -52 260 256',
    `${lid(26, -30)}${glow(90)}${GOLD}<g transform="translate(0 -16) scale(1 .96)">${GOLD}</g>${BODY}`,
  ),
]
