import { block, head, icon, linked, page, pictured, pictures } from '../../design/entries'
import type { Area } from '../../routes'
import { createGrowth } from './book'
import { ANNOUNCED, ENDED, GAMES } from './games'

const home = (id: string) => `/pages/sproutParadise/home/index?id=${id}`

/** The growth games: three run, one has ended, one has not begun. */
const growth: Area = (state) => {
  const { content, coupons, members } = state
  coupons.addOffer({ id: '3271', name: '乐园满99减20', reduceAmount: 20, premiseAmount: 99, isShow: '0' })
  content.pages.push(
    page(3200, '青禾乐园攻略', [
      head('青禾乐园攻略', '#1f7a3a'),
      pictures(linked('paradise/guide', home('3201'), '青禾乐园')),
      block('navButtonComponent', {
        rowNum: 5,
        textColor: '#5d5d66',
        fontSize: 12,
        imgFontSpacing: 4,
        marginTopSpacing: 6,
        navButtons: [
          icon('种树', 'deciduous-tree', home('3201')),
          icon('堆雪人', 'snowman', home('3202')),
          icon('炸年兽', 'firecracker', home('3203')),
          icon('秋日种树', 'maple-leaf', home(ENDED.id)),
          icon('春日种花', 'tulip', home(ANNOUNCED)),
        ],
      }),
    ]),
  )

  const book = createGrowth(state)
  const [, snowman, beast] = GAMES
  Object.assign(book.playOf(members.first, snowman), { chosen: snowman.prizes[0], spent: 130, held: 40 })
  Object.assign(book.playOf(members.first, beast), { chosen: beast.prizes[0], spent: 20, held: 160 })

  return {
    'GET /mallmarket/water/waterTree': ({ member, query }) =>
      query.id === ANNOUNCED
        ? null
        : book.state(member(), query.id, { inviter: query.shareUserId, store: query.inviteCode }),
    'GET /mallmarket/water/water': ({ member, query }) => book.water(member(), query.warterInfoId),
    'GET /mallmarket/water/viewPrize': ({ member, query }) => ({
      waterPrizes: book.optional(member(), query.id),
    }),
    'POST /mallmarket/water/selectPrize': ({ member, body }) => book.choose(member(), body.id, body.prizeId),
    'GET /mallmarket/water/taskList': ({ member, query }) => book.tasks(member(), query.waterInfoId),
    'GET /mallmarket/water/qrcode': ({ member, query }) => ({
      ...book.redeemable.get(query.couponNo),
      qrcode: `https://qinghe.example/w/${query.couponNo}?m=${member().erpCid}&t=${Date.now()}`,
    }),
    'GET /mallmarket/watertaskuser/done': ({ member, query }) => {
      const { game, ...reward } = book.finish(member(), query.taskId)
      return {
        ...reward,
        waterInfoId: game.id,
        templateComponent: JSON.stringify(game.template.templateComponent),
      }
    },
    'GET /mallmarket/watertaskuser/share': ({ member, query }) => book.friends(member(), query.waterInfoId),
    'GET /mallmarket/watertaskuser/brandHelp': ({ query }) => {
      const { art, ...brand } = book.gameOf(query.taskId.slice(0, -1)).brand
      return { ...brand, giveWaterNum: 20, imgUrl: pictured(`paradise/prize/${art}`) }
    },
    'GET /mallmarket/watertaskuser/orderReward': ({ member, query }) =>
      book.rewards(member(), query.waterInfoId),
    'POST /mallmarket/watertaskuser/redPackage': ({ member, body }) => book.rain(member(), body),
  }
}

export default growth
