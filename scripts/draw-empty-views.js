import { readFileSync, writeFileSync, mkdirSync } from 'node:fs'
import { createRequire } from 'node:module'

/*
 * Draws the pictures of the empty views: each entry of pictures.json is a drawing of the icon set and the colour of its
 * background. Run it after adding one: `npm run draw-empty-views`. It draws the sign-in page's picture too.
 */
const { icons } = createRequire(import.meta.url)('@iconify-json/noto/icons.json')
const pictures = JSON.parse(readFileSync('src/components/kit/states/pictures.json', 'utf8'))
const folder = 'public/static/public/img/empty'

const BACKGROUNDS = {
  red: ['#fde3e2', '#f6c3c1'],
  yellow: ['#fdf0c8', '#f3d98a'],
  green: ['#dcf1e6', '#b2dcc6'],
  blue: ['#dfeafd', '#b8cff6'],
  purple: ['#ece2f9', '#d0bcee'],
  gold: ['#f3e7d9', '#dcc5aa'],
}

const draw = (body, [background, deep]) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 240">
<path fill="${background}" d="M52 139c-9-43 19-66 55-83 41-20 87-37 129-9 39 26 50 71 31 108-17 33-57 44-105 44-54 0-101-15-110-60z"/>
<ellipse cx="160" cy="196" rx="66" ry="9" fill="${deep}"/>
<g fill="none" stroke="${deep}" stroke-width="5" stroke-linecap="round"><path d="M50 62v16m-8-8h16M284 92v12m-6-6h12"/><circle cx="262" cy="40" r="7"/></g>
<circle cx="34" cy="128" r="5" fill="${deep}"/>
<svg x="96" y="64" width="128" height="128" viewBox="0 0 128 128">${body}</svg>
</svg>
`

mkdirSync(folder, { recursive: true })
for (const [name, [icon, colour]] of Object.entries(pictures)) {
  if (!icons[icon]) throw new Error(`no drawing called ${icon}`)
  writeFileSync(`${folder}/${name}.svg`, draw(icons[icon].body, BACKGROUNDS[colour]))
}

/** Icon, the colour of its background, the middle of both, the background's radius. */
const WELCOME = [
  ['handbag', 'gold', 150, 190, 84],
  ['lipstick', 'red', 322, 122, 70],
  ['wrapped-gift', 'yellow', 398, 268, 92],
  ['running-shoe', 'blue', 560, 138, 86],
  ['bouquet', 'green', 624, 296, 62],
  ['teacup-without-handle', 'green', 232, 322, 62],
]

/** Ids inside a drawing must be its own, or several in one picture would share their gradients. */
const own = (name) => icons[name].body.replace(/(id="|url\(#|href="#)/g, `$1${name}-`)

function drawOnDisc([icon, colour, x, y, radius]) {
  const size = 1.24 * radius
  return `<circle cx="${x}" cy="${y}" r="${radius}" fill="${BACKGROUNDS[colour][0]}"/>
<svg x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}" viewBox="0 0 128 128">${own(icon)}</svg>`
}

writeFileSync(
  'public/static/public/img/welcome.svg',
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="40 30 670 370">
<g fill="none" stroke="#f6c3c1" stroke-width="6" stroke-linecap="round"><path d="M436 62v20m-10-10h20M96 318v16m-8-8h16"/><circle cx="500" cy="340" r="8"/><circle cx="226" cy="70" r="7"/></g>
${WELCOME.map(drawOnDisc).join('\n')}
</svg>
`,
)
