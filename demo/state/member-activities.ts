/*
 * Keeps member activities, the sign-ups for their sessions and the appraisals afterwards. A
 * sign-up is checked and its points are spent in `signUp`, then `enter` records it, either as
 * settled or as waiting for the payment that `bill` describes. Places are not stored as a running
 * count but summed from the sign-ups, so changing `usableNum` is what takes or frees them. No
 * timer runs: `sweep` applies passed deadlines, and has to run before statuses or places are read.
 */
import type {
  ActivityOrder,
  ActivityTimeSlot,
  Invitation,
  MemberActivityAppraises,
  MemberActivityInfo,
} from '@/api/member-activities'
import { refuse } from '../protocol'
import type { Accounts } from './accounts'
import { idsAfter, perMember, storeTime, sum, timeText, yuan } from './basics'
import type { Bill } from './cashier'
import type { Member } from './members'

export interface Session extends ActivityTimeSlot {
  id: string
  /**
   * Used to look up the activity too, and may differ from the activity's own id.
   */
  activityId: string
  activityDate: string
  places: number
  /** Taken by members who are not in the demo. */
  taken: number
}

export interface MemberActivity {
  id: string
  /** The fields that are the same for every member. */
  info: MemberActivityInfo & { name: string }
  /** Each day may have an id of its own to sign up for. */
  sessions: Session[]
  /** Nobody can sign up any more, although it has not ended. */
  isClosed?: boolean
  invitation?: Invitation
  /** Seconds that a member has to pay. */
  payWithin: number
}

export interface ActivitySignUp extends ActivityOrder {
  id: string
  member: Member
  activity: MemberActivity
  session: Session
  status: number
  /**
   * Stays as signed up for, since refunds divide by it.
   */
  peopleNum: number
  /**
   * Tickets that still hold a place. Refunds lower it and a cancellation sets it to 0.
   */
  usableNum: number
  /**
   * Like the price below, the total for all people of the sign-up, not for one.
   */
  paymentPoints: number
  paymentPrice: number
  /**
   * Running totals of what was given back, so that the last refund can return the remainder.
   */
  hasRefundPoints: number
  hasRefundPrice: number
  payUntil?: string
}

/** The states of an order in the backend's codes. */
const UNPAID = 0
const SIGNED_UP = 1
const ATTENDED = 2
const MISSED = 3
const CANCELLED = 4
const REFUNDED = 5

const FREE = '1'
const toMinute = (time?: string) => storeTime(time).format('YYYY-MM-DD HH:mm')

/**
 * In seconds, so 900.
 */
const TIME_TO_PAY = 15 * 60

/** What the stores hold for their members, and who comes. */
export function createMemberActivities({ points }: { points: Accounts }) {
  const activities: MemberActivity[] = []
  const appraisals: (MemberActivityAppraises & { activity: MemberActivity; member?: Member })[] = []
  const signUps: ActivitySignUp[] = []
  const own = perMember<ActivitySignUp[]>(() => [])
  const nextId = idsAfter(1871204563920183000n)

  function add(activity: Omit<MemberActivity, 'payWithin'> & { payWithin?: number }) {
    // The default comes first so that a `payWithin` in the activity replaces it.
    const added = { payWithin: TIME_TO_PAY, ...activity }
    activities.push(added)
    return added
  }

  // Accepts the activity's own id or that of one of its days.
  const find = (id: unknown) =>
    activities.find(
      (activity) => activity.id === id || activity.sessions.some(({ activityId }) => activityId === id),
    )
  const at = (id: unknown) => find(id) ?? refuse('活动不存在')

  /** Cancels what was not paid in time, and closes what nobody came to. */
  function sweep() {
    // Dates are compared as text, which works because year, month and day stand in that order. A
    // session of today is not over yet. An order released in the first step is CANCELLED by then,
    // so it cannot become MISSED in the second.
    for (const order of signUps) {
      if (order.status === UNPAID && storeTime(order.payUntil).isBefore(storeTime())) release(order)
      const isOver = order.session.activityDate < timeText().slice(0, 10)
      if (order.status === SIGNED_UP && isOver) order.status = MISSED
    }
  }

  // Gives the places and points back; no money is due because the order was unpaid. It does not
  // check the status itself, so callers must make sure of UNPAID, or the points would be returned
  // twice.
  function release(order: ActivitySignUp) {
    order.status = CANCELLED
    order.usableNum = 0
    points.add(order.member, order.paymentPoints, `取消报名 ${order.activity.info.name}`)
  }

  // With 12 taken from outside and sign-ups of 3 and 2 tickets, 17 people are in; of 20 places,
  // `placesIn` then leaves 3.
  const peopleIn = (session: Session) =>
    session.taken +
    sum(
      signUps.filter((order) => order.session === session),
      ({ usableNum }) => usableNum,
    )
  const placesIn = (session: Session) => Math.max(0, session.places - peopleIn(session))
  const ordersOf = (member: Member) => {
    // Without this a sign-up past its deadline would still look unpaid.
    sweep()
    return own(member)
  }

  /** A member's sign-up that still stands. */
  const standing = (activity: MemberActivity, member?: Member) =>
    member &&
    ordersOf(member).find(
      (order) => order.activity === activity && [UNPAID, SIGNED_UP, ATTENDED].includes(order.status),
    )

  // The first test that fits decides: 1 not begun, 3 ended, 6 signed up already, 2 closed, 4 full,
  // 5 too few points, 7 open. So a member who holds a place sees 6 even when the activity is full.
  // Without a member, 6 and 5 cannot come up.
  function statusOf(activity: MemberActivity, member?: Member) {
    if (storeTime(activity.info.activityBeginTime).isAfter(storeTime())) return 1
    if (hasEnded(activity)) return 3
    if (standing(activity, member)) return 6
    if (activity.isClosed) return 2
    if (!activity.sessions.some((session) => placesIn(session))) return 4
    // At 300 points a member with 200 gets 5. A guest is given an infinite balance, so the price
    // does not stand in the way before signing in.
    const isTooDear = Number(activity.info.registrationPoints) > (member ? points.balance(member) : Infinity)
    return isTooDear ? 5 : 7
  }

  const hasEnded = ({ info }: MemberActivity) => storeTime(info.activityEndTime).isBefore(storeTime())

  /** The activity as this member sees it. */
  function describe(activity: MemberActivity, member?: Member): MemberActivityInfo {
    // Needed here because for a guest nothing further down sweeps, and the places would include
    // lapsed sign-ups.
    sweep()
    const { id, info, sessions } = activity
    const slots = sessions.map(withPlaces)
    // Fields set after `info` replace its own. The same slots go out twice, once with the date put
    // before the begin time and once with the bare time.
    return {
      id,
      ...info,
      activityBeginTime: toMinute(info.activityBeginTime),
      activityEndTime: toMinute(info.activityEndTime),
      apiStatus: statusOf(activity, member),
      beginSecond: Math.max(0, storeTime(info.activityBeginTime).diff(storeTime(), 'second')),
      activityResidualNum: sum(sessions, placesIn),
      activitySignUpNum: sum(sessions, peopleIn),
      activityAppraisesNum: appraisals.filter((appraisal) => appraisal.activity === activity).length,
      memberActivitySessionsList: slots.map((slot) => ({
        ...slot,
        sessionsBeginTime: `${slot.activityDate} ${slot.sessionsBeginTime}`,
      })),
      parameterMemberActivitySessionsList: slots,
      activityOrderId: standing(activity, member)?.id ?? null,
    }
  }

  function withPlaces(session: Session): ActivityTimeSlot {
    // Picks the fields by name, so that `places` and `taken` stay inside and only the number left
    // goes out.
    const { id, activityId, activityDate, sessionsBeginTime, sessionsEndTime } = session
    const activityResidualNum = placesIn(session)
    return { id, activityId, activityDate, sessionsBeginTime, sessionsEndTime, activityResidualNum }
  }

  // Matches the sessions' own `activityId`, so for an activity whose days have separate ids, one
  // day's id brings that day's slots only.
  const slotsAt = (activityId: unknown, date: unknown) => {
    sweep()
    return at(activityId)
      .sessions.filter((slot) => slot.activityId === activityId && slot.activityDate === date)
      .map(withPlaces)
  }

  // A code that does not match is not refused; it gives undefined, and the normal price applies.
  const acceptedCode = ({ invitation }: MemberActivity, code: unknown) =>
    invitation && invitation.vipInvitationCode === String(code ?? '').trim() ? invitation : undefined

  /** What one person pays. */
  function priceOf(activity: MemberActivity, code?: unknown) {
    const special = acceptedCode(activity, code)
    return {
      price: Number(special ? special.saleRegistrationAmount : activity.info.registrationAmount) || 0,
      points: Number(special ? special.saleRegistrationPoints : activity.info.registrationPoints) || 0,
    }
  }

  interface Entry {
    session: Session
    people: number
    name?: string
    phone?: string
    code?: unknown
    /**
     * Overrides whatever `enter` would set, such as the status or the times.
     */
    fields?: Partial<ActivitySignUp>
  }

  /** Takes the places. What costs money waits for its payment. */
  function enter(member: Member, activity: MemberActivity, { session, people, code, fields, ...who }: Entry) {
    // Neither free places nor points are checked or charged here; `signUp` does that first. For 2
    // people at 30 yuan and 100 points, the order holds 60 and 200 and starts as UNPAID. If only
    // points are asked, it is SIGNED_UP at once.
    const single = priceOf(activity, code)
    const order: ActivitySignUp = {
      id: nextId(),
      member,
      activity,
      activityId: session.activityId,
      session,
      status: single.price ? UNPAID : SIGNED_UP,
      createTime: timeText(),
      name: who.name ?? member.nickName,
      phone: who.phone ?? member.phone,
      peopleNum: people,
      usableNum: people,
      paymentPoints: single.points * people,
      paymentPrice: yuan(single.price * people),
      hasRefundPoints: 0,
      hasRefundPrice: 0,
      payUntil: timeText(storeTime().add(activity.payWithin, 'second')),
      ...fields,
    }
    // Both lists hold the same object, so a change of status shows in both.
    signUps.push(order)
    own(member).unshift(order)
    return order
  }

  /** Each request is a new sign-up, also of a member who has signed up already. */
  function signUp(member: Member, body: Record<string, unknown>) {
    const activity = at(body.activityId)
    sweep()
    // Asked without the member, so an earlier sign-up does not block a new one. Status 4 is let
    // through as well, because the check on the chosen session below can then say how many places
    // are left.
    const status = statusOf(activity)
    if (status !== 7 && status !== 4) refuse('当前活动不可报名')

    const session =
      activity.sessions.find(
        ({ id, activityId }) => id === body.activitySessionsId && activityId === body.activityId,
      ) ?? refuse('场次不存在')
    // A session of today can still be signed up for, whatever its hour.
    if (session.activityDate < timeText().slice(0, 10)) refuse('该场次已结束')
    const people = Number(body.peopleNum)
    // A limit that is missing or 0 means no limit.
    const limit = Number(activity.info.registrationPeopleOnec) || Infinity
    // The integer test also turns away text that is not a number, and fractions.
    if (!(Number.isInteger(people) && people > 0 && people <= limit)) refuse('报名人数有误')
    if (people > placesIn(session)) refuse(`该场次仅剩${placesIn(session)}个名额`)

    // The app sends the totals it showed. They are reckoned again with the invitation code, and a
    // difference in money or points is refused before anything is charged.
    const single = priceOf(activity, body.vipInvitationCode)
    const isPriced =
      yuan(single.price * people) === Number(body.paymentPrice || 0) &&
      single.points * people === Number(body.paymentPoints || 0)
    if (!isPriced) refuse('报名费用已变动，请重新进入活动')
    // Spent before the order is entered, so an error here leaves no sign-up behind. Points are
    // taken now even if money is still owed, which is why `release` returns them.
    points.spend(member, single.points * people, `报名 ${activity.info.name}`)
    const { name, phone, vipInvitationCode: code } = body
    return enter(member, activity, { session, people, code, name: String(name), phone: String(phone) })
  }

  const get = (member: Member, id: unknown) =>
    ordersOf(member).find((order) => order.id === String(id)) ?? refuse('报名不存在')

  function cancel(member: Member, id: unknown) {
    // `get` sweeps first, so an order whose time has run out is already cancelled and is refused
    // below, not released again.
    const order = get(member, id)
    if (order.status !== UNPAID) refuse('当前报名不可取消')
    release(order)
  }

  function bill(member: Member, id: unknown): Bill {
    const order = get(member, id)
    // Sweeps at each call, because the deadline may pass between making the bill and paying it.
    const isDue = () => {
      sweep()
      return order.status === UNPAID
    }
    if (!isDue()) refuse(order.status === SIGNED_UP ? '该报名已支付' : '该报名已取消，请重新报名')
    return {
      subject: `会员活动 ${order.activity.info.name}`,
      amount: order.paymentPrice.toFixed(2),
      isDue,
      // Only the status changes; the points were spent at sign-up.
      paid: () => (order.status = SIGNED_UP),
    }
  }

  /** Gives back some tickets' share; the last ones get what is left of the total. */
  function refund(member: Member, { orderId, refundQuantity }: Record<string, unknown>) {
    const order = get(member, orderId)
    const quantity = Number(refundQuantity)
    // A member who missed the session can still get a refund, one who attended cannot.
    const isRefundable =
      [SIGNED_UP, MISSED].includes(order.status) && String(order.activity.info.registrationMethod) !== FREE
    if (!isRefundable) refuse('当前报名不可退款')
    if (!(Number.isInteger(quantity) && quantity > 0 && quantity <= order.usableNum)) refuse('退款数量有误')
    const isLast = quantity === order.usableNum
    // For 3 tickets at 90 in total, returning 1 gives 30, and returning the other 2 gives 90 - 30
    // = 60. Taking the remainder at the end makes the refunds add up to what was paid, whatever
    // the earlier shares came to.
    const shareOf = (paid: number, returned: number) =>
      isLast ? yuan(paid - returned) : yuan((paid / order.peopleNum) * quantity)
    const returnedPoints = shareOf(order.paymentPoints, order.hasRefundPoints)
    points.add(member, returnedPoints, `活动退款 ${order.activity.info.name}`)
    order.hasRefundPoints = yuan(order.hasRefundPoints + returnedPoints)
    // The money is only noted on the order, while the points above are really credited.
    order.hasRefundPrice = yuan(order.hasRefundPrice + shareOf(order.paymentPrice, order.hasRefundPrice))
    // Frees the places of these tickets. The order keeps its status until the last ticket is
    // returned.
    order.usableNum -= quantity
    if (isLast) order.status = REFUNDED
  }

  // Compares the member object itself, so appraisals without a member match nobody here.
  const appraisalBy = (member: Member, activity: MemberActivity) =>
    appraisals.find((appraisal) => appraisal.activity === activity && appraisal.member === member)

  function appraise(member: Member, body: Record<string, unknown>) {
    const activity = at(body.activityId)
    // Being signed up is not enough: one sign-up must have the status ATTENDED.
    const hasCome = ordersOf(member).some((order) => order.activity === activity && order.status === ATTENDED)
    if (!hasCome) refuse('参加活动后才能评价')
    if (appraisalBy(member, activity)) refuse('您已评价过该活动')
    if (!(Number(body.goodsScore) > 0) || !body.content) refuse('请完整填写评价')
    // Name and picture are copied, so a later change of the profile does not alter the appraisal.
    // The newest comes first.
    appraisals.unshift({
      id: nextId(),
      activity,
      member,
      goodsScore: Number(body.goodsScore),
      content: String(body.content),
      picUrls: (body.picUrls ?? []) as string[],
      headimgUrl: member.headimgUrl ?? '',
      nickName: member.nickName,
      createTime: timeText(),
    })
  }

  /** The order as the app gets it. */
  function record({ member, activity, session, payUntil, ...order }: ActivitySignUp): ActivityOrder {
    const { activityDate, sessionsBeginTime, sessionsEndTime } = session
    // `order` is a copy without the linked objects, which go out as a text and a description
    // instead. `outTime` is the seconds left to pay, and 0 once nothing is awaited.
    return {
      ...order,
      isAppraises: Boolean(appraisalBy(member, activity)),
      outTime: order.status === UNPAID ? Math.max(0, storeTime(payUntil).diff(storeTime(), 'second')) : 0,
      memberActivitySessions: `${activityDate} ${sessionsBeginTime}-${sessionsEndTime}`,
      memberActivityInfo: describe(activity, member),
    }
  }

  return {
    activities,
    appraisals,
    ordersOf,
    add,
    at,
    hasEnded,
    describe,
    slotsAt,
    acceptedCode,
    enter,
    signUp,
    get,
    cancel,
    bill,
    refund,
    appraise,
    appraisalBy,
    record,
  }
}
