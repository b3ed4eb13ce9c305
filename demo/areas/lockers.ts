import { head, page, paragraphs } from '../design/entries'
import { pageOf } from '../paging'
import type { Area } from '../routes'
import { storeTime, timeText } from '../state/basics'
import type { BagRental, LockerGroup } from '../state/lockers'

const RULES = `1. 首小时起按小时计费，不足 1 小时按 1 小时计。
2. 闭店前一个小时请勿存包，过夜包裹由服务台保管。
3. 请勿存放<b>贵重物品、食品与易燃品</b>。`

const RULE = { largePrice: 6, mediumPrice: 4, smallPrice: 2, remark: RULES }

const PLACES = ['东门服务台旁', '中庭扶梯口', '南区电梯厅', '儿童区入口']

const XILIN = { storeId: '201', storeCode: '201', storeName: '青禾百货西林店', lockerRule: RULE }

const groupOf = (index: number): LockerGroup => ({
  ...XILIN,
  equipmentNo: `XL-A${String(index + 1).padStart(2, '0')}`,
  equipmentName: `西林${index + 1}号柜组`,
  floor: `${(index % 5) + 1}F`,
  position: PLACES[index % PLACES.length],
})

const FULL = 'XL-A03'

const hoursAgo = (hours: number) => timeText(storeTime().subtract(hours, 'hour'))

const lockers: Area = ({ cashier, content, lockers: book, members, parking, points }) => {
  book.groups.push(...Array.from({ length: 13 }, (_, index) => groupOf(index)), {
    ...groupOf(20),
    equipmentNo: 'XL-B01',
    equipmentName: '西林地下柜组',
    floor: 'B1',
    lockerRule: {},
  })
  const taken = (equipmentNo: string, ...boxes: number[]) =>
    boxes.forEach((box) => book.taken.add(`${equipmentNo} ${book.BOXES[box - 1].id}`))
  taken('XL-A01', 1, 4, 5, 9, 13, 17, 20)
  taken(FULL, ...book.BOXES.map((_, index) => index + 1))

  // Two bags that wait, one that is to be paid, and a year of earlier ones.
  const boxAt = (number: number) => book.BOXES[number - 1]
  for (let index = 11; index >= 0; index--) {
    const bag = book.store(
      members.first,
      book.groups[index % 5],
      boxAt(7 + index),
      hoursAgo(72 + index * 240),
    )
    Object.assign(bag, {
      orderType: [1, 2, 4][index % 3],
      endTime: hoursAgo(70 + index * 240),
      paymentPrice: bag.cabinetPrice * 2,
    })
  }
  const unpaid = book.store(members.first, book.groups[1], boxAt(14), hoursAgo(5))
  Object.assign(unpaid, { orderType: 3, endTime: hoursAgo(0), paymentPrice: 30 })
  book.store(members.first, book.groups[0], boxAt(16), hoursAgo(2.4))
  book.store(members.first, book.groups[0], boxAt(2), hoursAgo(0.5))

  content.pages.push(
    page(2835, '自助寄存', [
      head('自助寄存', '#2458b8'),
      ...paragraphs(
        ['自助存取包', '扫码开柜，逛街更轻松', '/pages/storagelocker/index'],
        ['柜组二维码', '西林1号柜组', '/pages/storagelocker/choice?equipmentNo=XL-A01'],
        ['管理员', '工作人员开柜', '/pages/storagelocker/administrator'],
      ),
    ]),
  )

  const placeOf = ({ group, cabinetType, cabinetPrice, number, createTime, endTime }: BagRental) => ({
    cabinetType,
    cabinetPrice,
    number,
    storeName: group.storeName,
    floor: group.floor,
    position: group.position,
    createTime,
    endTime,
  })

  return {
    'GET /mallapi/lockerequipment/getEquipmentByNo': ({ query }) => book.groupAt(query.equipmentNo),
    'GET /mallapi/lockerequipment/getStateByNo': ({ query }) =>
      book.freeBoxes(book.groupAt(query.equipmentNo)).length ? '' : '当前柜组已满',
    'GET /mallapi/lockerequipment/getAavailableBoxes': ({ query }) => {
      const group = book.groupAt(query.equipmentNo)
      return { lockerRule: group.lockerRule, availBoxes: book.freeBoxes(group).map(({ id }) => id) }
    },
    'GET /mallapi/lockerequipment/page': ({ query }) => {
      const found = book.groups.filter((group) => group.storeCode === query.storeCode)
      return pageOf(
        found.map((group) => ({ ...group, availableCabinetNum: book.freeBoxes(group).length })),
        query,
      )
    },
    'GET /mallapi/storeinfo/page': ({ query }) =>
      pageOf(
        parking.carParks.map(({ store, latitude, longitude }) => ({ storeCode: store, latitude, longitude })),
        query,
      ),

    'POST /mallapi/lockerorder': ({ member, body }) => book.rent(member(), body),
    'GET /mallapi/lockerorder/page': ({ member, query }) =>
      pageOf(
        book.of(member()).map((rental) => ({
          ...placeOf(rental),
          id: rental.id,
          orderNo: rental.orderNo,
          orderType: rental.orderType,
          rentalTime: book.rentalTime(rental),
          paymentPrice: rental.orderType === 0 ? book.feeOf(rental) : rental.paymentPrice,
        })),
        query,
      ),
    'POST /mallapi/lockerorder/orderGenerate': ({ member, body }) => {
      const { rental, ...settlement } = book.settle(member(), body)
      return {
        ...placeOf(rental),
        ...settlement,
        orderId: rental.id,
        storeCode: rental.group.storeCode,
        rentalTime: book.rentalTime(rental),
        couponDeductionAmount: 0,
        paymentPrice: rental.paymentPrice,
        userPoints: points.balance(member()),
        points: 100,
        pointsPrice: 1,
      }
    },
    'POST /mallapi/lockerorder/payLockerOrder-zt': ({ member, body }) => {
      const bill = book.takeBack(member(), body.lockerOrderPayBO as Record<string, unknown>)
      return { barCodePay: cashier.charge('WX_APP', bill).payData }
    },

    'GET /mallapi/lockeradvertisement/livingList': () => [
      {
        picUrl: '/pictures/storagelocker/adverts/coffee.png',
        skipApplet: '/pages/coupon/coupon-centre/index',
      },
      {
        picUrl: '/pictures/storagelocker/adverts/parking.png',
        skipApplet: '/pages/parkinglot/parking-home/index',
      },
    ],

    'GET /mallapi/lockeradministrator/getlockerCabinetExistList': ({ member, query }) => {
      if (member() !== members.first) return false
      const bags = book.rentals.filter(
        ({ orderType, member: owner, group }) =>
          [0, 3].includes(orderType) &&
          (!query.phone || owner.phone === query.phone) &&
          (!query.equipmentNo || group.equipmentNo === query.equipmentNo),
      )
      return [...new Set(bags.map(({ group }) => group))].map((group) => ({
        equipmentNo: group.equipmentNo,
        lockerUserCabinetVOList: bags
          .filter((bag) => bag.group === group)
          .map(({ number, member: { phone }, id }) => ({ cabinetCode: number, phone, orderId: id })),
      }))
    },
    'POST /mallapi/lockeradministrator/openLocker': ({ member }) => ({
      code: member() === members.first ? 0 : 1,
    }),
  }
}

export default lockers
