import { dateFormat, readDate, type Moment } from '@/utils/date'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

const passedSince = (moment: Moment, now: number) => now - (readDate(moment)?.valueOf() ?? NaN)

/** "今天发布", "3天前发布", and before an announced hall begins "1天后发布". */
export function releaseText(beginTime: Moment, isAnnounced: boolean, now = Date.now()) {
  const days = Math.abs(Math.ceil(passedSince(beginTime, now) / DAY) - 1)
  if (Number.isNaN(days)) return ''
  return days ? `${days}天${isAnnounced ? '后' : '前'}发布` : '今天发布'
}

const AGES = [
  { unit: 30 * DAY, text: '月前' },
  { unit: 7 * DAY, text: '周前' },
  { unit: DAY, text: '天前' },
  { unit: HOUR, text: '小时前' },
  { unit: MINUTE, text: '分钟前' },
]
const MONTHS_SHOWN = 3

/** How long ago an order was placed. */
export function getDaysAgo(createTime: Moment, now = Date.now()) {
  const passed = passedSince(createTime, now)
  if (passed / AGES[0].unit > MONTHS_SHOWN) return dateFormat(createTime, 'yyyy-M-d')
  const age = AGES.find(({ unit }) => passed / unit > 1)
  return age ? Math.floor(passed / age.unit) + age.text : '刚下单'
}
