import type { Id } from '@/api/records/result'
import { head, page, paragraphs } from '../../design/entries'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { storeTime, timeText } from '../../state/basics'
import type { MemberActivity } from '../../state/member-activities'
import { activityOf, appraisalsFor, CURRENT, PAST } from './activities'

/** The sign-up for one activity begins this many seconds after it was first listed. */
const SOON = 50

/** Guests ask without a card level, and see everything. */
const isFor = ({ info }: MemberActivity, level?: string) =>
  !level || Boolean(info.cust?.split(',').includes(level))

const events: Area = ({ cashier, content, memberActivities: book, members }) => {
  const { first } = members
  for (const [index, plan] of [...CURRENT, ...PAST].entries()) book.add(activityOf(plan, index))

  const enter = (id: string, people: number, status: number, days: number) => {
    const activity = book.at(id)
    return book.enter(first, activity, {
      session: activity.sessions[0],
      people,
      fields: {
        status,
        // Tickets that were used are no longer good.
        usableNum: status === 2 ? 0 : people,
        createTime: timeText(storeTime().add(days, 'day')),
      },
    })
  }
  enter('433', 1, 2, -25)
  enter('432', 2, 3, -18)
  enter('431', 1, 2, -12)
  enter('409', 3, 1, -1)
  for (const [id, count] of Object.entries({ 431: 11, 432: 4, 433: 2 })) {
    const activity = book.at(id)
    book.appraisals.push(...appraisalsFor(id, count).map((appraisal) => ({ ...appraisal, activity })))
  }
  book.appraise(first, { activityId: '433', goodsScore: 4, content: '聊得很开心，书单也很棒。', picUrls: [] })

  content.addAdverts('MEMBER_ACTIVITY', {
    name: '冬日花环手作课',
    imgUrl: '/pictures/activities/banner.png',
    linkUrl: '/pages/memberactivity/detail/index?id=401',
  })
  content.pages.push(
    page(2840, '会员活动', [
      head('会员活动', '#1c4a36'),
      ...paragraphs(
        ['会员活动', '手作、音乐、夜跑，看看店里最近有什么', '/pages/memberactivity/list/index'],
        ['会员调研问卷', '三分钟，说说你喜欢的活动', '/pages/questionnaire/answer?id=2601'],
        ['周年庆邀请函', '申请一封寄到家的邀请函', '/pages/invite/index'],
      ),
    ]),
  )

  const sent = (appraisal: (typeof book.appraisals)[number]) => ({
    ...appraisal,
    activityId: appraisal.activity.id,
    activity: undefined,
    member: undefined,
  })

  let opening: string | undefined
  function openSoon() {
    opening ??= timeText(storeTime().add(SOON, 'second'))
    book.at('408').info.activityBeginTime = opening
  }

  return {
    'GET /mallapi/memberactivityinfo/page': ({ user, query }) => {
      openSoon()
      const found = book.activities.filter(
        (activity) =>
          book.hasEnded(activity) === (query.apiType === '2') &&
          isFor(activity, query.cust) &&
          (!query.activityTime ||
            activity.sessions.some(({ activityDate }) => activityDate === query.activityTime)),
      )
      const { pageNo: current = query.current, pageSize: size = query.size } = query
      return pageOf(found, { current, size }, (activity) => book.describe(activity, user))
    },
    'GET /mallapi/memberactivityinfo/activityCalendar': ({ query }) => {
      const days = book.activities
        .filter((activity) => isFor(activity, query.cust) && !book.hasEnded(activity))
        .flatMap(({ sessions }) => sessions.map(({ activityDate }) => activityDate))
      return [...new Set(days)].sort().map((date) => ({ date }))
    },
    'GET /mallapi/memberactivityinfo/:id': ({ user, params }) => {
      openSoon()
      return book.describe(book.at(params.id), user)
    },
    'GET /mallapi/memberactivitysessions/getsession': ({ query }) =>
      book.slotsAt(query.activityId, query.activityDate),
    'GET /mallapi/memberactivityinvitecode/getInviteCode': ({ query }) =>
      book.acceptedCode(book.at(query.activityId), query.vipInvitationCode) ?? null,

    'POST /mallapi/memberactivityorder/signUp': ({ member, body }) =>
      book.record(book.signUp(member(), body)),
    'POST /mallapi/memberactivityorder/payActivityOrder-zt': ({ member, body }) => {
      const { id } = (body.activityOrder ?? {}) as { id?: Id }
      return cashier.charge(body.paymentWay, book.bill(member(), id))
    },
    'GET /mallapi/memberactivityorder/page': ({ member, query }) => {
      // "已取消" covers refunded orders too.
      const statuses = query.status === '4' ? ['4', '5'] : [query.status]
      const found = book
        .ordersOf(member())
        .filter(({ status }) => !query.status || statuses.includes(String(status)))
      return pageOf(found, query, book.record)
    },
    'GET /mallapi/memberactivityorder/:id': ({ member, params }) =>
      book.record(book.get(member(), params.id)),
    'PUT /mallapi/memberactivityorder/cancel/:id': ({ member, params }) => book.cancel(member(), params.id),
    'POST /mallapi/memberactivityorder/refund': ({ member, body }) => book.refund(member(), body),

    'GET /mallapi/memberactivityappraises/page': ({ query }) => {
      const activity = book.at(query.activityId)
      const found = book.appraisals
        .filter((appraisal) => appraisal.activity === activity)
        .sort((a, b) => Number(b.goodsScore) - Number(a.goodsScore))
      return pageOf(found.map(sent), query)
    },
    'GET /mallapi/memberactivityappraises/myappraises': ({ member, query }) => {
      const own = book.appraisalBy(member(), book.at(query.activityId))
      return own ? sent(own) : null
    },
    'POST /mallapi/memberactivityappraises': ({ member, body }) => book.appraise(member(), body),
  }
}

export default events
