import type { SeckillHall, SeckillInfo } from '@/api/campaigns'
import type { StoreTime } from '../../../src/utils/store-time'
import { pictured } from '../../design/entries'
import { describe } from '../../merchandise/description'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import type { State } from '../../state'
import { priceText, storeTime } from '../../state/basics'
import type { FlashHall, FlashItem } from '../../state/flash-sales'
import type { Member } from '../../state/members'

/** The halls of the first category: one has ended, one runs until the full hour, one is about to begin. */
const ENDED = '800'
const RUNNING = '801'
const NEXT = '802'
const FRESH = '811'
const FRESH_LATER = '812'

const SECONDS_TO_BEGIN = 110

const RULE = `1. 每件商品在本场内限量发售，售完即止。
2. 秒杀价不与优惠券、积分抵扣同享。
3. 下单后请在 30 分钟内付款，逾期订单关闭，名额退回本场。
4. 秒杀商品享受与专柜相同的售后服务。`

const hourly = (hours: number) => () => {
  const begins = storeTime().startOf('hour').add(hours, 'hour')
  return { begins, ends: begins.add(1, 'hour') }
}

/** Begins within two minutes after it was first seen, so that its count-down can be watched to the end. */
function soon() {
  let begins: StoreTime | undefined
  return () => {
    if (!begins || storeTime().isAfter(begins.add(1, 'hour')))
      begins = storeTime().add(SECONDS_TO_BEGIN, 'second')
    return { begins, ends: begins.add(1, 'hour') }
  }
}

/** By hall: the goods with their flash prices, the units on offer, and those that are sold. */
// prettier-ignore
const GOODS: Record<string, [goodsId: string, price: number, limit: number, sold: number][]> = {
  [ENDED]: [['5006', 79, 60, 60], ['5013', 369, 20, 14], ['5025', 1980, 5, 5]],
  [RUNNING]: [['5002', 89, 50, 32], ['5014', 299, 20, 19], ['5030', 49.9, 100, 100], ['5036', 359, 30, 11]],
  [NEXT]: [['5001', 69, 80, 0], ['5008', 599, 10, 0], ['5010', 199, 40, 0], ['5016', 89, 60, 0], ['5017', 229, 25, 0]],
  [FRESH]: [['5032', 29.9, 200, 126], ['5029', 198, 40, 9], ['5034', 49, 60, 27]],
  [FRESH_LATER]: [['5031', 39, 80, 0], ['5035', 138, 30, 0]],
}

function seedFlashSales({ catalogue, flashSales }: State) {
  for (const [id, name, picture] of [
    ['1', '品牌', 'brands'],
    ['2', '鲜选', 'fresh'],
  ]) {
    const picUrl = [pictured(`flash-sale/${picture}-bar`), pictured(`flash-sale/${picture}-head`)]
    flashSales.categories.push({ id, name, picUrl })
  }
  flashSales.halls.push(
    { id: ENDED, categoryId: '1', seckillName: '品牌早场', hours: hourly(-2) },
    { id: RUNNING, categoryId: '1', seckillName: '品牌正点场', hours: hourly(0) },
    { id: NEXT, categoryId: '1', seckillName: '品牌加场', hours: soon() },
    { id: FRESH, categoryId: '2', seckillName: '鲜选正点场', hours: hourly(0) },
    { id: FRESH_LATER, categoryId: '2', seckillName: '鲜选晚场', hours: hourly(3) },
  )
  for (const [hallId, rows] of Object.entries(GOODS)) {
    for (const [goodsId, price, limit, sold] of rows) {
      flashSales.items.push({ id: `8${goodsId}`, hallId, skuId: `${goodsId}01`, price, limit, sold })
      const goods = catalogue.get(goodsId)
      goods.storeBgImgUrl ??= pictured(`flash-sale/shops/${goods.shop}`)
    }
  }
}

/** The extra hall begins between two full hours, and is announced under the next one. */
function hallView({ id, categoryId, seckillName, hours }: FlashHall): SeckillHall {
  const { begins, ends } = hours()
  const announced = begins.add(Number(id === NEXT), 'hour')
  return {
    id,
    categoryId,
    seckillName,
    hallDate: announced.format('YYYY-MM-DD'),
    hallTime: announced.hour(),
    beginSecond: Math.ceil(begins.diff(storeTime(), 'second', true)),
    remainSecond: Math.floor(ends.diff(storeTime(), 'second', true)),
  }
}

/** Flash sales by category and hall. */
const area: Area = (state) => {
  const { catalogue, flashSales, members, prices } = state
  seedFlashSales(state)

  const entryId = ({ hallId, id }: FlashItem) => hallId + id.slice(1)

  function itemView(item: FlashItem): SeckillInfo {
    const { goods, sku } = catalogue.sku(item.skuId)
    return {
      id: item.id,
      seckillHallId: item.hallId,
      seckillHallInfoId: entryId(item),
      seckillHallInfo: { id: entryId(item) },
      name: `${goods.name.split(' ')[0]} 限量 ${item.limit} 件`,
      picUrl: goods.picUrls[0],
      goodsSku: sku,
      originalPrice: sku.marketPrice,
      salesPrice: sku.salesPrice,
      seckillPrice: priceText(item.price),
      limitNum: item.limit,
      seckillNum: flashSales.soldOf(item),
    }
  }

  function detailView(item: FlashItem, user?: Member): SeckillInfo {
    const { goods } = catalogue.sku(item.skuId)
    return {
      ...itemView(item),
      seckillHall: hallView(flashSales.hall(item.hallId)),
      seckillRule: RULE,
      shareTitle: `${item.price} 元秒杀，手慢无`,
      goodsSpu: {
        ...describe(goods, catalogue.goods),
        pointsGiveSwitch: '1',
        pointsGiveNum: Math.floor(item.price / 10),
        pointsDeductAmount: 0.01,
        pointsDeductScale: 2,
        ...prices.priced(goods, user),
      },
      shopInfo: {
        ...catalogue.shop(goods.shopId),
        backgroundImg: pictured(`flash-sale/backgrounds/${goods.shop}`),
        collectCount: 1286,
        selfSupport: 1,
      },
    }
  }

  const inHall = (hallId: string) => flashSales.items.filter((item) => item.hallId === hallId)
  /** Asking the extra hall for its hours would start its count-down, so it is left out until somebody has seen it. */
  let isExtraSeen = false
  const running = () =>
    flashSales.halls.filter(({ id }) => (id !== NEXT || isExtraSeen) && flashSales.isRunning(id))

  return {
    'GET /mallapi/seckillcategory/list': () => flashSales.categories,

    'GET /mallapi/seckillhall/list': ({ query }) =>
      flashSales.halls
        .filter(({ categoryId }) => !query.categoryId || categoryId === query.categoryId)
        .map(hallView),

    'GET /mallapi/seckillinfo/page': ({ query }) => {
      isExtraSeen ||= query.seckillHallId === NEXT
      const hall = hallView(flashSales.hall(query.seckillHallId))
      const items = inHall(query.seckillHallId).filter(
        ({ skuId }) =>
          (!query.categoryId || query.categoryId === hall.categoryId) &&
          (!query.shopId || query.shopId === catalogue.sku(skuId).goods.shopId),
      )
      return pageOf(
        items.map((item) => ({ ...itemView(item), seckillHall: hall })),
        query,
      )
    },

    'GET /mallapi/seckillinfo/:id': ({ params, user }) => {
      const found = flashSales.items.find((item) => entryId(item) === params.id)
      return found ? detailView(found, user) : refuse('该秒杀商品已下架')
    },

    'GET /mallapi/seckillhall/nowSpus': ({ query }) =>
      running()
        .filter(({ categoryId }) => categoryId === (query.categoryId || '1'))
        .flatMap(({ id }) => inHall(id))
        .slice(0, Number(query.num))
        .map(itemView),

    /** Three goods or more in the first hall bring up a dialog for members, which only the second one should get. */
    'GET /mallapi/seckillhall/nowList': ({ user }) =>
      running().map((hall, index) => ({
        ...hallView(hall),
        listSeckillInfo: inHall(hall.id)
          .slice(0, index || !user || user === members.second ? undefined : 2)
          .map(itemView),
      })),
  }
}

export default area
