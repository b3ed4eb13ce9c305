import type { Area } from '../routes'
import { storeTime } from '../state/basics'

const OPENING_HOURS = [10, 12, 14, 16, 18, 20]

const clock = (hour: number) => `${hour}:00`
const hoursIn = (days: number) => OPENING_HOURS.filter((hour) => days > 0 || hour > storeTime().hour())
const slotsIn = (days: number) =>
  hoursIn(days).map((hour) => ({ startTime: clock(hour), endTime: clock(hour + 2) }))

const deliveryTimes: Area = () => ({
  'GET /mallapi/deliverytimeperiod': () => ({ toDay: slotsIn(0), nextDay: slotsIn(1) }),

  'GET /mallapi/deliverytimeperiod/oneself': () =>
    Object.fromEntries(
      [0, 1, 2]
        .filter((days) => hoursIn(days).length)
        .map((days) => [storeTime().add(days, 'day').format('YYYY-MM-DD'), hoursIn(days).map(clock)]),
    ),
})

export default deliveryTimes
