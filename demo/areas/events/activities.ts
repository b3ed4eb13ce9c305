import type { MemberActivityInfo } from '@/api/member-activities'
import { storeTime, timeText } from '../../state/basics'
import type { MemberActivity, Session } from '../../state/member-activities'

/* What is on in the stores. Days are counted from today, so that the calendar never goes stale. */

/** A time slot: its times, its places and how many are taken. */
type Slot = [begin: string, end: string, places: number, taken: number]

interface Plan {
  id: string
  name: string
  /** A drawing of `pictures/activities.ts`. */
  picture: string
  free?: true
  points?: number
  price?: number
  days: [day: number | string, ...slots: Slot[]][]
  place: string
  text: string
  /** Days from today on which the sign-up begins and the activity ends. */
  from?: number
  to?: number
  more?: Partial<MemberActivity>
  info?: Partial<MemberActivityInfo>
}

const dayAt = (day: number | string) =>
  typeof day === 'string' ? day : storeTime().add(day, 'day').format('YYYY-MM-DD')

/** The second month of the calendar has days too, on whatever day the store starts. */
const nextMonth = (date: number) =>
  storeTime()
    .add(1, 'month')
    .startOf('month')
    .add(date - 1, 'day')
    .format('YYYY-MM-DD')

const face = (index: number) => `/pictures/activities/faces/${index % 9}.png`
const facesFrom = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => face(first + index))

/** 1 free, 2 with points, 3 with money, 4 with both. */
const methodOf = ({ points, price }: Plan) => (points ? 2 : 1) + (price ? 2 : 0)

const details = (text: string) =>
  `<p>${text}</p><ul><li>请提前 10 分钟到场，凭门票二维码签到。</li><li>材料与围裙由现场提供，作品可以带走。</li><li>如需取消，请在活动前一天申请退款。</li></ul>`

export function activityOf(plan: Plan, index: number): Omit<MemberActivity, 'payWithin'> {
  const { id, days, more } = plan
  const sessions = days.flatMap(([day, ...slots], index) =>
    slots.map(([sessionsBeginTime, sessionsEndTime, places, taken], turn): Session => ({
      id: `${id}0${index}${turn}`,
      activityId: index ? `${id}${index + 1}` : id,
      activityDate: dayAt(day),
      sessionsBeginTime,
      sessionsEndTime,
      places,
      taken,
    })),
  )
  const lastDay = sessions
    .map(({ activityDate }) => activityDate)
    .sort()
    .at(-1)!
  return {
    id,
    sessions,
    info: {
      name: plan.name,
      activityPicUrl: `/pictures/activities/${plan.picture}.png`,
      activityBeginTime: `${dayAt(plan.from ?? -6)} 10:00:00`,
      activityEndTime: plan.to === undefined ? `${lastDay} 21:00:00` : `${dayAt(plan.to)} 21:00:00`,
      registrationMethod: methodOf(plan),
      registrationAmount: plan.price ?? 0,
      registrationPoints: plan.points ?? 0,
      registrationPeopleOnec: 4,
      isInvitationCode: '0',
      cust: '101,102,103,108',
      headimgList: facesFrom(index, 4 + (index % 5)),
      sponsor: '青禾会员中心',
      activityLocation: plan.place,
      contactPerson: '周老师',
      contactNumber: '0571-88001201',
      activityDetails: details(plan.text),
      qrCode: '',
      marketStore: '201',
      sessionMode: '1',
      ...plan.info,
    },
    ...more,
  }
}

export const CURRENT: Plan[] = [
  {
    id: '401',
    name: '冬日花环手作课',
    picture: 'wreath',
    points: 200,
    price: 49,
    days: [
      [2, ['10:00', '11:30', 12, 9], ['14:00', '15:30', 12, 12], ['16:00', '17:30', 12, 10]],
      [5, ['14:00', '15:30', 12, 4]],
      [nextMonth(12), ['14:00', '15:30', 12, 1]],
    ],
    place: '青禾百货西林店 4F 会员中心',
    text: '用松枝、浆果和丝带，做一只挂在门上的冬天。老师带着做，零基础也能完成。',
    info: { qrCode: '/pictures/activities/group.png' },
  },
  {
    id: '402',
    name: '亲子姜饼屋：把冬天搭进盘子里',
    picture: 'gingerbread',
    free: true,
    days: [[3, ['10:00', '11:30', 16, 7]]],
    place: '青禾百货西林店 B1 晨光食集',
    text: '一大一小为一组，从墙面到屋顶亲手搭一座姜饼屋。',
  },
  {
    id: '403',
    name: '新年插花沙龙',
    picture: 'flowers',
    price: 99,
    days: [
      [4, ['14:00', '16:00', 10, 6]],
      [nextMonth(8), ['14:00', '16:00', 10, 2], ['19:00', '21:00', 10, 0]],
    ],
    place: '青禾百货西林店 4F 会员中心',
    text: '花艺师准备了当季的郁金香与雪柳，带一瓶春天回家。',
    info: { isInvitationCode: '1', cust: '102,103,108' },
    more: {
      invitation: {
        vipInvitationCode: 'VIP2026',
        saleRegistrationAmount: 69,
        saleRegistrationPoints: 0,
      },
    },
  },
  {
    id: '404',
    name: '咖啡拉花体验课',
    picture: 'coffee',
    points: 300,
    days: [
      [1, ['15:00', '16:00', 8, 5], ['17:00', '18:00', 8, 3]],
      [9, ['15:00', '16:00', 8, 0]],
    ],
    place: '青禾百货东门店 1F 咖啡角',
    text: '从打奶泡开始，一小时学会第一颗爱心。',
    info: { marketStore: '203' },
  },
  {
    id: '405',
    name: '冬日城市夜跑',
    picture: 'run',
    free: true,
    days: [[1, ['19:00', '20:30', 40, 31]]],
    place: '北岸运动门口集合',
    text: '沿西林河慢跑五公里，终点有热姜茶。',
    more: { isClosed: true },
  },
  {
    id: '406',
    name: '小小音乐会：大提琴与圣诞颂歌',
    picture: 'concert',
    free: true,
    days: [[6, ['19:00', '20:00', 60, 60]]],
    place: '青禾百货西林店 中庭',
    text: '七支颂歌，一把大提琴。席位有限，先到先得。',
  },
  {
    id: '407',
    name: '黑金之夜：名庄品鉴会',
    picture: 'wine',
    points: 50000,
    days: [[8, ['19:30', '21:30', 20, 8]]],
    place: '青禾百货西林店 6F 空中花园',
    text: '五支名庄酒，由侍酒师逐一讲解。未成年人请勿参加。',
  },
  {
    id: '408',
    name: '新品彩妆抢先试',
    picture: 'makeup',
    free: true,
    days: [[2, ['13:00', '14:00', 20, 0]]],
    place: '青禾美妆馆',
    text: '新年限定色号，上架前先上脸。',
  },
  {
    id: '409',
    name: '亲子陶艺日',
    picture: 'pottery',
    points: 100,
    price: 39.9,
    days: [[7, ['10:00', '12:00', 18, 6]]],
    place: '青禾百货西林店 4F 会员中心',
    text: '拉一只自己的碗，烧好后快递到家。',
  },
  {
    id: '410',
    name: '午间瑜伽，给肩颈放个假',
    picture: 'yoga',
    free: true,
    days: [
      [1, ['12:15', '13:00', 15, 9]],
      [4, ['12:15', '13:00', 15, 2]],
      [11, ['12:15', '13:00', 15, 0]],
    ],
    place: '青禾百货西林店 6F 空中花园',
    text: '四十五分钟，从久坐里站起来。瑜伽垫现场提供。',
  },
  {
    id: '411',
    name: '新年红灯笼工坊',
    picture: 'lantern',
    price: 19.9,
    days: [[nextMonth(5), ['10:00', '11:30', 20, 3], ['14:00', '15:30', 20, 0]]],
    place: '青禾百货东门店 3F 童玩里',
    text: '糊一盏自己的灯笼。报名后请在一分钟内完成支付。',
    info: { marketStore: '203' },
    more: { payWithin: 60 },
  },
  {
    id: '412',
    name: '毛线时光：织一条自己的围巾，从起针到收边都有老师陪着你慢慢来',
    picture: 'yarn',
    free: true,
    from: 3,
    days: [[nextMonth(15), ['14:00', '16:00', 12, 0]]],
    place: '山房家居',
    text: '粗针粗线，一个下午就能织好。',
  },
]

export const PAST: Plan[] = [
  {
    id: '431',
    name: '秋日茶席：桂花与乌龙',
    picture: 'tea',
    points: 100,
    days: [[-9, ['14:00', '15:30', 12, 10]]],
    place: '青禾百货西林店 4F 会员中心',
    text: '三泡乌龙，一碟桂花糕。',
  },
  {
    id: '432',
    name: '亲子彩绘：画一片秋天',
    picture: 'painting',
    price: 29,
    days: [[-16, ['10:00', '11:30', 20, 18]]],
    place: '童玩里',
    text: '用落叶当画笔。',
  },
  {
    id: '433',
    name: '周末读书会：在路上',
    picture: 'reading',
    free: true,
    days: [[-23, ['15:00', '17:00', 15, 12]]],
    place: '青禾百货西林店 4F 会员中心',
    text: '读一本关于旅行的书，聊一段自己的路。',
  },
].map((plan) => ({ ...plan, from: -40 }) as Plan)

const WORDS = [
  '老师很耐心，孩子做得停不下来，下次还来。',
  '场地很暖和，材料也给得足。',
  '作品挂在家里，每个来的人都问在哪儿做的。',
  '时间安排得刚刚好，中间还有茶歇。',
  '第一次参加，比想象中有意思。',
  '',
]
const NAMES = ['小满', '林间', '橙子妈妈', '阿月', '', '西西']

/** Appraisals by members who are not in the demo. */
export const appraisalsFor = (activityId: string, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `${activityId}9${index}`,
    goodsScore: 5 - (index % 5 === 4 ? 2 : index % 3 === 2 ? 1 : 0),
    content: WORDS[index % WORDS.length],
    picUrls:
      index % 4 === 0 ? ['tea', 'flowers', 'wreath'].map((name) => `/pictures/activities/${name}.png`) : [],
    headimgUrl: index % 6 === 4 ? '' : face(index),
    nickName: NAMES[index % NAMES.length],
    createTime: timeText(storeTime().subtract(index * 5 + 3, 'hour')),
  }))
