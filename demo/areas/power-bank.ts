import { head, page, paragraphs } from '../design/entries'
import { pageOf } from '../paging'
import { refuse } from '../protocol'
import { unsigned, type Area } from '../routes'
import { storeTime, sum, timeText, yuan } from '../state/basics'
import type { Member } from '../state/members'
import { FULL_DEPOSIT, RentStatus, RULES, tierOf, type PowerCabinet, type Rental } from '../state/power-banks'

const ago = (minutes: number) => timeText(storeTime().subtract(minutes, 'minute'))

const STORES = [
  {
    id: '1871200000000000201',
    name: '青禾百货 西林店',
    latitude: 30.2553,
    longitude: 120.1642,
    floors: '1F 2F B1',
  },
  { id: '1871200000000000202', name: '澄枫商业大厦', latitude: 30.2592, longitude: 120.1695, floors: '1F' },
  {
    id: '1871200000000000203',
    name: '青禾百货 江北店',
    latitude: 30.2735,
    longitude: 120.1535,
    floors: '1F 3F',
  },
]
const SPOTS = ['服务台旁', '东门入口', '扶梯口', '母婴室外', '电影院前厅']
const STATE_TEXTS = ['未开始', '租借中', '已归还', '已超时', '已购买', '超时押金抵扣', '押金抵扣']

const METRES = 111_000
const metresBetween = (a: { latitude: number; longitude: number }, lat: number, lng: number) =>
  Math.round(Math.hypot(a.latitude - lat, (a.longitude - lng) * Math.cos((lat * Math.PI) / 180)) * METRES)

const ADVERTS: Record<string, [name: string, url: string][]> = {
  1: [
    ['free', '/pages/coupon/coupon-centre/index'],
    ['points', '/pages/signrecord/signrecord-info/index'],
  ],
  2: [['points', '/pages/signrecord/signrecord-info/index']],
  3: [['free', '/pages/coupon/coupon-centre/index']],
  4: [['score', '']],
}

const powerBank: Area = (state) => {
  const { content, members, points, powerBanks: book } = state
  const { first, second } = members

  for (const { floors, ...store } of STORES) {
    const levels = floors.split(' ').map((name) => ({ id: `${store.id}${name}`, name }))
    book.stores.push({ ...store, floors: levels })
    levels.forEach((floor, level) =>
      SPOTS.slice(0, 4).forEach((spot, index) => {
        const number = book.cabinets.length + 1
        book.cabinets.push({
          id: `${71000 + number}`,
          equipmentNo: `QH${String(number).padStart(6, '0')}`,
          equipmentName: `${number}号机柜`,
          equipmentPosition: `${store.name.split(' ').at(-1)} ${floor.name} ${spot}`,
          storeId: store.id,
          floorId: floor.id,
          slots: 8,
          // Empty, full, nearly empty, ordinary.
          banks: [5, 0, 8, 1][(index + level) % 4],
          isFault: number % 9 === 0,
          isJammed: number === 6,
        })
      }),
    )
  }
  book.cabinets.push({ ...book.cabinets[0], id: '71999', equipmentNo: '1234567890', equipmentName: '样机' })
  book.unscored.add(second.id)

  function past(member: Member, minutes: number, hours: number, fields: Partial<Rental>) {
    const rental = book.order(member, book.cabinets[0].equipmentNo)
    rental.createTime = ago(minutes)
    Object.assign(rental, {
      rentTime: ago(minutes),
      returnTime: ago(minutes - hours * 60),
      returnPosition: book.cabinets[4].equipmentPosition,
      depositPaid: FULL_DEPOSIT,
      fee: yuan(hours * 2.4),
      ...fields,
    })
    return rental
  }
  for (let index = 11; index >= 0; index--) {
    const rentStatus = [2, 4, 2, 5, 6, 2][index % 6]
    past(first, 3000 + index * 9000, 1 + (index % 4), {
      rentStatus,
      paymentType: index % 2 ? 1 : 2,
      refundDeposit: rentStatus === 2 && index % 2 ? 89.4 : undefined,
    })
  }
  past(first, 2000, 0, {
    rentStatus: 0,
    rentTime: undefined,
    returnTime: undefined,
    fee: undefined,
    depositPaid: 0,
  })
  past(first, 100, 0, {
    rentStatus: RentStatus.Running,
    status: '7',
    paymentType: 2,
    depositPaid: 0,
    returnTime: undefined,
    returnPosition: undefined,
    fee: undefined,
  })
  const [running] = book.running(first)
  book.reports.set(running.orderNo, [
    {
      id: '1',
      createTime: ago(80),
      questionType: 1,
      replyList: [
        { id: '11', createTime: ago(60), replyContent: '您好，可以就近换一个充电宝，本次不收费。' },
      ],
    },
  ])

  content.pages.push(
    page(2855, '充电宝旧版页面', [
      head('充电宝旧版页面', '#1d6f55'),
      ...paragraphs(
        ['旧版首页', '扫一扫机柜', '/pages/power-bank/home/index'],
        ['押金', '余额和变动', '/pages/power-bank/deposit/index'],
        ['优惠券', '充电宝专用', '/pages/power-bank/coupons/index'],
        ['购卡记录', '我的充电卡', '/pages/power-bank/session-card/index'],
        ['押金租借规则', '首小时怎么算', '/pages/article/article-list/index'],
      ),
    ]),
  )

  /* What the screens read */

  const rules = JSON.stringify(RULES)

  const inList = (rental: Rental) => ({
    id: rental.id,
    orderNo: rental.orderNo,
    rentTime: rental.rentTime,
    rentPosition: rental.cabinet.equipmentPosition,
    currentPrice: book.feeOf(rental),
  })

  function durationOf(rental: Rental) {
    const minutes = book.minutesOf(rental)
    return `${Math.floor(minutes / 60)}小时${minutes % 60}分钟`
  }

  const detail = (rental: Rental) => ({
    id: rental.id,
    orderNo: rental.orderNo,
    status: rental.status,
    rentStatus: rental.rentStatus,
    paymentType: rental.paymentType,
    paymentPrice: rental.depositAmount,
    depositAmount: FULL_DEPOSIT,
    depositPaid: rental.depositPaid,
    refundDeposit: rental.refundDeposit,
    leaseFeeAmount: book.feeOf(rental),
    leaseFeePaid: rental.fee,
    totalPaid: rental.fee ?? 0,
    rentTime: rental.rentTime,
    returnTime: rental.returnTime,
    rentPosition: rental.cabinet.equipmentPosition,
    returnPosition: rental.returnPosition,
    vipRule: rules,
    custType: tierOf(rental.member),
  })

  const cabinetRow = (cabinet: PowerCabinet, query: Record<string, string>) => {
    const store = book.stores.find(({ id }) => id === cabinet.storeId)!
    const free = cabinet.slots - cabinet.banks
    return {
      id: cabinet.id,
      equipmentName: cabinet.equipmentName,
      equipmentPosition: cabinet.equipmentPosition,
      equipmentImg: '/pictures/power-bank/cabinet.png',
      storeName: store.name,
      storeLatitude: store.latitude,
      storeLongitude: store.longitude,
      distance: query.latitude
        ? metresBetween(store, Number(query.latitude), Number(query.longitude))
        : undefined,
      canRent: !cabinet.isFault && cabinet.banks > 0,
      canReturn: !cabinet.isFault && free > 0,
      isFault: Boolean(cabinet.isFault),
      leaseHealthStatus: cabinet.banks === 1 ? 1 : free === 1 ? 2 : 0,
    }
  }

  /** Deposits that were paid by hand and not yet used up or sent back. */
  function depositsOf(member: Member) {
    return book
      .of(member)
      .filter(({ refundDeposit, refundedTime }) => Number(refundDeposit) > 0 && !refundedTime)
  }

  return {
    'GET /mallapi/powerbank/index': ({ user }) => ({
      points: user ? points.balance(user) : 0,
      pointDeductionPriority: 0,
      powerOrderVos: user ? book.running(user).map(inList) : [],
      powerbankStores: book.stores.map(({ floors: _floors, ...store }) => store),
    }),
    'GET /mallapi/powerbank/scan/:code': ({ member, params }) => {
      const cabinet = book.cabinetAt(params.code)
      const tier = tierOf(member())
      const actualDeposit = RULES[tier].deposit
      return {
        equipment: { equipmentNo: cabinet.equipmentNo, equipmentPosition: cabinet.equipmentPosition },
        billingRules: rules,
        custType: tier,
        actualDeposit,
        originalDeposit: FULL_DEPOSIT,
        reductionAmount: FULL_DEPOSIT - actualDeposit,
        rulerUrl: '/pages/article/article-list/index',
        powerTotalNum: cabinet.slots,
        powerRemainNum: cabinet.slots - cabinet.banks,
        ruleId: '1',
      }
    },

    /* Renting */

    'POST /mallapi/powerbankorder/payDeposit': ({ member, body }) =>
      detail(book.order(member(), body.equipmentNo)),
    'POST /mallapi/powerbankorder/payPowerbankOrder': ({ member, body }) => {
      const { orderNo } = body.powerbankOrder as { orderNo: string }
      const rental = book.get(member(), orderNo)
      if (body.paymentWay === 'WX_SCORE')
        return { payData: JSON.stringify({ packageX: book.authorise(member(), rental) }) }
      return state.cashier.charge(body.paymentWay, book.bill(rental))
    },
    'POST /mallapi/powerbank/buy': ({ member, body }) => void book.buy(book.get(member(), body.orderNo)),

    /* Orders */

    'GET /mallapi/powerbankorder/page': ({ member, query }) =>
      pageOf(
        book
          .of(member())
          .filter(({ isDeleted }) => !isDeleted)
          .map((rental) => ({
            ...inList(rental),
            createTime: rental.createTime,
            duration: durationOf(rental),
            amount: book.feeOf(rental),
            paymentPrice: rental.fee ?? 0,
            orderStatusMsg: STATE_TEXTS[rental.rentStatus],
          })),
        query,
      ),
    'GET /mallapi/powerbankorder/:orderNo': ({ member, params }) =>
      detail(book.get(member(), params.orderNo)),
    'DELETE /mallapi/powerbankorder/:id': ({ member, params }) => {
      if (book.running(member()).some(({ id }) => id === params.id)) refuse('租借中的订单不能删除')
      book.remove(member(), params.id)
    },
    'POST /mallapi/powerbank/fault/report': ({ member, body }) =>
      book.report(book.get(member(), body.orderNo), Number(body.questionType)),
    'GET /mallapi/powerbankorder/fault/:orderNo': ({ member, params }) =>
      book.reports.get(book.get(member(), params.orderNo).orderNo) ?? [],

    /** The cabinet takes back the member's last power bank: open it in another tab. */
    'GET /mallapi/demo/return-power-bank': unsigned(({ query }) => {
      const renter = query.member === 'second' ? second : first
      const rental = book.running(renter).at(0) ?? refuse('没有租借中的充电宝')
      book.giveBack(rental)
      return { returned: rental.orderNo, fee: rental.fee }
    }),

    /* Members */

    'GET /mallapi/powerbankuser/my': ({ user }) =>
      user
        ? {
            points: points.balance(user),
            couponNum: 0,
            redPackPrice: '88.80',
            powerCardBalance: '0.00',
            custTypeName: user.erpCustTypename,
            powerOrderVos: book.running(user).map(inList),
          }
        : { powerOrderVos: [] },
    'POST /mallapi/powerbankuser/pointDeductionPriority': ({ member }) => void member(),
    'GET /mallapi/powerbankuser/query': ({ member }) => {
      const open = depositsOf(member())
      const changes = book
        .of(member())
        .filter(({ depositPaid }) => depositPaid)
        .flatMap((rental) => [
          ...(rental.refundedTime
            ? [
                {
                  id: `${rental.id}-2`,
                  createTime: rental.refundedTime,
                  content: `退款${rental.refundDeposit}元`,
                  isPending: true,
                },
              ]
            : []),
          {
            id: rental.id,
            createTime: rental.rentTime,
            content:
              rental.rentStatus === RentStatus.Bought
                ? `购买充电宝已抵扣押金${rental.depositPaid}元`
                : `支付押金${rental.depositPaid}元`,
          },
        ])
        .sort((one, other) => String(other.createTime).localeCompare(String(one.createTime)))
      return {
        balance: yuan(sum(open, (rental) => rental.refundDeposit!)),
        orderId: open.at(0)?.id,
        changes,
      }
    },
    'POST /mallapi/powerbankorder/refund': ({ member, body }) => {
      const open = depositsOf(member())
      if (!open.some(({ id }) => id === body.orderId)) refuse('押金已退还')
      for (const rental of open) rental.refundedTime = timeText()
    },
    'GET /mallapi/powerbankrule/query': ({ query }) => ({
      vipFeeRules: JSON.stringify(RULES[query.cust] ?? RULES[101]),
    }),
    'GET /mallapi/powerbankdepositrule/query': ({ query }) => ({
      depositAmount: (RULES[query.cust] ?? RULES[101]).deposit,
    }),

    /* Stores */

    'GET /mallapi/powerbankstores/list': () => book.stores.map(({ floors: _floors, ...store }) => store),
    'GET /mallapi/powerbankstores/:id': ({ params }) =>
      book.stores.find(({ id }) => id === params.id) ?? null,
    'GET /mallapi/powerbankfloor/list': ({ query }) =>
      book.stores.find(({ id }) => id === query.storeId)?.floors ?? [],
    'GET /mallapi/powerbankequipment/query': () => book.cabinets[0],
    'GET /mallapi/powerbankequipment/page': ({ query }) => {
      const rows = book.cabinets
        .filter(({ equipmentNo }) => equipmentNo !== '1234567890')
        .filter(({ storeId }) => !query.storeId || storeId === query.storeId)
        .filter(({ floorId }) => !query.floorId || floorId === query.floorId)
        .map((cabinet) => cabinetRow(cabinet, query))
        .filter((row) => query.filterType !== '0' || row.canRent || row.isFault)
        .filter((row) => query.filterType !== '1' || row.canReturn || row.isFault)
      return pageOf(
        rows.sort((one, other) => Number(one.distance ?? 0) - Number(other.distance ?? 0)),
        query,
      )
    },

    'GET /mallapi/powerbankadvertisement/query': ({ query }) =>
      (ADVERTS[query.position] ?? []).map(([name, skipApplet], index) => ({
        id: `${query.position}${index}`,
        advertisementPicUrl: `/pictures/power-bank/adverts/${name}.png`,
        skipApplet,
      })),
  }
}

export default powerBank
