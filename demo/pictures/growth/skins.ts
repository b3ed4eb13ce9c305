import type { SkinPicture } from '@/api/records/water-tree'
import { art } from '../art'
import { disc, heading, rays, shaded } from '../festive'
import { candy, coin, drawing, logo, sprout } from '../play'
import { box, picture } from '../shapes'
import { BACKGROUNDS } from './backgrounds'
import { launcher } from './beast'
import { can, CHESTS, puffs, SNOWMEN, TREES } from './parts'

export type SkinName = 'tree' | 'snowman' | 'beast'

type Drawn = (x: number, y: number, width: number, height: number) => string

interface Look {
  /** Around the title's letters. */
  edge: string
  /** The colours of the cards from top to bottom, and that of their lower edge. */
  paper: [string, string]
  under: string
  ink: string
  light: string
  stages: Drawn[]
  host: Drawn
  currency: (x: number, y: number, size: number) => string
  verb: string
}

const drop = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 100})"><path fill="#2f8fd6" d="M50 4c24 32 34 46 34 62a34 34 0 0 1-68 0c0-16 10-30 34-62z"/><path fill="#6cc4f5" d="M50 14c18 26 26 38 26 51a26 26 0 0 1-52 0c0-13 8-25 26-51z"/><path fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" d="M34 66q0 12 10 16"/></g>`

const snowball = (x: number, y: number, size: number) =>
  drawing(
    '0 0 100 100',
    '<circle cx="50" cy="52" r="46" fill="#7fb0d8"/><circle cx="50" cy="49" r="45" fill="url(#snowball)"/><path fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" d="M20 40q6-16 22-20"/>',
  )(x, y, size, size)

/** The mascot, dressed for the season. */
const inBlue: Drawn = (x, y, width, height) =>
  sprout(x, y, width, height).replaceAll('#e53c43', '#3f86dc').replaceAll('#c8232c', '#2563b8') +
  drawing(
    '0 0 110 130',
    '<path fill="none" stroke="#3f86dc" stroke-width="5" d="M16 78Q20 44 55 43t39 35"/><ellipse cx="15" cy="82" rx="9" ry="12" fill="#ff8f80"/><ellipse cx="95" cy="82" rx="9" ry="12" fill="#ff8f80"/><ellipse cx="13" cy="79" rx="4" ry="6" fill="#fff" opacity=".5"/>',
  )(x, y, width, height)

const inRed: Drawn = (x, y, width, height) =>
  sprout(x, y, width, height) +
  drawing(
    '0 0 110 130',
    '<path fill="#e53c43" d="M24 62q31-22 62 0l-5 7q-26-12-52 0z"/><path fill="#ffd76a" d="M24 62q31-22 62 0l-2 4q-29-18-58 0z"/><circle cx="55" cy="52" r="5" fill="#ffd76a"/>',
  )(x, y, width, height)

const LOOKS: Record<SkinName, Look> = {
  tree: {
    edge: '#0f6b3a',
    paper: ['#ffe7a6', '#fffaf0'],
    under: '#d9b77c',
    ink: '#7a3a1a',
    light: '#fff0a8',
    stages: TREES,
    host: sprout,
    currency: drop,
    verb: '浇水',
  },
  snowman: {
    edge: '#1d5fae',
    paper: ['#cfe8fb', '#fbfdff'],
    under: '#8db8da',
    ink: '#1f4a7a',
    light: '#e8f6ff',
    stages: SNOWMEN,
    host: inBlue,
    currency: snowball,
    verb: '堆雪人',
  },
  beast: {
    edge: '#8f1022',
    paper: ['#ffd49a', '#fff8ea'],
    under: '#c98a4a',
    ink: '#8a2a1a',
    light: '#ffe27a',
    stages: CHESTS,
    host: inRed,
    currency: (x, y, size) => art('firecracker', x, y, size),
    verb: '放鞭炮',
  },
}

/** A card with a thick lower edge. */
const card = ({ paper, under }: Look, x: number, y: number, width: number, height: number, round = 32) =>
  box(x, y + 8, width, height - 8, under, round) + shaded(x, y, width, height - 8, paper, round)

/** The background of a pop-up, with the mascot looking over its edge. */
const paper = (look: Look, width: number, height: number, ...parts: string[]) =>
  picture(
    width,
    height,
    look.host(width - 190, 0, 132, 156),
    card(look, 0, 110, width, height - 110, 44),
    `<rect x="16" y="126" width="${width - 32}" height="${height - 150}" rx="32" fill="none" stroke="#fff" stroke-width="4" stroke-dasharray="2 14" stroke-linecap="round" opacity=".9"/>`,
    ...parts,
  )

/** Such a background with its heading. The app writes none over it. */
const titled = (look: Look, width: number, height: number, words: string) =>
  paper(look, width, height, heading(words, width / 2, 190, 40, look.ink))

const frame = drawing(
  '0 0 182 202',
  `<rect x="4" y="34" width="174" height="168" rx="36" fill="#7a4a0a" opacity=".22"/><rect x="4" y="28" width="174" height="168" rx="36" fill="url(#gold)"/><rect x="16" y="40" width="150" height="145" rx="26" fill="#fff6ea"/><path fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" d="M10 74v-14q0-26 26-26h8"/><g transform="translate(36 8) scale(.6)"><path fill="#e53c43" d="M91 32c-12-18-40-22-42-6s24 16 42 6c18 10 44 10 42-6s-30-12-42 6z"/><path fill="#c8232c" d="M82 32l-22 24 17-1 6 12 8-28zM100 32l22 24-17-1-6 12-8-28z"/><circle cx="91" cy="32" r="9" fill="#ff8a80"/></g>`,
)

const balloon = drawing(
  '0 0 120 180',
  `<path d="M40 96l12 40M80 96l-12 40M60 106v30" stroke="#8a5c35" stroke-width="2.5"/><path fill="url(#balloon)" d="M60 4c34 0 54 24 54 50 0 28-24 44-34 56H40C30 98 6 82 6 54 6 28 26 4 60 4z"/><path fill="#fff3d6" opacity=".85" d="M60 4c14 0 22 24 22 50 0 26-8 44-12 56H50C46 98 38 80 38 54 38 28 46 4 60 4z"/><path fill="#43b04a" d="M58 70V54c-10 0-16-5-16-14 9 0 14 3 17 9 2-9 8-12 18-12 0 10-6 16-15 16v17z"/><path fill="#a9643a" d="M44 134h32l-4 26H48z"/><path fill="#c98a4a" d="M42 132h36v8H42z"/>`,
)

const sun = drawing(
  '0 0 180 180',
  `<g fill="#ffd34d">${Array.from({ length: 12 }, (_, index) => `<path d="M90 4l10 26H80z" transform="rotate(${index * 30} 90 90)"/>`).join('')}</g><circle cx="90" cy="90" r="56" fill="url(#gold)"/><ellipse cx="72" cy="86" rx="5.5" ry="7.5" fill="#7a3a0a"/><ellipse cx="108" cy="86" rx="5.5" ry="7.5" fill="#7a3a0a"/><ellipse cx="60" cy="100" rx="8" ry="5" fill="#ff7a5a" opacity=".6"/><ellipse cx="120" cy="100" rx="8" ry="5" fill="#ff7a5a" opacity=".6"/><path fill="none" stroke="#7a3a0a" stroke-width="4.5" stroke-linecap="round" d="M78 102q12 11 24 0"/>`,
)

const bed = drawing(
  '0 0 400 184',
  `<ellipse cx="230" cy="44" rx="168" ry="26" fill="#1f6b2b" opacity=".28"/><ellipse cx="200" cy="42" rx="160" ry="36" fill="#bfa67f"/><ellipse cx="200" cy="34" rx="160" ry="36" fill="#fdf3e0"/><ellipse cx="200" cy="34" rx="138" ry="26" fill="#6b3f20"/><ellipse cx="200" cy="38" rx="134" ry="22" fill="#966038"/>`,
)

const mound = drawing(
  '0 0 341 120',
  `<ellipse cx="170" cy="104" rx="160" ry="14" fill="#0b3d20" opacity=".35"/><path fill="#8a5c35" d="M30 40h281l-12 62q-128 24-257 0z"/><ellipse cx="170" cy="40" rx="140" ry="24" fill="#d9a86a"/><ellipse cx="170" cy="38" rx="104" ry="15" fill="none" stroke="#b8834a" stroke-width="4"/><ellipse cx="170" cy="38" rx="58" ry="8" fill="none" stroke="#b8834a" stroke-width="4"/>`,
)

const drips = (look: Look) =>
  [
    [20, 30, 70],
    [96, 0, 56],
    [70, 110, 80],
    [10, 190, 60],
    [110, 220, 66],
    [50, 310, 72],
  ].map(([x, y, size]) => look.currency(x, y, size))

const tag = (words: string, look: Look, width: number) =>
  picture(width, 96, logo(words, width, 66, 44, look.edge))

const icon = (name: string) => picture(110, 110, art(name, 5, 5, 100))

const banner = (look: Look, skin: SkinName) =>
  picture(750, 330, BACKGROUNDS[skin](-375, -620, 1500, 1623), look.host(580, 130, 120, 142))

/** The scene behind the top of a page, which fades into its colour. */
const behind = (skin: SkinName) =>
  picture(
    750,
    420,
    '<defs><linearGradient id="fade" x2="0" y2="1"><stop offset=".25" stop-color="#fff"/><stop offset=".85" stop-color="#fff" stop-opacity="0"/></linearGradient><mask id="ends"><path fill="url(#fade)" d="M0 0h750v420H0z"/></mask></defs>',
    '<g mask="url(#ends)">',
    BACKGROUNDS[skin](-375, skin === 'beast' ? -760 : -600, 1500, 1623),
    '</g>',
  )

/** What stands at each place of the game, in every skin. */
const PLACES: Record<SkinPicture, (look: Look, skin: SkinName) => string> = {
  bgimgUrl: (_look, skin) => picture(1560, 1688, BACKGROUNDS[skin](0, 0, 1560, 1688)),
  themeimgUrl: ({ edge }) => picture(750, 180, logo('青禾乐园', 750, 122, 80, edge)),
  headimgUrl: (look, skin) =>
    picture(
      330,
      151,
      box(44, 42, 280, 78, '#ffffffe6', 39),
      box(2, 22, 120, 120, '#fff', skin === 'snowman' ? 24 : 60),
      box(7, 27, 110, 110, look.paper[0], skin === 'snowman' ? 19 : 55),
      art(look.stages === TREES ? 'seedling' : look.stages === SNOWMEN ? 'snowflake' : 'fire', 84, 92, 44),
    ),
  sunimgUrl: () => picture(180, 180, sun(0, 0, 180, 180)),
  goodsBackimgUrl: (look) =>
    picture(
      210,
      321,
      `<path d="M60 0v70M150 0v70" stroke="${look.under}" stroke-width="6" stroke-linecap="round"/>`,
      `<g transform="translate(-40 0)">${card(look, 0, 54, 248, 262, 30)}</g>`,
      disc(60, 72, 8, look.under),
      disc(150, 72, 8, look.under),
    ),
  goodsChangeimgUrl: () => picture(180, 60, candy(180, 60, '更换奖品')),
  leftSproutimgUrl: ({ host }) => picture(310, 310, host(12, 118, 160, 189)),
  goodsTheBoxUrl: () =>
    picture(
      255,
      182,
      disc(100, 96, 84, '#fff3b8', 0.6),
      art('wrapped-gift', 24, 16, 150),
      heading('?', 100, 128, 64),
    ),
  goodsBorderimgUrl: () => picture(182, 202, frame(0, 0, 182, 202)),
  rightSproutimgUrl: () => picture(210, 550, balloon(60, 60, 140, 210)),
  rightPineimgUrl: () => picture(240, 151, puffs(0, 46, 240, 105)),
  treeUpgradeBoximgUrl: ({ light }) => picture(545, 550, rays(272, 275, 270, light)),
  luminescenceimgUrl: ({ light }) =>
    picture(
      545,
      550,
      `<defs><radialGradient id="lit"><stop stop-color="${light}" stop-opacity=".95"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient></defs>`,
      disc(272, 275, 270, 'url(#lit)'),
      ...[
        [70, 100],
        [420, 70],
        [440, 360],
        [60, 380],
      ].map(([x, y]) => art('sparkles', x, y, 64)),
    ),
  treePrompttextimgUrl2: (look) => tag('升级啦！再接再厉', look, 520),
  treePrompttextimgUrl3: (look) => tag('又长大啦！真棒', look, 520),
  treePrompttextimgUrl4: (look) => tag('马上就满级啦', look, 520),
  waterDropimgUrl: (look, skin) =>
    skin === 'beast'
      ? picture(558, 617, '<g transform="translate(135) scale(1.57)">', ...drips(look), '</g>')
      : picture(184, 392, ...drips(look)),
  completeimgUrl: ({ light }) =>
    picture(
      558,
      490,
      rays(279, 245, 240, light),
      art('wrapped-gift', 139, 90, 280),
      art('sparkles', 60, 60, 90),
    ),
  viewPrizesBtnimgUrl: () => picture(210, 94, candy(210, 94, '查看奖品')),
  treeBasinimgUrl: () => picture(400, 184, bed(0, 0, 400, 184)),
  schedulebgimgUrl: (look) => picture(362, 196, card(look, 0, 0, 362, 196)),
  brandimgUrl: (look, skin) => {
    const height = skin === 'beast' ? 242 : 335
    return picture(473, height, card(look, 0, height - 189, 473, 180, 40))
  },
  tasklistimgUrl: () => icon('clipboard'),
  viewGuideimgUrl: () => icon('green-book'),
  myPrizeimgUrl: () => icon('wrapped-gift'),
  mobileKettleimgUrl: (look) =>
    look.stages === TREES
      ? picture(352, 501, can(80, 180, 256, 198))
      : picture(300, 300, launcher(10, 60, 280, 224)),
  stumpimgUrl: (look, skin) => {
    if (skin === 'tree') return picture(341, 140, mound(0, 10, 341, 120))
    if (skin === 'beast')
      return picture(
        445,
        348,
        launcher(150, 40, 270, 216),
        `<g transform="translate(186 244)">${candy(248, 96, '放鞭炮')}</g>`,
      )
    return picture(
      352,
      510,
      look.currency(112, 186, 206),
      `<g transform="translate(92 390)">${candy(248, 96, '堆雪球')}</g>`,
    )
  },
  waterBtnimgUrl: ({ verb }) =>
    picture(248, 173, `<g transform="translate(8 66)">${candy(232, 100, verb)}</g>`),

  homePageUrl: (_look, skin) => picture(780, 1688, BACKGROUNDS[skin](-390, 0, 1560, 1688)),
  selectGoodsBgimg: (look) => titled(look, 680, 1240, '选一份喜欢的礼品'),
  selectGoodsBtnimg: () => picture(420, 110, candy(420, 110, '')),
  replaceGoodsimg: (look) => titled(look, 680, 960, '更换奖品'),
  automaticReplaceGoodsimg: (look) => titled(look, 680, 1020, '更换奖品'),
  replaceGoodBackimg: ({ ink }) =>
    picture(
      80,
      80,
      disc(40, 40, 36, '#fff'),
      `<path d="M46 22L28 40l18 18" fill="none" stroke="${ink}" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  assistanceUrl: (look) => paper(look, 640, 860),
  notstartUrl: ({ host }) => picture(360, 300, art('alarm-clock', 150, 60, 200), host(0, 60, 200, 236)),
  runOutUrl: ({ host }) => picture(360, 300, host(70, 20, 220, 260), art('waving-hand', 264, 40, 84)),
  brandUrl: (look) => titled(look, 640, 760, '品牌助力'),
  taskCompletedUrl: (look) => paper(look, 640, 760),
  signInUrl: (look) => titled(look, 640, 760, '每日签到'),
  codeResUrl: (look) => titled(look, 640, 760, '线下扫码'),
  shareUrl: (look) => paper(look, 680, 860),
  shoppingPopUrl: (look) => picture(680, 420, card(look, 0, 0, 680, 420, 40)),
  codeResPrizeUrl: ({ currency, light }) =>
    picture(280, 240, rays(140, 120, 118, light), currency(80, 60, 120)),
  taskUrl: (look) =>
    picture(
      750,
      1240,
      shaded(0, 56, 750, 1184, [look.paper[0], look.paper[1], look.paper[1], look.paper[1]], 48),
      box(0, 1100, 750, 140, look.paper[1]),
      look.host(454, 0, 176, 208),
      heading('任务列表', 130, 154, 46, look.ink),
    ),
  prizePromptUrl: (look) =>
    picture(
      620,
      620,
      rays(310, 310, 300, look.light),
      disc(310, 320, 170, look.under),
      disc(310, 310, 170, '#fffaf0'),
      logo('收集成就', 620, 130, 54, look.edge),
    ),
  prizePopupBigUrl: (look) => titled(look, 680, 800, '恭喜您中奖啦！'),
  prizePopupMiddleUrl: (look) => titled(look, 640, 1000, '恭喜您获得奖品'),
  prizePopupSmallUrl: (look) => paper(look, 640, 820),
  fullLevelPrizeMiddleUrl: (look) => titled(look, 640, 1080, '恭喜您完成游戏'),
  fullLevelPrizeSmallUrl: (look) => titled(look, 640, 920, '恭喜您完成游戏'),
  completeUrl: (look) => paper(look, 640, 860),
  openBlindBoxUrl: (look) => paper(look, 640, 860),
  choujiangUrl: ({ light }) =>
    picture(320, 260, rays(160, 130, 128, light), art('ferris-wheel', 70, 40, 180)),
  turntableUrl: () => icon('ferris-wheel'),
  QRcodePopUrl: (look) => paper(look, 640, 1100),
  redPacketgobackBg: () => picture(750, 200, logo('红包雨', 750, 140, 84, '#8f1022')),
  moment: (look) =>
    picture(
      420,
      300,
      rays(210, 150, 148, '#ffd76a'),
      art('red-envelope', 120, 60, 180),
      look.currency(40, 150, 100),
      coin(290, 170, 90, 90),
    ),
  // Black and white titles stand on it.
  prizeTopUrl: (_look, skin) =>
    skin === 'beast'
      ? picture(750, 200, shaded(0, 0, 750, 200, ['#d65a44', '#d24e41']))
      : picture(750, 200, BACKGROUNDS[skin](-375, 0, 1500, 1623)),
  prizeBgUrl: (look, skin) => banner(look, skin),
  myPrizeBgUrl: (_look, skin) => behind(skin),
  prizeBottomUrl: ({ paper: [top] }) =>
    picture(
      750,
      137,
      `<path fill="${top}" opacity=".6" d="M0 80q180-70 375-20t375-20v97H0z"/><path fill="${top}" d="M0 110q180-50 375-16t375-14v57H0z"/>`,
    ),
  popNoneUrl: (look) => picture(680, 640, card(look, 0, 0, 680, 640, 40)),
}

export const SKIN_PICTURES = Object.keys(PLACES) as SkinPicture[]

export function drawSkin(skin: SkinName, name: string): string | undefined {
  const look = LOOKS[skin]
  const stage = /^stage([1-4])$/.exec(name)?.[1]
  if (stage) {
    const [width, height] = SIZES[skin][Number(stage) - 1]
    return picture(width, height, look.stages[Number(stage) - 1](0, 0, width, height))
  }
  return PLACES[name as SkinPicture]?.(look, skin)
}

const SIZES: Record<SkinName, [number, number][]> = {
  tree: [
    [304, 304],
    [378, 524],
    [426, 589],
    [426, 589],
  ],
  snowman: [
    [275, 275],
    [341, 341],
    [316, 438],
    [346, 479],
  ],
  beast: Array<[number, number]>(4).fill([260, 256]),
}
