import { computed, ref, shallowRef, watch } from 'vue'
import { activityEvents } from '@/analytics/activity'
import { attempt, unlessRefused } from '@/api/errors'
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
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import type { PayParams } from '@/components/payment/businesses'
import { returnAfterLogin } from '@/composables/expired-login'
import { useForm } from '@/composables/form'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { ask, showModal } from '@/platform/dialogs'
import { onUnload, pageUrl, refreshShown } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { dayjs } from '@/utils/date'
import { hasAmount } from '@/utils/money'
import { validateMobile } from '@/utils/validate'
import { listOf } from '@/utils/values'
import { isAsked, totalPoints, totalPrice } from '../fees'
import { isCode, OrderStatus } from '../labels'
import { LIST, MY_SIGN_UPS, TICKET, type HandOver } from '../links'

/** By the phone's own date. */
export const isPast = (date: string) => date < dayjs().format('YYYY-MM-DD')

/** Places left in a time slot; a missing figure sets no bound. */
export const placesIn = ({ activityResidualNum: places }: ActivityTimeSlot) =>
  hasAmount(places) ? Number(places) : Infinity

/** The most people that may sign up at once. Until a time slot is chosen, only the activity's own limit is known. */
export function mostPeople(limit: HandOver['registrationPeopleOnec'], slot?: ActivityTimeSlot) {
  const own = isAsked(limit) ? Number(limit) : undefined
  return slot ? Math.min(own ?? Infinity, placesIn(slot)) : (own ?? 1)
}

/** The fields of the sign-up, with what follows from them. */
export function useSignUpForm(activity: HandOver) {
  const user = getUserInfo()
  const days = listOf(activity.activityCalendar)
  const onlyDay = days.length === 1 && !isPast(days[0].date) ? days[0].date : undefined

  const form = useForm(
    {
      date: onlyDay ?? '',
      slotId: '' as Id,
      name: user?.nickName ?? '',
      phone: user?.phone ?? '',
      people: 1,
      remark: '',
    },
    activity.activity_id,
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
  watch(
    most,
    (limit) => {
      if (slot.value) form.people = Math.max(1, Math.min(form.people, limit))
    },
    { flush: 'sync' },
  )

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
    peopleNum: form.people,
    paymentPoints: totalPoints(activity.points, form.people),
    paymentPrice: totalPrice(activity.amount, form.people),
    remark: form.remark,
    registrationPeopleOnec: activity.registrationPeopleOnec,
    activityResidualNum: slot.value?.activityResidualNum ?? 0,
  }))

  return { form, days, slots, slot, most, choose, chooseDate, entry }
}

/** What the user has filled in. The places left also change by the sign-up itself. */
const choicesOf = ({ activityResidualNum: _places, ...choices }: SignUp) => JSON.stringify(choices)
const isSame = (one: SignUp, other: SignUp) => choicesOf(one) === choicesOf(other)

/** Signs up once for each form, and pays the order that it made. */
export function useSignUp(activity: HandOver, { slots, entry }: ReturnType<typeof useSignUpForm>) {
  const { close, replaceWith } = useNavigation()
  const events = activityEvents('会员活动', () => ({
    page_name: '立即报名',
    forward_source: '活动详情',
    activity_id: activity.activity_id,
    activity_name: activity.activity_name,
  }))

  /** The order, and the form as it was signed up. */
  const made = shallowRef<{ order: ActivityOrder; sent: SignUp }>()
  const payment = ref<PayParams>()

  /** The user may have gone back before the response arrived. */
  let isLeft = false
  onUnload(() => (isLeft = true))

  function openTicket(id: Id) {
    if (isLeft) toPage(TICKET, { query: { id } })
    else replaceWith(pageUrl(TICKET, { id }))
  }

  /** A form whose response got lost, until the server has said whether it signed up. */
  let unclear: SignUp | undefined
  const isUnclear = (sent: SignUp) => Boolean(unclear && isSame(unclear, sent))

  // The form would count its own places as taken, and sign up again for fewer people.
  returnAfterLogin(() => (made.value || unclear ? MY_SIGN_UPS : undefined))

  /** The order of a sign-up whose response got lost, or came without it. */
  async function findLost(sent: SignUp) {
    const found = await unlessRefused(unwrap(memberactivityDetail(sent.activityId)))
    const id = found?.activityOrderId
    const order = id ? await unlessRefused(unwrap(memberactivityorder(id))) : undefined
    unclear = undefined
    // An earlier form may have signed up for another time slot at the same price.
    const isOurs =
      order &&
      order.id !== made.value?.order.id &&
      (!order.activityId || String(order.activityId) === String(sent.activityId)) &&
      isCode(order.status, OrderStatus.Unpaid, OrderStatus.SignedUp) &&
      order.phone === sent.phone &&
      Number(order.peopleNum) === sent.peopleNum &&
      Number(order.paymentPrice || 0) === Number(sent.paymentPrice || 0)
    return isOurs ? order : undefined
  }

  async function enter(sent: SignUp) {
    const earlier = isUnclear(sent) ? await findLost(sent) : undefined
    if (earlier) return earlier
    try {
      return (await unwrap(signUp(sent))) ?? (await findLost(sent))
    } catch (error) {
      if (!isUnconfirmed(error)) throw error
      unclear = sent
      const order = await attempt(findLost(sent))
      if (!order) throw error
      return order
    }
  }

  const isMade = (sent: SignUp) => Boolean(made.value && isSame(made.value.sent, sent))

  /** The order that this very form has made, as it stands now; none if it was not paid in time. */
  async function madeBy(sent: SignUp) {
    if (!isMade(sent)) return undefined
    const order = await unwrap(memberactivityorder(made.value!.order.id))
    return order && isCode(order.status, OrderStatus.Unpaid, OrderStatus.SignedUp) ? order : undefined
  }

  const { busy, submit: memberSub } = useSubmit(
    async () => {
      const sent = { ...entry.value }
      const isFilled = checkForm(
        { failsIf: !validateMobile(sent.phone), message: '请输入正确的手机号码!' },
        { failsIf: !sent.name, message: '请输入报名人姓名!' },
        { failsIf: !sent.activitySessionsId, message: '请选择场次时间!' },
        { failsIf: !sent.activityId, message: '请选择活动日期!' },
      )
      if (!isFilled) return

      const earlier = await madeBy(sent)
      const order = earlier ?? (await enter(sent))
      if (!order) return
      if (!earlier) events.click()
      made.value = { order, sent: earlier ? made.value!.sent : sent }
      // The activity may have been read again before it was signed up for.
      if (isLeft) refreshShown()
      if (!isAsked(sent.paymentPrice)) {
        await showModal({ title: '温馨提示', content: '报名成功，我要查看报名详情', showCancel: false })
        openTicket(order.id)
      } else if (isCode(order.status, OrderStatus.SignedUp)) await succeed()
      else if (isLeft) void offerToCheck('报名已提交，请在“我的活动”里完成支付', MY_SIGN_UPS)
      else payment.value = { ...order, ...made.value.sent, paymentPrice: sent.paymentPrice! }
    },
    // The places may have gone to others. Those that this form has taken itself, or may have, don't count.
    { onFailed: () => isMade(entry.value) || isUnclear(entry.value) || slots.reload() },
  )

  async function succeed() {
    const { id } = made.value!.order
    if (!(await ask('支付成功'))) return close({ orOpen: LIST })
    events.click()
    openTicket(id)
  }

  function fail() {
    payment.value = undefined
    replaceWith(LIST)
  }

  /** The money may have moved: the order knows, and can be paid in the list of the member's own. */
  async function findOut() {
    const order = await attempt(unwrap(memberactivityorder(made.value!.order.id)))
    if (isCode(order?.status, OrderStatus.SignedUp)) await succeed()
    else replaceWith(MY_SIGN_UPS)
  }

  return { busy, memberSub, payment, succeed, fail, findOut }
}
