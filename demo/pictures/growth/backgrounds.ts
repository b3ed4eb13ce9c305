import { art } from '../art'
import { drawing } from '../play'
import { bush, flower, store } from './parts'

/*
 * The backgrounds of the scenes. A phone shows the middle 390 points, a tablet more. The growth object stands on the
 * hill whose top is at 590 of 844.
 */

const VIEW = '-195 0 780 844'

const pine = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path fill="#8a5c35" d="M-4 78h8v16h-8z"/><path fill="#3f8f86" d="M0 0l22 34H12l18 28H14l18 24h-64l18-24h-16l18-28h-10z"/><path fill="#fff" d="M0 0l12 19q-6 5-12 0t-12 0zM-18 52l8-12q10 8 20 0l8 12q-8 6-18 0t-18 0zM-26 78l8-11q18 10 36 0l8 11q-12 6-26 0t-26 0z"/></g>`

const spring = drawing(
  VIEW,
  [
    '<path fill="url(#sky)" d="M-195 0h780v844h-780z"/>',
    '<g fill="url(#ray)" opacity=".6"><path d="M96 166L-60 520l90 40zM96 166l30 360 90-10zM96 166l240 240 50-70zM96 166l330 70V190zM96 166L330-20l-80-40zM96 166L90-40l-80 10zM96 166l-290 60v-60zM96 166l-260 250-30-70z"/></g>',
    '<path fill="url(#far)" d="M-195 440q60-60 110-16 40-40 85 0 44-52 92-18 52-64 112-8 44-42 88-6 46-40 98 2 50-46 95-10 50-30 100 6v130h-780z"/>',
    '<path fill="url(#hill1)" d="M-195 470q100-44 195 0 90-52 190-16 104-50 200-12 100-34 195 6v180h-780z"/>',
    bush(16, 424, 28, 28),
    bush(38, 418, 34, 34),
    bush(-90, 430, 40, 40),
    store(286, 366, 78, 70),
    bush(270, 412, 26, 26),
    bush(430, 410, 38, 38),
    '<path fill="url(#hill2)" d="M585 480q-200-30-405 82v200h405z"/><path fill="url(#hill2)" d="M-195 500q220-44 425 90v160h-425z"/>',
    '<path fill="none" stroke="#fff0c0" stroke-width="11" stroke-linecap="round" opacity=".8" d="M324 436q-2 26 16 44 24 28-26 58"/>',
    '<path fill="url(#hill3)" d="M-195 690Q20 552 202 550t383 124v170h-780z"/><path fill="none" stroke="#f0ffb0" stroke-width="3" opacity=".7" d="M-195 691Q20 553 202 551t383 124"/>',
    flower(36, 628, 13, 13),
    flower(122, 582, 10, 10),
    flower(352, 620, 12, 12),
    flower(310, 590, 9, 9),
    flower(-60, 660, 14, 14),
    flower(470, 666, 13, 13),
    '<path fill="none" stroke="#3f9a35" stroke-width="2.5" stroke-linecap="round" d="M92 612l-4-8M95 612v-10M98 612l4-8M24 662l-4-8M27 662v-10M30 662l4-8M330 606l-4-8M333 606v-10M336 606l4-8"/>',
    '<path fill="url(#front)" d="M-195 730q100-34 195-14 90-30 200-12t190-14q100-20 195 8v146h-780z"/><path fill="none" stroke="#a8e36a" stroke-width="2.5" opacity=".6" d="M-195 731q100-34 195-14 90-30 200-12t190-14q100-20 195 8"/>',
  ].join(''),
)

const winter = drawing(
  VIEW,
  [
    '<path fill="url(#winter)" d="M-195 0h780v844h-780z"/>',
    '<circle cx="96" cy="166" r="128" fill="url(#glow)" opacity=".8"/>',
    '<path fill="#c9dff2" d="M-195 450l90-90 60 60 70-96 62 84 54-60 80 96 60-70 70 80 60-60 90 70 84-50v160h-780z"/><path fill="#fff" d="M25 324l-24 33 20 12 12-12 14 14 16-10zM141 348l-20 22 18 8 12-8 16 8zM281 374l-22 26 20 8 12-6 12 8z"/>',
    '<path fill="url(#drift1)" d="M-195 470q100-44 195 0 90-52 190-16 104-50 200-12 100-34 195 6v180h-780z"/>',
    store(286, 366, 78, 70),
    '<path fill="#fff" d="M288 391q4-8 16-6 8-24 30-22 20-2 24 22 10-2 8 7-18 8-26 2-12 8-24 0-12 6-28-3z"/>',
    pine(22, 380, 0.8),
    pine(52, 396, 0.6),
    pine(-80, 376, 0.9),
    pine(424, 372, 0.9),
    pine(382, 396, 0.5),
    '<path fill="url(#drift2)" d="M585 480q-200-30-405 82v200h405z"/><path fill="url(#drift2)" d="M-195 500q220-44 425 90v160h-425z"/>',
    '<path fill="url(#drift3)" d="M-195 690Q20 552 202 550t383 124v170h-780z"/><path fill="none" stroke="#fff" stroke-width="4" d="M-195 691Q20 553 202 551t383 124"/>',
    '<g fill="#fff"><circle cx="60" cy="640" r="3"/><circle cx="330" cy="630" r="4"/><circle cx="120" cy="700" r="3"/><circle cx="280" cy="690" r="3"/><circle cx="480" cy="690" r="4"/></g>',
    '<path fill="#6fa6d2" d="M-195 730q100-34 195-14 90-30 200-12t190-14q100-20 195 8v146h-780z"/><path fill="none" stroke="#fff" stroke-width="7" d="M-195 731q100-34 195-14 90-30 200-12t190-14q100-20 195 8"/>',
  ].join(''),
)

const hall = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path fill="#7a1c3a" d="M-52 0H52v50H-52z"/><path fill="#ffcf70" d="M-38 12h16v22h-16zM-8 10H8v40H-8zM22 12h16v22H22z"/><path fill="url(#roof)" d="M-76 4q24-6 34-34h84q10 28 34 34-8 6-20 4H-56q-12 2-20-4z"/><path fill="none" stroke="#ffb35a" stroke-width="3" d="M-76 4q24 4 76 4t76-4"/></g>`

const burst = (x: number, y: number, size: number, colour: string) =>
  `<g transform="translate(${x} ${y}) scale(${size})" stroke="${colour}" stroke-width="3" stroke-linecap="round">${Array.from(
    { length: 12 },
    (_, index) =>
      `<path d="M0-14v-${index % 2 ? 20 : 30}" transform="rotate(${index * 30})"/><circle cy="-${index % 2 ? 42 : 54}" r="1.6" fill="${colour}" stroke="none" transform="rotate(${index * 30})"/>`,
  ).join('')}</g>`

const eve = drawing(
  VIEW,
  [
    '<path fill="url(#eve)" d="M-195 0h780v844h-780z"/>',
    '<circle cx="195" cy="470" r="260" fill="url(#glow)" opacity=".55"/>',
    '<g fill="#ffe9b8" opacity=".8"><circle cx="40" cy="120" r="2"/><circle cx="84" cy="36" r="1.5"/><circle cx="240" cy="150" r="1.6"/><circle cx="366" cy="250" r="2"/><circle cx="150" cy="226" r="1.6"/><circle cx="-90" cy="160" r="2"/><circle cx="480" cy="120" r="2"/></g>',
    burst(70, 250, 1.1, '#ffd76a'),
    burst(316, 300, 0.9, '#ff9ab0'),
    burst(200, 214, 0.7, '#9fe0ff'),
    burst(-90, 260, 1.1, '#ff9ab0'),
    burst(480, 240, 1.1, '#ffd76a'),
    '<path fill="#a22a48" opacity=".7" d="M-195 450q100-60 195-6 90-60 190-16 104-56 200-12 100-44 195 6v300h-780z"/>',
    hall(40, 420, 0.8),
    hall(330, 410, 1),
    hall(-100, 424, 1),
    hall(480, 424, 1),
    '<path fill="url(#court)" d="M-195 640Q20 520 202 520t383 110v214h-780z"/><path fill="none" stroke="#ffe09a" stroke-width="3" opacity=".8" d="M-195 641Q20 521 202 521t383 110"/>',
    '<g fill="none" stroke="#b8462c" stroke-width="2" opacity=".4"><path d="M-195 668Q20 552 202 552t383 108M-195 720q300-90 780-10M202 520v190M110 532L60 716M294 532l60 178M20 566L-90 740M384 566l110 160"/></g>',
    '<path fill="url(#frontred)" d="M-195 730q100-34 195-14 90-30 200-12t190-14q100-20 195 8v146h-780z"/><path fill="none" stroke="#ffb35a" stroke-width="3" opacity=".8" d="M-195 731q100-34 195-14 90-30 200-12t190-14q100-20 195 8"/>',
    art('red-paper-lantern', -8, 108, 54),
    art('red-paper-lantern', 330, 96, 54),
  ].join(''),
)

export const BACKGROUNDS = { tree: spring, snowman: winter, beast: eve }
