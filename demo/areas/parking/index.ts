import type { FreeSpaces } from '@/api/parking'
import { pageOf } from '../../paging'
import type { Area, Asked } from '../../routes'
import { storeTime, sum, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import type { CarPark, ParkingCharge } from '../../state/parking'
import { tellParking } from './story'
import { askedOrder, foundCar, recordRow, submittedOrder } from './views'

const SECONDS_TO_PAY = 900
const PARKING_COUPON = '09'
const EXIT = '2'
/** The eastgate store bills a stay under a number of its own. */
const BILL = '88'

/** One page of a list in the car parks' dialect. */
const dataList = <Entry>(entries: Entry[], page: unknown, size: unknown) => ({
  dataList: pageOf(entries, { current: Number(page) || 1, size: Number(size) || 10 }).records,
  rowsCount: entries.length,
})

const day = (days: number) => timeText(storeTime().add(days, 'day')).slice(0, 10)

/** The car parks' own vouchers, apart from the coupons of the stores. */
function vouchersOf(status: unknown) {
  if (status === '02')
    return [10, 5, 5].map((balance, index) => voucher(balance, -40 - index * 9, -10 - index * 9))
  if (status === '03') return [20, 10].map((balance, index) => voucher(balance, -90, -30 - index * 20))
  return Array.from({ length: 12 }, (_, index) => voucher(5 * (1 + (index % 3)), -index, 60 - index))
}

const voucher = (balance: number, from: number, to: number) => ({
  balance,
  typeName: `停车代金券 ${balance} 元`,
  effDate: day(from),
  expDate: day(to),
})

const parking: Area = (state) => {
  const { cashier, content, members, parking, points, storeCoupons } = state
  tellParking(state)

  content.addAdverts(
    'park',
    { imgUrl: '/pictures/parking/adverts/new-year.png', linkUrl: '/pages/coupon/coupon-centre/index' },
    { imgUrl: '/pictures/parking/adverts/charge.png', linkUrl: '/pages/micro-page/index?id=2008' },
  )

  const asked = (member: Member, charge: ParkingCharge) => {
    const park = parking.parkAt(charge.store)
    return {
      ...askedOrder(charge, points.balance(member)),
      isPlateEtc: Number(parking.etcPlates.has(charge.plateNo)),
      enableEtc: park.enableEtc ?? 0,
      parkFeePic: park.parkFeePic,
    }
  }

  const payRequest = (charge: ParkingCharge) => ({
    businessCode: charge.store,
    businessType: 'PARK',
    paymentType: '1',
    paymentPrice: charge.costMoney.toFixed(2),
    expireSeconds: Math.min(SECONDS_TO_PAY, storeTime(charge.delayTime).diff(storeTime(), 'second')),
    listOrderInfo: [
      { id: charge.orderId, name: '停车缴费', paymentPrice: charge.costMoney.toFixed(2), quantity: 1 },
    ],
  })

  const idOf = (body: Asked['body']) => (body.listOrderInfo as { id: string }[] | undefined)?.[0]?.id
  cashier.businesses.set('PARK', (body, payer) => parking.bill(payer, idOf(body)))
  cashier.businesses.set('EastGatePark', (body) => {
    const stay = parking.stay(idOf(body)?.slice(BILL.length))
    return {
      subject: '东门店停车缴费',
      amount: stay.price.toFixed(2),
      isDue: () => !stay.isPaid,
      paid: () => void (stay.isPaid = true),
    }
  })

  /** What is left of each floor's spaces. */
  function freeSpaces({ store, parks }: CarPark): FreeSpaces {
    const taken = (floorName: string) =>
      parking.cars.filter((car) => car.store === store && car.floorCode === floorName).length
    const free = parks.map(({ parkName, floors }) => {
      const each = floors.map(({ floorName, spaces }) => ({ floorName, free: spaces - taken(floorName) }))
      return { parkName, free: sum(each, (floor) => floor.free), floors: each }
    })
    return { free: sum(free, (park) => park.free), parks: free }
  }

  return {
    'POST /vrm-park-api/rest?method=vrm.park.info.store': () =>
      parking.carParks.map(({ parks: _parks, ...store }) => store),

    'POST /vrm-park-api/rest?method=vrm.park.info.customer': ({ member }) => ({
      points: points.balance(member()),
      moneyCouponCount: storeCoupons.usable(member()).filter(({ useType }) => useType === PARKING_COUPON)
        .length,
      freeHours: parking.freeHours(member()),
    }),

    'POST /vrm-park-api/rest?method=vrm.park.info.search': ({ body }) =>
      freeSpaces(parking.parkAt(body.store)),

    'POST /vrm-park-api/rest?method=vrm.park.info.carinfo': ({ body }) => {
      const car = parking.findCar(body.store, body.plateNo)
      return dataList(car ? [foundCar(car)] : [], 1, 10)
    },

    'POST /vrm-park-api/rest?method=vrm.park.info.entrytime': ({ body }) => {
      const hour = Number(body.entryTime) % 24
      const found = parking.cars
        .filter((car) => car.store === String(body.store) && storeTime(car.enterTime).hour() === hour)
        .sort((one, other) => one.enterTime.localeCompare(other.enterTime))
      return dataList(found.map(foundCar), body.pageNum, body.pageSize)
    },

    /* Plates */

    'POST /vrm-park-api/rest?method=vrm.park.plate.search': ({ member }) => {
      const plates = parking.platesOf(member())
      return {
        dataList: plates.map((plate) => ({
          ...plate,
          plateType: 'FIX',
          isEtc: Number(parking.etcPlates.has(plate.plateNo)),
        })),
      }
    },

    'POST /vrm-park-api/rest?method=vrm.park.plate.bind': ({ member, body }) =>
      parking.bind(member(), body.plateNo),

    'POST /vrm-park-api/rest?method=vrm.park.plate.disbind': ({ member, body }) => {
      parking.unbind(member(), body.plateNo)
      return 'OK'
    },

    'POST /vrm-park-api/rest?method=vrm.park.coupon.getlist': ({ member, body }) => {
      const held = member() === members.first ? vouchersOf(body.status) : []
      const { dataList: custAccnts, rowsCount } = dataList(held, body.pageNo, body.pageSize)
      return { custAccnts, rowsCount }
    },

    /* Fees */

    'POST /vrm-park-api/rest?method=vrm.park.charge.check': ({ member, body }) =>
      asked(member(), parking.check(member(), body.store, body.plateNo)),

    'POST /vrm-park-api/rest?method=vrm.park.charge.submit': ({ member, body }) => {
      const charge = parking.submit(member(), body)
      if (charge.status === 'N') return { payRequest: payRequest(charge) }
      return { orderId: charge.orderId }
    },

    'POST /vrm-park-api/rest?method=vrm.park.charge.payorder': ({ member, body }) => ({
      payRequest: payRequest(parking.unpaid(member(), body.orderId)),
    }),

    'POST /vrm-park-api/rest?method=vrm.park.charge.cancel': ({ member, body }) =>
      parking.cancel(member(), body.orderId),

    'POST /vrm-park-api/rest?method=vrm.park.charge.getlist': ({ member, body }) =>
      dataList(parking.chargesOf(member()).map(recordRow), body.pageNo, body.pageSize),

    'POST /vrm-park-api/rest?method=vrm.park.charge.getinfo': ({ member, body }) =>
      submittedOrder(parking.get(member(), body.orderId)),

    /** The gate of a car without a plate. */
    'POST /vrm-park-api/rest?method=vrm.park.charge.channel': ({ member, body }) =>
      String(body.passType) === EXIT
        ? asked(member(), parking.leave(member()))
        : parking.enter(member(), body.parkCode),

    'POST /vrm-park-api/ownpark/getPrePayRequest': ({ member, body }) => {
      const { price, preAmount, ovingList, orderNo, carNo, spaceCode, inTime } = parking.stay(body.orderNo)
      const paymentPrice = price.toFixed(2)
      return {
        parkRecord: { parkName: '东门店地下停车场', orderNo, carNo, spaceCode, inTime },
        ovingList,
        preAmount: preAmount.toFixed(2),
        payRequest: {
          businessCode: '203',
          businessType: 'EastGatePark',
          paymentType: '1',
          paymentPrice,
          openId: member().id,
          listOrderInfo: [{ id: `${BILL}${orderNo}`, name: '停车缴费', paymentPrice, quantity: 1 }],
        },
      }
    },
  }
}

export default parking
