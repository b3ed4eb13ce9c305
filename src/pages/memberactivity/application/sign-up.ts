import { computed, ref, watch } from 'vue'
import { activityEvents } from '@/analytics/activity'
import { refusal } from '@/api/errors'
import {
  getsession,
  memberactivityDetail,
  memberactivityorder,
  signUp,
  type ActivityOrder,
  type ActivityTimeSlot,
  type SignUp,
} from '@/api/member-activities'
import type { Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import type { PayParams } from '@/app/payments/businesses'
import { useForm } from '@/composables/form'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { ask, showModal } from '@/platform/dialogs'
import { pageUrl, type PageUrl } from '@/platform/pages'
import { forgetMakers, leaveUnpaid } from '@/store/steps'
import { partsOf, targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { storeTime } from '@/utils/date'
import { hasAmount } from '@/utils/money'
import { mayShow } from '@/utils/private-texts'
import { validateMobile } from '@/utils/validate'
import { listOf } from '@/utils/values'
import { isAsked, totalPoints, totalPrice } from '../fees'
import { isCode, OrderStatus } from '../labels'
import { LIST, MY_SIGN_UPS, TICKET } from '../links'
import type { Offer } from './offer'

/** Whether the sign-up waits for its money. */
const isDue = ({ paymentPrice, status }: ActivityOrder) =>
  isAsked(paymentPrice) && !isCode(status, OrderStatus.SignedUp)

/** The day is over in the stores. */
export const isPast = (date: string) => date < storeTime().format('YYYY-MM-DD')

/** Places left in a time slot; a missing figure sets no bound. */
export const placesIn = ({ activityResidualNum: places }: ActivityTimeSlot) =>
  hasAmount(places) ? Number(places) : Infinity

/** The most people that may sign up at once. Until a time slot is chosen, only the activity's own limit is known. */
export function mostPeople(limit: Offer['registrationPeopleOnec'], slot?: ActivityTimeSlot) {
  const own = isAsked(limit) ? Number(limit) : undefined
  return slot ? Math.min(own ?? Infinity, placesIn(slot)) : (own ?? 1)
}

/** The fields of the sign-up, with what follows from them. */
export function useSignUpForm(activity: Offer) {
  const user = getUserInfo()
  const days = listOf(activity.activityCalendar)
  const onlyDay = days.length === 1 && !isPast(days[0].date) ? days[0].date : undefined

  // What was kept with an earlier number of the member doesn't come back: the ticket would go to a stranger.
  const form = useForm(
    {
      date: onlyDay ?? '',
      slotId: '' as Id,
      name: user?.nickName ?? '',
      phone: user?.phone ?? '',
      people: 1,
      remark: '',
    },
    user?.phone,
  )
  const activityId = computed(() => days.find(({ date }) => date === form.date)?.id ?? '')

  const slots = useLoader(
    async () =>
      activityId.value
        ? listOf(await unwrap(getsession({ activityId: activityId.value, activityDate: form.date })))
        : undefined,
    {
      restartOn: () => form.date,
      onLoaded: (loaded) => onlyDay && loaded.length === 1 && choose(loaded[0]),
    },
  )
  const slot = computed(() => slots.data?.find((other) => other.id === form.slotId && placesIn(other) > 0))

  const most = computed(() => mostPeople(activity.registrationPeopleOnec, slot.value))
  /** As many of those that were entered as there are places for. Another time slot may have them all. */
  const people = computed(() => (slot.value ? Math.max(1, Math.min(form.people, most.value)) : form.people))

  function choose(chosen: ActivityTimeSlot) {
    if (placesIn(chosen) > 0) form.slotId = chosen.id
  }

  function chooseDate(date: string) {
    form.date = date
    form.slotId = ''
  }

  const entry = computed<SignUp>(() => ({
    activityId: activityId.value,
    activitySessionsId: slot.value?.id ?? '',
    name: form.name,
    phone: form.phone,
    vipInvitationCode: activity.vipInvitationCode ?? '',
    peopleNum: people.value,
    paymentPoints: totalPoints(activity.points, people.value),
    paymentPrice: totalPrice(activity.amount, people.value),
    remark: form.remark,
    registrationPeopleOnec: activity.registrationPeopleOnec,
    activityResidualNum: slot.value?.activityResidualNum ?? 0,
  }))

  return { form, days, slots, slot, most, people, choose, chooseDate, entry }
}

/** When a time slot begins: "9:30" in "2026-05-02 09:30~11:00". */
const beginOf = (timeSlot?: string) => timeSlot?.match(/0?(\d{1,2}:\d\d)/)?.[1]

/** What tells one sign-up of a day from another: the same member may have made one on another phone. */
const traitsOf = ({ name, phone, peopleNum }: ActivityOrder | SignUp, timeSlot?: string) => [
  name,
  phone,
  peopleNum,
  beginOf(timeSlot),
]
/** The order may leave some of them out, or hide digits. */
const isSame = (order: unknown[], entered: unknown[]) =>
  order.every((trait, index) => !trait || !entered[index] || mayShow(String(trait), String(entered[index])))

/** The member's sign-up for the activity of one day, if there is one. */
const ownSignUp = async (activityId: Id) =>
  (await unwrap(memberactivityDetail(activityId, IN_BACKGROUND)))?.activityOrderId

/** The order of a sign-up, unless it was cancelled. */
async function standingOrder(id: Id) {
  const order = await unwrap(memberactivityorder(id, IN_BACKGROUND))
  return order && isCode(order.status, OrderStatus.Unpaid, OrderStatus.SignedUp) ? order : undefined
}

/** Signs up and pays. The form makes one order at a time; everything after that is done with the order. */
export function useSignUp(activity: Offer, { form, slots, slot, entry }: ReturnType<typeof useSignUpForm>) {
  const { close, isOnTop, replaceWith } = useNavigation()
  const events = activityEvents('会员活动', () => ({
    page_name: '立即报名',
    forward_source: '活动详情',
    activity_id: activity.activity_id,
    activity_name: activity.activity_name,
  }))
  const payment = ref<PayParams>()

  const openTicket = (id: Id) => replaceWith(pageUrl(TICKET, { id }))
  /** Leaves the order unpaid: "我的活动" offers to pay or cancel it. The form can then make another. */
  function leaveFor(list: PageUrl) {
    leaveUnpaid(targets.activity(activity.activity_id))
    return replaceWith(list)
  }

  const { busy, unclear, submit, readBefore } = useStep({
    on: targets.activity(activity.activity_id),
    note: (sent) => ({
      activityId: sent.activityId,
      entered: traitsOf(sent, slot.value?.sessionsBeginTime),
    }),
    form: () => form,
    before: async () => String(await ownSignUp(entry.value.activityId)),
    async send(sent: SignUp) {
      const order = await unwrap(signUp(sent))
      // A response without an order is a failure. If there is an order after all, `find` finds it.
      if (!order) throw refusal('A sign-up without its order')
      events.click()
      return { ...order, ...sent } as ActivityOrder
    },
    async find({ note: { activityId, entered }, before }) {
      const id = await ownSignUp(activityId)
      const order = id && String(id) !== before ? await standingOrder(id) : undefined
      return order && isSame(traitsOf(order, order.memberActivitySessions), entered) ? order : undefined
    },
    unpaid: {
      of: (order) => (isDue(order) ? [targets.activityOrder(order.id)] : []),
      // It counts, even if it was paid on another phone.
      find: ([made]) => standingOrder(partsOf(made).id),
    },
    failed() {
      // For the next tap, on a slow line too.
      void readBefore()
      // Others may have taken the places. After a success the member has, and the form must not count those as gone.
      return slots.reload()
    },
    async done(order) {
      if (isDue(order)) return (payment.value = { ...order, paymentPrice: order.paymentPrice! })
      if (isOnTop())
        await showModal({ title: '温馨提示', content: '报名成功，我要查看报名详情', showCancel: false })
      openTicket(order.id)
    },
    said: isAsked(activity.amount) ? '报名已提交，请到“我的活动”支付' : '报名成功',
    look: { content: '可能已报名，请先到“我的活动”查看', url: MY_SIGN_UPS },
  })

  watch(
    () => entry.value.activityId,
    (id) => id && readBefore({ isOther: true }),
    { immediate: true },
  )

  function memberSub() {
    const { phone, name, activitySessionsId, activityId } = entry.value
    const isFilled =
      unclear.value ||
      checkForm(
        { failsIf: !validateMobile(phone), message: '请输入正确的手机号码!' },
        { failsIf: !name, message: '请输入报名人姓名!' },
        { failsIf: !activitySessionsId, message: '请选择场次时间!' },
        { failsIf: !activityId, message: '请选择活动日期!' },
      )
    if (isFilled) void submit({ ...entry.value })
  }

  async function succeed({ id }: PayParams) {
    if (!(await ask('支付成功'))) return close({ orOpen: LIST })
    events.click()
    openTicket(id as Id)
  }

  return {
    busy,
    unclear,
    memberSub,
    payment,
    succeed,
    fail: () => leaveFor(LIST),
    /** Called when the unpaid order was cancelled. The form can then make another, and its places are free again. */
    expire({ id }: PayParams) {
      forgetMakers(targets.activityOrder(id as Id))
      void slots.reload()
    },
    /** Opens the list of sign-ups, where the order shows whether it is paid, and can be paid or cancelled. */
    leave: () => leaveFor(MY_SIGN_UPS),
  }
}
