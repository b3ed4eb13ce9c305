import type { ParkingDeduction } from '@/api/parking'
import type { State } from '../../state'
import { storeTime, timeText } from '../../state/basics'
import type { CarPark, ParkedCar } from '../../state/parking'

const floors = (names: string, spaces: number) => names.split(' ').map((floorName) => ({ floorName, spaces }))

const CAR_PARKS: CarPark[] = [
  {
    store: '201',
    storeName: '青禾百货 西林店',
    cityName: '杭州',
    address: '上城区西林路 88 号',
    latitude: 30.2553,
    longitude: 120.1642,
    platePrefix: '浙A',
    enableEtc: 1,
    parkFeePic: '/pictures/parking/tariff/201.png',
    parks: [
      { parkName: '西林店地下停车场', floors: floors('B1 B2 B3', 120) },
      { parkName: '西林店地面停车场', floors: floors('1F', 24) },
    ],
  },
  {
    store: '301',
    storeName: '青禾百货 江北店',
    cityName: '宁波',
    address: '江北区人民路 132 号',
    latitude: 29.8868,
    longitude: 121.5589,
    platePrefix: '浙B',
    mustLogin: 'Y',
    enableEtc: 1,
    parkFeePic: '/pictures/parking/tariff/301.png',
    parks: [{ parkName: '江北店停车楼', floors: floors('2F 3F', 90) }],
  },
  {
    store: '203',
    storeName: '青禾百货 东门店',
    cityName: '杭州',
    address: '上城区东门大街 16 号',
    latitude: 30.2589,
    longitude: 120.2051,
    platePrefix: '浙A',
    parkFeePic: '/pictures/parking/tariff/203.png',
    parks: [{ parkName: '东门店地下停车场', floors: floors('B1', 80) }],
  },
]

const ago = (minutes: number) => timeText(storeTime().subtract(minutes, 'minute'))
const HOUR = 60
const DAY = 24 * HOUR

const shopping = (money: number): ParkingDeduction => ({
  deductMode: '4',
  deductSource: 'S',
  deductName: '消费满额减免',
  money,
})

type Parked = Pick<ParkedCar, 'plateNo' | 'enterTime'> & Partial<ParkedCar>

/** The cars with a story, which the README lists. */
const cast = (): Parked[] => [
  { plateNo: '浙A8F62K', enterTime: ago(222), floorCode: 'B2', spaceNo: 'C108' },
  { plateNo: '浙AD06218', enterTime: ago(100), floorCode: 'B1', spaceNo: 'A027' },
  { plateNo: '浙A3K915', enterTime: ago(130) },
  { plateNo: '浙A6M208', enterTime: ago(110), deductions: [shopping(6), shopping(6)] },
  { plateNo: '浙A9T551', enterTime: ago(50), prePaid: 20 },
  { plateNo: '浙A1C777', enterTime: ago(65) },
  { plateNo: '浙B52Q19', enterTime: ago(190), store: '301', floorCode: '2F' },
  { plateNo: '浙A77E03', enterTime: ago(75), store: '203' },
]

/** The last full hour that began so many o'clock. */
function lastTime(hour: number) {
  const start = storeTime().startOf('day').add(hour, 'hour')
  return start.add(1, 'hour').isAfter(storeTime()) ? start.subtract(1, 'day') : start
}

const CROWDED_HOUR = 10
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ'

/** The other cars of the largest car park: 23 came between ten and eleven, a few in every other hour. */
const crowd = () =>
  Array.from({ length: 24 }, (_, hour) =>
    Array.from({ length: hour === CROWDED_HOUR ? 23 : 2 + (hour % 3) }, (_, index): Parked => {
      const number = hour * 31 + index * 7
      return {
        plateNo: `浙A${String(1000 + number * 11).slice(-4)}${LETTERS[number % LETTERS.length]}`,
        enterTime: timeText(lastTime(hour).add(index * 2 + 3, 'minute')),
        floorCode: `B${1 + (index % 3)}`,
        spaceNo: `${LETTERS[hour % 6]}${String(100 + number).slice(-3)}`,
      }
    }),
  ).flat()

/** Payments of the last weeks, of every kind. */
function history({ members, parking }: State) {
  const PLATES = ['浙A8F62K', '浙AD06218']
  const STATES = ['Y', 'Y', 'Y', 'C', 'Y', 'F', 'Y'] as const
  for (let index = 31; index >= 0; index--) {
    const hours = 1 + (index % 5)
    const entered = storeTime().subtract((index + 1) * 2 * DAY + hours * HOUR, 'minute')
    const paid = entered.add(hours * HOUR - 8, 'minute')
    const status = STATES[index % STATES.length]
    const park = CAR_PARKS[index % 4 === 3 ? 2 : 0]
    const costPoints = index % 3 === 0 ? 100 : 0
    const costPointMoney = costPoints ? 1.2 : 0
    const times =
      status === 'Y'
        ? {
            payTime: timeText(paid),
            delayTime: timeText(paid.add(15, 'minute')),
            leaveTime: timeText(paid.add(9, 'minute')),
          }
        : {}
    parking.record({
      ...blank(park),
      member: members.first,
      status,
      plateNo: PLATES[index % 2],
      enterTime: timeText(entered),
      checkTime: timeText(paid),
      costTime: timeText(paid),
      ...times,
      parkMinutes: hours * HOUR - 8,
      fee: hours * 6,
      costPoints,
      costPointMoney,
      costMoney: hours * 6 - costPointMoney,
      isEtc: index % 7 === 4,
    })
  }
}

const blank = ({ store, storeName, parks: [{ parkName }] }: CarPark) => ({
  store,
  storeName,
  parkName,
  prePaid: 0,
  details: [] as ParkingDeduction[],
  debts: [],
  costPoints: 0,
  costPointMoney: 0,
  isEtc: false,
})

/** An order that waits for its payment all day. The workshop's payment page pays it by its id. */
function unpaidOrder({ members, parking }: State) {
  parking.record({
    ...blank(CAR_PARKS[0]),
    orderId: '9002',
    member: members.first,
    status: 'N',
    plateNo: '浙A5Q180',
    enterTime: ago(170),
    checkTime: ago(5),
    costTime: ago(5),
    delayTime: ago(-DAY),
    parkMinutes: 165,
    fee: 18,
    costMoney: 18,
  })
}

/** Fills the car parks, and gives the first member two plates and a past. */
export function tellParking(state: State) {
  const { members, parking } = state
  parking.carParks.push(...structuredClone(CAR_PARKS))
  for (const car of [...cast(), ...crowd()]) {
    parking.cars.push({ store: '201', floorCode: 'B1', spaceNo: 'B016', prePaid: 0, deductions: [], ...car })
  }
  parking.debts.set('浙A3K915', [{ parkFee: '8.00', enterTime: ago(6 * DAY + 95), leaveTime: ago(6 * DAY) }])
  parking.etcPlates.add('浙A8F62K')
  for (const plateNo of ['浙AD06218', '浙A8F62K']) parking.bind(members.first, plateNo)
  parking.bind(members.second, '浙A1C777')
  history(state)
  unpaidOrder(state)

  const debt = { owingAmount: 12, inTime: ago(9 * DAY + 130), parkTime: 130 }
  const stay = { inTime: ago(95), preAmount: 0, ovingList: [], price: 10 }
  parking.eastgate.push(
    { ...stay, orderNo: '20260001', carNo: '浙A77E03', spaceCode: 'D2-018', ovingList: [debt], price: 22 },
    { ...stay, orderNo: '20260002', carNo: '浙A2W660', spaceCode: 'D1-105' },
  )
}
