import { dayjs } from '@/utils/date'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** The moments that the server sends are local times. */
const passedSince = (moment: string, now: number) => now - dayjs(moment).valueOf()

/** "今天发布", "3天前发布", and before an announced hall begins "1天后发布". */
export function releaseText(beginTime: string, isAnnounced: boolean, now = Date.now()) {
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
export function getDaysAgo(createTime?: string, now = Date.now()) {
  const passed = createTime ? passedSince(createTime, now) : 0
  if (passed / AGES[0].unit > MONTHS_SHOWN) return dayjs(createTime).format('YYYY-M-D')
  const age = AGES.find(({ unit }) => passed / unit > 1)
  return age ? Math.floor(passed / age.unit) + age.text : '刚下单'
}
