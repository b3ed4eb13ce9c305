import { drawing } from '../play'

/* The New Year beast, and what drives it away. */

const curl = (x: number, y: number, size: number, turn: number) =>
  `<path transform="translate(${x} ${y}) rotate(${turn}) scale(${size})" fill="url(#mane)" d="M0 0c-16-6-26 2-26 14s12 20 24 14c8-4 8-14 0-16-5-1-8 3-6 7-10 0-8-14 4-14 14 0 18 18 8 28 18-6 20-28-4-33z"/>`

const MANE = Array.from({ length: 12 }, (_, index) => {
  const angle = (index * Math.PI) / 6
  return curl(230 + 126 * Math.cos(angle), 166 + 112 * Math.sin(angle), 2.7, index * 30 + 80)
}).join('')

const HORNS = `<path fill="#ffe9a8" d="M164 70C150 40 152 18 168 4c4 22 16 40 34 50zM296 70c14-30 12-52-4-66-4 22-16 40-34 50z"/><path fill="none" stroke="#e2a43a" stroke-width="4" d="M160 36q10 0 16-6M168 54q10 0 18-8M300 36q-10 0-16-6M292 54q-10 0-18-8"/>`
const BODY = `<ellipse cx="230" cy="352" rx="130" ry="14" fill="#5a1020" opacity=".35"/><ellipse cx="160" cy="338" rx="38" ry="24" fill="#d9482a"/><ellipse cx="300" cy="338" rx="38" ry="24" fill="#d9482a"/><path fill="#ffe9c8" d="M134 346q6-10 12 0 6-10 12 0 6-10 12 0v8h-36zM288 346q6-10 12 0 6-10 12 0 6-10 12 0v8h-36z"/><path fill="url(#fur)" d="M126 250q0-80 104-80t104 80-30 92H156q-30-12-30-92z"/><path fill="#ffdca0" d="M180 270q50-34 100 0 10 60-50 64-60-4-50-64z"/><path fill="none" stroke="#f0a860" stroke-width="5" stroke-linecap="round" d="M196 286q34 14 68 0M200 306q30 12 60 0"/>`
const TAIL = `<path fill="url(#mane)" d="M330 300c50 10 70-30 54-64 34 20 44 78 4 100-28 14-58-4-58-36z"/>`
const HEAD = `<ellipse cx="230" cy="166" rx="118" ry="102" fill="url(#fur)"/><path fill="#ffdca0" d="M160 200q70-44 140 0 4 56-70 60-74-4-70-60z"/><ellipse cx="230" cy="186" rx="22" ry="14" fill="#8f1f22"/><ellipse cx="224" cy="181" rx="7" ry="4" fill="#ff9a86"/>`
const EYES = `<ellipse cx="182" cy="146" rx="27" ry="30" fill="#fff"/><ellipse cx="278" cy="146" rx="27" ry="30" fill="#fff"/><circle cx="188" cy="150" r="15" fill="#33201c"/><circle cx="272" cy="150" r="15" fill="#33201c"/><circle cx="193" cy="144" r="5" fill="#fff"/><circle cx="277" cy="144" r="5" fill="#fff"/><path fill="none" stroke="#8f1f22" stroke-width="10" stroke-linecap="round" d="M150 108q26-12 48 6M310 108q-26-12-48 6"/><ellipse cx="146" cy="196" rx="15" ry="9" fill="#ff8f80" opacity=".7"/><ellipse cx="314" cy="196" rx="15" ry="9" fill="#ff8f80" opacity=".7"/>`
const MOUTH = `<path fill="#8f1f22" d="M188 214q42 14 84 0-4 36-42 36t-42-36z"/><path fill="#fff" d="M196 216l8 16 8-13zM264 216l-8 16-8-13z"/><path fill="#ff8f80" d="M210 242q20-14 40 0-20 12-40 0z"/>`
const DIZZY = `<circle cx="182" cy="146" r="28" fill="#fff"/><circle cx="278" cy="146" r="28" fill="#fff"/><path fill="none" stroke="#33201c" stroke-width="6" stroke-linecap="round" d="M182 146q6-6 8 2t-10 10-16-14 18-20 24 18M278 146q6-6 8 2t-10 10-16-14 18-20 24 18"/><path fill="none" stroke="#8f1f22" stroke-width="9" stroke-linecap="round" d="M196 232q12-14 22 0t24 0 22 0"/>`
const SOOT = `<g fill="#3b2a2a" opacity=".35"><ellipse cx="160" cy="196" rx="26" ry="14"/><ellipse cx="306" cy="120" rx="22" ry="13"/><ellipse cx="230" cy="90" rx="30" ry="12"/></g><g fill="#fff3d0"><path d="M66 92l9 19 21 2-16 14 5 21-19-11-18 11 5-21-16-14 21-2zM392 70l8 16 18 2-13 12 4 18-17-9-15 9 4-18-13-12 18-2zM230-2l7 14 16 2-11 11 3 15-15-7-14 7 3-15-12-11 16-2z"/></g><g fill="#fff" opacity=".75"><circle cx="92" cy="260" r="30"/><circle cx="62" cy="290" r="22"/><circle cx="122" cy="296" r="26"/><circle cx="372" cy="262" r="28"/><circle cx="400" cy="292" r="22"/><circle cx="346" cy="300" r="24"/></g>`

export const beast = drawing('0 0 458 371', `${TAIL}${BODY}${MANE}${HORNS}${HEAD}${EYES}${MOUTH}`)
export const blastedBeast = drawing('0 0 458 371', `${TAIL}${BODY}${MANE}${HORNS}${HEAD}${DIZZY}${SOOT}`)

const CRACKER = `<path fill="#b31824" d="M-15-24h30v50h-30z"/><path fill="url(#red)" d="M-15-26h30v48h-30z"/><path fill="#ffd76a" d="M-15-22h30v7h-30zM-15 12h30v7h-30z"/><path fill="#fff" opacity=".35" d="M-10-14h5v26h-5z"/>`

/** A string of them, to be hung or thrown. */
export const crackers = drawing(
  '0 0 200 320',
  `<path d="M100 0v290" stroke="#e2a43a" stroke-width="6"/>${Array.from(
    { length: 6 },
    (_, index) =>
      `<g transform="translate(${index % 2 ? 134 : 66} ${52 + index * 40}) rotate(${index % 2 ? -28 : 28})">${CRACKER}</g>`,
  ).join(
    '',
  )}<path fill="url(#gold)" d="M70 8h60l-8 26H78z"/><path fill="#ffe98a" d="M100 284l7 14 16 2-11 11 3 15-15-7-15 7 3-15-11-11 16-2z"/>`,
)

/** One on its way, with its tail of sparks. */
export const rocket = drawing(
  '0 0 211 517',
  `<defs><linearGradient id="trail" x2="0" y2="1"><stop stop-color="#ffe98a"/><stop offset=".4" stop-color="#ff9a3a" stop-opacity=".8"/><stop offset="1" stop-color="#ff5a3a" stop-opacity="0"/></linearGradient></defs><path fill="url(#trail)" d="M76 190q30 20 60 0l-14 320h-32z"/><path fill="#ffd34d" d="M106 8q44 40 40 76H66q-4-36 40-76z"/><path fill="url(#red)" d="M66 84h80v108H66z"/><path fill="#ffd76a" d="M66 92h80v14H66zM66 168h80v14H66z"/><path fill="#fff" opacity=".35" d="M76 110h12v54H76z"/><g fill="#fff3b0"><circle cx="60" cy="250" r="6"/><circle cx="150" cy="290" r="7"/><circle cx="78" cy="350" r="5"/><circle cx="132" cy="390" r="5"/><circle cx="100" cy="450" r="4"/></g>`,
)

/** From which they are lit. */
export const launcher = drawing(
  '0 0 300 240',
  `<ellipse cx="150" cy="222" rx="130" ry="14" fill="#3b0d2e" opacity=".4"/><path fill="#c4252f" d="M36 86h228l-18 130q-96 20-192 0z"/><path fill="url(#red)" d="M30 80h240l-10 30q-110 20-220 0z"/><path fill="#ffd76a" d="M30 80h240v12H30zM52 196q98 20 196 0l-2 12q-96 18-192 0z"/><g transform="translate(84 60) rotate(-12) scale(1.3)">${CRACKER}</g><g transform="translate(150 50) scale(1.4)">${CRACKER}</g><g transform="translate(216 60) rotate(12) scale(1.3)">${CRACKER}</g><path fill="#c4252f" d="M32 92h236l-4 26q-114 20-228 0z"/><path fill="#ffd76a" d="M30 84h240v12H30z"/>`,
)
