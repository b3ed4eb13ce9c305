import { block, head, icon, linked, page, pictures } from '../../design/entries'
import type { Area } from '../../routes'

/** The designed pages that lead to the games. */
const gamePages: Area = ({ content }) => {
  content.pages.push(
    page(3111, '新年游乐场', [
      head('新年游乐场', '#c8232c'),
      pictures(linked('lottery/title/新年游乐场', '/pages/activity/lottery/index?id=3101', '新年幸运大转盘')),
      block('navButtonComponent', {
        rowNum: 4,
        swipeRowNum: 2,
        textColor: '#5d5d66',
        fontSize: 12,
        imgFontSpacing: 4,
        lineSpacing: 6,
        marginTopSpacing: 6,
        navButtons: [
          icon('幸运大转盘', 'ferris-wheel', '/pages/activity/lottery/index?id=3101'),
          icon('幸运九宫格', 'slot-machine', '/pages/activity/nineGrid/index?id=3102'),
          icon('元宵转盘', 'full-moon', '/pages/activity/lottery/index?id=3103'),
          icon('双十一九宫格', 'hourglass-done', '/pages/activity/nineGrid/index?id=3104'),
          icon('东北话', 'headphone', '/pages/activity/audio-game/index'),
          icon('拼图', 'puzzle-piece', '/pages/jigsaw/startGames?id=3131'),
          icon('星湖游园', 'snowflake', '/pages/activity/iceWorld/index'),
          icon('我的奖品', 'wrapped-gift', '/pages/myPrize/index?type=1'),
        ],
      }),
    ]),
    page(
      3112,
      '转盘来了',
      [
        head('转盘来了', '#c8232c'),
        pictures(linked('lottery/title/新年游乐场', '/pages/micro-page/index?id=3111', '新年游乐场')),
      ],
      { settings: { lottery: { isShow: 1, lotteryId: '3101' } } },
    ),
    page(3110, '积分补贴专场', [
      head('积分补贴专场', '#c8232c'),
      pictures(linked('lottery/title/积分补贴专场', '/pages/user/user-integral-shop/index', '积分商城')),
    ]),
  )
}

export default gamePages
