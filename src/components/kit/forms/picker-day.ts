import type { StoreTime } from '@/utils/store-time'

/** A bound for Vant's pickers, which read a `Date` by the phone's own calendar: there it shows the stores' day. */
export const pickerDay = (day: StoreTime) => new Date(day.format('YYYY/MM/DD'))
