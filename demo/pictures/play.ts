import { box, FONT } from './shapes'

/* The scenery and the mascot of the games. Each drawing is a square or box at a place, like `art`. */

const GRADIENTS: Record<string, string> = {
  gold: `<linearGradient id="gold" x2="0" y2="1"><stop stop-color="#fff3a8"/><stop offset=".5" stop-color="#ffcd45"/><stop offset="1" stop-color="#f59a17"/></linearGradient>`,
  red: `<linearGradient id="red" x2="0" y2="1"><stop stop-color="#ff6d62"/><stop offset=".5" stop-color="#e53c43"/><stop offset="1" stop-color="#c01f2a"/></linearGradient>`,
  cream: `<radialGradient id="cream" cx=".38" cy=".3" r=".8"><stop stop-color="#fffef8"/><stop offset=".6" stop-color="#fdf1d6"/><stop offset="1" stop-color="#eccf9f"/></radialGradient>`,
  letter: `<linearGradient id="letter" x2="0" y2="1"><stop offset=".3" stop-color="#fff"/><stop offset="1" stop-color="#ffe27a"/></linearGradient>`,
  halo: `<radialGradient id="halo"><stop offset=".4" stop-color="#fff6b8"/><stop offset="1" stop-color="#fff6b8" stop-opacity="0"/></radialGradient>`,
  shine: `<radialGradient id="shine" cx=".35" cy=".25" r=".9"><stop stop-color="#ff8f80"/><stop offset=".6" stop-color="#e53c43"/><stop offset="1" stop-color="#b31824"/></radialGradient>`,
  plinth: `<linearGradient id="plinth"><stop stop-color="#e2343c"/><stop offset=".3" stop-color="#ff7b6b"/><stop offset="1" stop-color="#b81a28"/></linearGradient>`,
  party: `<radialGradient id="party" gradientUnits="userSpaceOnUse" cx="195" cy="374" r="520"><stop stop-color="#ffb168"/><stop offset=".34" stop-color="#fb6a50"/><stop offset=".62" stop-color="#e53c43"/><stop offset="1" stop-color="#b9182a"/></radialGradient>`,
  cloud2: `<linearGradient id="cloud2" x2="0" y2="1"><stop stop-color="#f4574f"/><stop offset=".5" stop-color="#c81f30"/></linearGradient>`,
  cloud3: `<linearGradient id="cloud3" x2="0" y2="1"><stop stop-color="#e53c43"/><stop offset="1" stop-color="#a31226"/></linearGradient>`,
  ray2: `<radialGradient id="ray2" gradientUnits="userSpaceOnUse" cx="195" cy="374" r="430"><stop offset=".3" stop-color="#ffd98a" stop-opacity=".55"/><stop offset="1" stop-color="#ffd98a" stop-opacity="0"/></radialGradient>`,
  glow: `<radialGradient id="glow"><stop stop-color="#fffbe0"/><stop offset=".3" stop-color="#fff3b8" stop-opacity=".75"/><stop offset="1" stop-color="#fff3b8" stop-opacity="0"/></radialGradient>`,
  night: `<linearGradient id="night" x2="0" y2="1"><stop stop-color="#27266f"/><stop offset=".45" stop-color="#6a4cc0"/><stop offset=".75" stop-color="#f08fa8"/></linearGradient>`,
  snow1: `<linearGradient id="snow1" x2="0" y2="1"><stop stop-color="#b9b3f5"/><stop offset=".3" stop-color="#5a4cb8"/></linearGradient>`,
  snow2: `<linearGradient id="snow2" x2="0" y2="1"><stop stop-color="#f0eeff"/><stop offset=".32" stop-color="#6f63cf"/><stop offset="1" stop-color="#352a86"/></linearGradient>`,
  sky: `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#38a5ee"/><stop offset=".26" stop-color="#8fd9fb"/><stop offset=".46" stop-color="#e2f7f1"/><stop offset=".54" stop-color="#fff3cf"/></linearGradient>`,
  cloud: `<linearGradient id="cloud" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#d8effc"/></linearGradient>`,
  far: `<linearGradient id="far" x2="0" y2="1"><stop stop-color="#9fd8d6"/><stop offset="1" stop-color="#dff4dc"/></linearGradient>`,
  hill1: `<linearGradient id="hill1" x2="0" y2="1"><stop stop-color="#c9eb8d"/><stop offset="1" stop-color="#8ccf70"/></linearGradient>`,
  leaf: `<radialGradient id="leaf" cx=".3" cy=".2" r=".9"><stop stop-color="#d4f576"/><stop offset=".4" stop-color="#8ddb50"/><stop offset="1" stop-color="#3fb04a"/></radialGradient>`,
  sun: `<radialGradient id="sun"><stop offset=".5" stop-color="#fffef4"/><stop offset="1" stop-color="#fffbe0" stop-opacity="0"/></radialGradient>`,
  hill2: `<linearGradient id="hill2" x2="0" y2="1"><stop stop-color="#bbe66d"/><stop offset="1" stop-color="#5db34a"/></linearGradient>`,
  hill3: `<linearGradient id="hill3" x2="0" y2="1"><stop stop-color="#c4ec62"/><stop offset=".35" stop-color="#7fcb47"/><stop offset="1" stop-color="#35933c"/></linearGradient>`,
  front: `<linearGradient id="front" x2="0" y2="1"><stop stop-color="#4fb345"/><stop offset="1" stop-color="#176a38"/></linearGradient>`,
  bark: `<linearGradient id="bark"><stop stop-color="#c58d58"/><stop offset=".45" stop-color="#9c663a"/><stop offset="1" stop-color="#6d4325"/></linearGradient>`,
  leaf2: `<radialGradient id="leaf2" cx=".3" cy=".2" r=".9"><stop stop-color="#93dc54"/><stop offset=".5" stop-color="#55bd4a"/><stop offset="1" stop-color="#2a9243"/></radialGradient>`,
  ray: `<radialGradient id="ray" gradientUnits="userSpaceOnUse" cx="96" cy="166" r="400"><stop stop-color="#fffbe0" stop-opacity=".5"/><stop offset="1" stop-color="#fffbe0" stop-opacity="0"/></radialGradient>`,
  winter: `<linearGradient id="winter" x2="0" y2="1"><stop offset="0" stop-color="#4f9be0"/><stop offset=".3" stop-color="#a9d8f7"/><stop offset=".5" stop-color="#e9f4fb"/><stop offset=".58" stop-color="#ffeef0"/></linearGradient>`,
  drift1: `<linearGradient id="drift1" x2="0" y2="1"><stop offset="0" stop-color="#e4f1fb"/><stop offset="1" stop-color="#b7d7ee"/></linearGradient>`,
  drift2: `<linearGradient id="drift2" x2="0" y2="1"><stop offset="0" stop-color="#ffffff"/><stop offset=".4" stop-color="#dcebf8"/><stop offset="1" stop-color="#9cc4e4"/></linearGradient>`,
  drift3: `<linearGradient id="drift3" x2="0" y2="1"><stop offset="0" stop-color="#ffffff"/><stop offset=".35" stop-color="#eaf4fc"/><stop offset="1" stop-color="#7fb0d8"/></linearGradient>`,
  snowball: `<radialGradient id="snowball" cx=".35" cy=".25" r=".9"><stop offset="0" stop-color="#ffffff"/><stop offset=".55" stop-color="#eef6fd"/><stop offset="1" stop-color="#a9cbe6"/></radialGradient>`,
  eve: `<linearGradient id="eve" x2="0" y2="1"><stop offset="0" stop-color="#3a1050"/><stop offset=".3" stop-color="#8c1c4a"/><stop offset=".5" stop-color="#e0503f"/><stop offset=".6" stop-color="#ffb35a"/></linearGradient>`,
  roof: `<linearGradient id="roof" x2="0" y2="1"><stop offset="0" stop-color="#5a1236"/><stop offset="1" stop-color="#3b0d2e"/></linearGradient>`,
  court: `<linearGradient id="court" x2="0" y2="1"><stop offset="0" stop-color="#ffc96b"/><stop offset=".3" stop-color="#f08a3c"/><stop offset="1" stop-color="#a82a2c"/></linearGradient>`,
  frontred: `<linearGradient id="frontred" x2="0" y2="1"><stop offset="0" stop-color="#d2333a"/><stop offset="1" stop-color="#6e0f22"/></linearGradient>`,
  fur: `<radialGradient id="fur" cx=".35" cy=".25" r=".9"><stop offset="0" stop-color="#ffb35a"/><stop offset=".5" stop-color="#f0642f"/><stop offset="1" stop-color="#b92a24"/></radialGradient>`,
  mane: `<radialGradient id="mane" cx=".35" cy=".25" r=".9"><stop offset="0" stop-color="#ffe27a"/><stop offset=".5" stop-color="#ffab2e"/><stop offset="1" stop-color="#e0661a"/></radialGradient>`,
  chest: `<linearGradient id="chest" x2="0" y2="1"><stop offset="0" stop-color="#b8642c"/><stop offset="1" stop-color="#6f3214"/></linearGradient>`,
  balloon: `<radialGradient id="balloon" cx=".35" cy=".25" r=".9"><stop offset="0" stop-color="#ff9a86"/><stop offset=".5" stop-color="#e8474a"/><stop offset="1" stop-color="#b01f2c"/></radialGradient>`,
}

/** The gradients that a drawing uses, with ids that all drawings of one picture can share. */
const withGradients = (body: string) => {
  const names = new Set([...body.matchAll(/url\(#(\w+)\)/g)].map(([, name]) => name))
  return `<defs>${[...names].map((name) => GRADIENTS[name] ?? '').join('')}</defs>${body}`
}

export const drawing =
  (viewBox: string, body: string) => (x: number, y: number, width: number, height: number) =>
    `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="${viewBox}">${withGradients(body)}</svg>`

/** The mascot. */
export const sprout = drawing(
  '0 0 110 130',
  `<ellipse cx="55" cy="124" rx="36" ry="5" fill="#1d4d1d" opacity=".22"/><path fill="none" stroke="#3d9d3f" stroke-width="5" stroke-linecap="round" d="M55 50q-2-10 0-20"/><path fill="#6fcf45" d="M55 32C46 8 22 4 8 12c6 20 26 30 47 20z"/><path fill="#43b04a" d="M55 32C56 8 80-4 102 5 99 26 78 40 55 32z"/><path fill="none" stroke="#e3f9b6" stroke-width="2" stroke-linecap="round" d="M22 17q16 2 27 12M88 12Q72 16 62 28"/><ellipse cx="40" cy="121" rx="10" ry="6" fill="#e2bd84"/><ellipse cx="70" cy="121" rx="10" ry="6" fill="#e2bd84"/><ellipse cx="14" cy="92" rx="7" ry="12" fill="#efd09b" transform="rotate(28 14 92)"/><ellipse cx="97" cy="76" rx="7" ry="13" fill="#eac78d" transform="rotate(32 97 76)"/><path fill="url(#cream)" d="M55 44c26 0 39 20 39 42s-14 36-39 36-39-14-39-36 13-42 39-42z"/><path fill="#e53c43" d="M17 94q38 20 76 0 1 6-2 12-36 18-72 0-3-6-2-12z"/><path fill="#c8232c" d="M66 106l12-3 3 17-11 2z"/><ellipse cx="41" cy="77" rx="4.6" ry="6" fill="#3b2a20"/><ellipse cx="69" cy="77" rx="4.6" ry="6" fill="#3b2a20"/><circle cx="42.6" cy="74.6" r="1.8" fill="#fff"/><circle cx="70.6" cy="74.6" r="1.8" fill="#fff"/><ellipse cx="31" cy="87" rx="6" ry="3.8" fill="#ff8f80" opacity=".6"/><ellipse cx="79" cy="87" rx="6" ry="3.8" fill="#ff8f80" opacity=".6"/><path fill="#b3262e" d="M48 85h14q-1 9-7 9t-7-9z"/>`,
)

export const coin = drawing(
  '0 0 40 40',
  `<circle cx="20" cy="21.5" r="18" fill="#c9760a"/><circle cx="20" cy="19" r="18" fill="url(#gold)"/><circle cx="20" cy="19" r="13.5" fill="#ffbe33"/><path fill="#a85a06" d="M18.6 30v-9.5C13 21 9.6 18 9.4 13.4c5-.6 8.6 1.2 10.2 4.6 1.4-4.2 5-6.6 10.8-6.2-.2 5.4-3.6 8.8-9 9V30z"/>`,
)

/** A stage of light between paper clouds, for the wheel. */
export const partyScene = drawing(
  '0 0 390 844',
  `<path fill="url(#party)" d="M0 0h390v844H0z"/><g fill="url(#ray2)"><path id="beam" d="M195 374L130-130h130z"/><use href="#beam" transform="rotate(30 195 374)"/><use href="#beam" transform="rotate(60 195 374)"/><use href="#beam" transform="rotate(90 195 374)"/><use href="#beam" transform="rotate(120 195 374)"/><use href="#beam" transform="rotate(150 195 374)"/><use href="#beam" transform="rotate(180 195 374)"/><use href="#beam" transform="rotate(210 195 374)"/><use href="#beam" transform="rotate(240 195 374)"/><use href="#beam" transform="rotate(270 195 374)"/><use href="#beam" transform="rotate(300 195 374)"/><use href="#beam" transform="rotate(330 195 374)"/></g><g fill="#ffe9b8" opacity=".6"><circle cx="26" cy="226" r="4"/><circle cx="366" cy="232" r="5"/><circle cx="10" cy="400" r="3"/><circle cx="380" cy="470" r="3.5"/><circle cx="344" cy="62" r="3"/><circle cx="318" cy="34" r="2"/></g><g fill="#a91428"><path opacity=".75" d="M0 572a44 44 0 0 1 70-14 40 40 0 0 1 60 20h130a40 40 0 0 1 60-20 44 44 0 0 1 70 14v272H0z"/></g><path fill="url(#cloud2)" d="M0 640a40 40 0 0 1 60-8 34 34 0 0 1 50 22h170a34 34 0 0 1 50-22 40 40 0 0 1 60 8v204H0z"/><path fill="none" stroke="#ffb08a" stroke-width="2" opacity=".8" d="M0 640a40 40 0 0 1 60-8 34 34 0 0 1 50 22h170a34 34 0 0 1 50-22 40 40 0 0 1 60 8"/>`,
)

export const partyFront = drawing(
  '0 0 390 150',
  `<path fill="url(#cloud3)" d="M0 30a36 36 0 0 1 58-6 30 30 0 0 1 46 14 34 34 0 0 1 56 2 36 36 0 0 1 60 0 34 34 0 0 1 60-2 30 30 0 0 1 46-14 36 36 0 0 1 64 6v120H0z"/><path fill="none" stroke="#ffa27c" stroke-width="2" opacity=".7" d="M0 30a36 36 0 0 1 58-6 30 30 0 0 1 46 14 34 34 0 0 1 56 2 36 36 0 0 1 60 0 34 34 0 0 1 60-2 30 30 0 0 1 46-14 36 36 0 0 1 64 6"/>`,
)

/** A winter night, for the nine-grid. */
export const nightScene = drawing(
  '0 0 390 844',
  `<path fill="url(#night)" d="M0 0h390v844H0z"/><circle cx="367" cy="112" r="52" fill="url(#glow)" opacity=".55"/><circle cx="367" cy="112" r="17" fill="#fff6d0"/><g fill="#fff"><circle cx="40" cy="120" r="2"/><circle cx="84" cy="36" r="1.5"/><circle cx="20" cy="200" r="3" opacity=".7"/><circle cx="376" cy="190" r="2.5" opacity=".8"/><circle cx="366" cy="330" r="3" opacity=".6"/><circle cx="12" cy="360" r="2.5" opacity=".7"/><circle cx="250" cy="26" r="1.5"/><circle cx="372" cy="30" r="1.5"/></g><path fill="url(#snow1)" d="M0 560q100-70 210-20 90-50 180-10v320H0z"/><g id="pine"><path fill="#2b2477" d="M36 566l22 40H46l18 34H8l18-34H14z"/><path fill="#f3f1ff" d="M36 566l11 20q-6 4-11 0t-11 1zM26 606q10 8 20 0l7 13q-9 6-17 1t-17-1z"/></g><use href="#pine" x="306" y="-8"/><use href="#pine" transform="translate(44 200) scale(.7)"/><path fill="url(#snow2)" d="M0 690q90-50 200-16t190-20v200H0z"/>`,
)

/** The hills behind the department store. */
export const land = drawing(
  '0 0 390 844',
  `<path fill="url(#sky)" d="M0 0h390v844H0z"/><circle cx="96" cy="166" r="128" fill="url(#glow)"/><circle cx="96" cy="166" r="44" fill="url(#sun)"/><svg x="254" y="216" width="128" height="54" viewBox="0 0 120 54"><path fill="url(#cloud)" d="M18 52a16 16 0 0 1 1-32 26 26 0 0 1 48-6 19 19 0 0 1 30 13 12.5 12.5 0 0 1 6 25z"/></svg><svg x="-36" y="256" width="108" height="46" viewBox="0 0 120 54" opacity=".9"><path fill="url(#cloud)" d="M18 52a16 16 0 0 1 1-32 26 26 0 0 1 48-6 19 19 0 0 1 30 13 12.5 12.5 0 0 1 6 25z"/></svg><svg x="34" y="98" width="78" height="33" viewBox="0 0 120 54" opacity=".55"><path fill="url(#cloud)" d="M18 52a16 16 0 0 1 1-32 26 26 0 0 1 48-6 19 19 0 0 1 30 13 12.5 12.5 0 0 1 6 25z"/></svg><path fill="url(#far)" d="M0 424q44-52 92-18 52-64 112-8 44-42 88-6 46-40 98 2v130H0z"/><path fill="url(#hill1)" d="M0 470q90-52 190-16 104-50 200-12v180H0z"/><svg x="16" y="424" width="28" height="28" viewBox="0 0 60 60"><path fill="#8a5c35" d="M27 36h6l2 22H25z"/><circle cx="30" cy="24" r="23" fill="url(#leaf)"/></svg><svg x="38" y="418" width="34" height="34" viewBox="0 0 60 60"><path fill="#8a5c35" d="M27 36h6l2 22H25z"/><circle cx="30" cy="24" r="23" fill="url(#leaf)"/></svg><svg x="312" y="376" width="74" height="66" viewBox="0 0 90 80"><path fill="#fff6e4" d="M8 28h74v50H8z"/><path fill="#ead3ae" d="M62 28h20v50H62z"/><path fill="#e53c43" d="M26 6h38v18H26z"/><path fill="#fff" d="M8 24h74v5H8z"/><path fill="#e53c43" d="M4 36h82l-4-10H8z"/><path fill="#fff" d="M14.6 26h10l-2 10h-11zM35 26h10v10H33.5zM55 26h10l2.5 10h-11zM75 26h7l4 10h-9z"/><path fill="#7cc7e8" d="M14 46h16v18H14zM60 46h16v18H60z"/><path fill="#a9643a" d="M36 46h18v32H36z"/><path fill="#ffe9a8" d="M39 49h12v14H39z"/></svg><svg x="298" y="416" width="26" height="26" viewBox="0 0 60 60"><path fill="#8a5c35" d="M27 36h6l2 22H25z"/><circle cx="30" cy="24" r="23" fill="url(#leaf)"/></svg><path fill="url(#hill2)" d="M390 496q-110-22-210 66v90h210z"/><path fill="url(#hill2)" d="M0 520q110-46 230 70v60H0z"/><path fill="none" stroke="#fff0c0" stroke-width="11" stroke-linecap="round" opacity=".8" d="M349 442q-4 26 12 44 22 28-30 58"/>`,
)

/** A title whose letters dance along a slight arch, in the middle of the width. */
export function logo(words: string, width: number, y: number, size: number, edge: string) {
  const letters = [...words]
  const pitch = size * 1.08
  const start = width / 2 - (pitch * (letters.length - 1)) / 2
  const place = (letter: string, index: number, look: string) => {
    const away = index - (letters.length - 1) / 2
    const [x, top] = [start + index * pitch, y + Math.abs(away) ** 1.4 * size * 0.035]
    return `<text x="${x}" y="${top}" transform="rotate(${away * 2.6} ${x} ${top})" ${FONT} font-size="${size}" font-weight="700" text-anchor="middle" ${look}>${letter}</text>`
  }
  const all = (look: string) => letters.map((letter, index) => place(letter, index, look)).join('')
  return withGradients(
    all(`fill="${edge}" stroke="${edge}" stroke-width="${size * 0.28}" stroke-linejoin="round"`) +
      all(`fill="url(#letter)"`),
  )
}

/** The games' button, with its words. */
export function candy(width: number, height: number, label: string, colour: 'gold' | 'red' = 'gold') {
  const [light, middle, dark, under, ink] =
    colour === 'gold'
      ? ['#ffeb94', '#ffcb3d', '#ffb625', '#ee9410', '#953c22']
      : ['#ff6a60', '#e53c43', '#d62d36', '#b01923', '#ffffff']
  const round = height / 2
  return [
    `<defs><linearGradient id="candy${colour}" x2="0" y2="1"><stop stop-color="${light}"/><stop offset=".55" stop-color="${middle}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>`,
    box(0, height * 0.05, width, height * 0.95, under, round),
    box(0, 0, width, height * 0.93, `url(#candy${colour})`, round),
    `<path d="M${round} ${height * 0.06}H${width - round}" stroke="#fff" stroke-opacity=".7" stroke-width="${height * 0.03}" stroke-linecap="round"/>`,
    `<text x="${width / 2}" y="${height * 0.6}" ${FONT} font-size="${height * 0.38}" font-weight="700" fill="${ink}" text-anchor="middle" letter-spacing="${height * 0.03}">${label}</text>`,
  ].join('')
}

/** Loose bits of paper over a whole picture, the same every time. */
export const paperRain = (width: number, height: number, count: number) =>
  Array.from({ length: count }, (_, index) => {
    const [x, y] = [((index * 0.618 + 0.1) % 1) * width, ((index * 0.371 + 0.05) % 1) * height]
    const colour = ['#ffd34d', '#ff7a72', '#8fe06a', '#7cc7ff', '#ffffff', '#ffb0d0'][index % 6]
    return `<path fill="${colour}" d="M-9-5H9v10H-9z" transform="translate(${x} ${y}) rotate(${index * 53})"/>`
  }).join('')
