import type { ParkedCar as FoundCar, ParkingOrder } from '@/api/parking'
import { storeTime, sum, yuan } from '../../state/basics'
import { POINT_MONEY, POINT_RATE, type ParkedCar, type ParkingCharge } from '../../state/parking'

/** The backend writes amounts with two decimals. */
const money = (amount: number) => amount.toFixed(2)

/** What every call tells of an order. */
const common = (charge: ParkingCharge): ParkingOrder => ({
  orderId: charge.orderId,
  orderStatus: charge.status === 'Q' ? 'N' : charge.status,
  store: charge.store,
  parkName: charge.parkName,
  plateNo: charge.plateNo,
  enterTime: charge.enterTime,
  checkTime: charge.checkTime,
  parkMinutes: charge.parkMinutes,
  prePaid: money(charge.prePaid),
})

/** The response to "what does this car owe?". */
export const askedOrder = (charge: ParkingCharge, point: number): ParkingOrder => ({
  ...common(charge),
  totalFee: money(charge.fee),
  details: charge.details.map((detail) => ({ ...detail, money: money(Number(detail.money)) })),
  debts: charge.debts,
  point,
  pointRate: POINT_RATE,
  pointMoney: POINT_MONEY,
})

/** An order that was submitted. Its deductions include the points, and what was paid in advance. */
export function submittedOrder(charge: ParkingCharge): ParkingOrder {
  const { costPoints, costPointMoney, prePaid, isEtc } = charge
  const details = [
    ...charge.details,
    { deductMode: '2', deductSource: 'P', deductName: '积分抵扣', amount: costPoints, money: costPointMoney },
    { deductMode: '3', deductSource: 'C', deductName: '预缴费', money: prePaid },
  ]
  return {
    ...common(charge),
    totalFee: money(yuan(charge.fee + sum(charge.debts, ({ parkFee }) => Number(parkFee)))),
    details: details
      .filter((detail) => Number(detail.money))
      .map((detail) => ({ ...detail, money: money(Number(detail.money)) })),
    costTime: charge.costTime,
    payTime: charge.payTime,
    leaveTime: charge.leaveTime,
    delayTime: charge.delayTime,
    isEtc: Number(isEtc),
    isETC: Number(isEtc && charge.status === 'E'),
    costMoney: money(charge.status === 'E' ? 0 : charge.costMoney),
  }
}

/** A row of the records. */
export const recordRow = (charge: ParkingCharge): ParkingOrder => ({
  ...submittedOrder(charge),
  parkFee: money(yuan(charge.costMoney + charge.costPointMoney)),
  costPoints: charge.costPoints,
  costPointmoney: money(charge.costPointMoney),
})

/** Where a car stands, with two photos of the floor's cameras. */
export const foundCar = (car: ParkedCar): FoundCar => ({
  plateNo: car.plateNo,
  floorCode: car.floorCode,
  spaceNo: car.spaceNo,
  carPics: ['front', 'side'].map(
    (view) => `/pictures/parking/cars/${encodeURIComponent(`${view}-${car.floorCode}-${car.spaceNo}`)}.png`,
  ),
  enterTime: car.enterTime,
  parkMinutes: storeTime().diff(storeTime(car.enterTime), 'minute'),
})
