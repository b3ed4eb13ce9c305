import { ref, shallowRef, watch } from 'vue'
import { attempt } from '@/api/errors'
import { drawApi, inflateApi, taskCompleteApi, type InflateResult } from '@/api/inflation'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { ALWAYS_PUSHED, gotoPage } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { shareProgramCard } from '@/app/share-program'
import { useDelay } from '@/composables/delay'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast, tell } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { listOf } from '@/utils/values'
import type { SwellGame } from './act'
import { browseUrl, invitationCard, TaskType, type Task } from './tasks'

/** The bar shows this long before the effect, and the effect this long before the request. */
const SUSPENSE = 1500
const AFTER_CLAIM = 1510

const confirm = (content: string) => showModal({ content, cancelColor: '#78D3F9', confirmColor: '#FC441A' })

/** Spends a chance. `layer` is what covers the page: the effect, and then the new coupon. */
export function useInflation({ act, events }: SwellGame, actId: () => Id) {
  const delay = useDelay()
  const layer = shallowRef<'effect' | InflateResult>()

  const { busy: isInflating, submit } = useSubmit(async () => {
    await delay(SUSPENSE)
    layer.value = 'effect'
    await delay(SUSPENSE)
    const coupon = await attempt(unwrap(inflateApi({ actId: actId() })))
    layer.value = coupon ?? undefined
    void act.reload()
    if (coupon?.newCouponName) events.prize({ prize_type: '优惠券', prize_name: coupon.newCouponName })
  })

  function inflate() {
    events.click({ actionType: '开始膨胀' })
    return submit()
  }

  return { layer, isInflating, inflate }
}

/** Takes the coupon of the current stage. `isClaimed` holds from a success until the next state has come. */
export function useClaim({ act, state, events }: SwellGame, actId: () => Id) {
  const delay = useDelay()
  const isClaimed = ref(false)
  watch(
    () => act.data,
    () => (isClaimed.value = false),
  )

  const { busy, submit: claim } = useSubmit(
    async () => {
      if (isClaimed.value) return
      events.click({ actionType: '一键领取' })
      if (state.value.hasTasksLeft && !(await confirm('确定要放弃膨胀优惠券，直接领取吗？'))) return
      const coupons = await unwrap(drawApi({ actId: actId() }))
      void showToast('领取成功，请在我的奖品里查看')
      for (const { couponName, userCouponId } of listOf(coupons)) {
        events.prize({ prize_type: '优惠券', prize_name: couponName, prize_id: userCouponId })
      }
      await delay(AFTER_CLAIM)
      isClaimed.value = true
      await act.reload()
    },
    { onFailed: act.reload },
  )

  return { isClaiming: () => busy.value || isClaimed.value, claim }
}

export function useTaskRunner({ act, events }: SwellGame) {
  const page = usePage()

  async function invite(task: Task) {
    const { title, path, imageUrl } = invitationCard(task, page, act.data?.headImg)
    const outcome = await shareProgramCard({ title, path, picture: imageUrl })
    if (outcome === 'failed') void tell('正在开发中')
  }

  async function exchange({ id, config }: Task) {
    if (!(await confirm(`确定使用${config.consumePoints ?? ''}积分兑换一次膨胀机会？`))) return
    await unwrap(taskCompleteApi({ userTaskId: id }))
    void showToast('兑换成功！')
    await act.reload()
  }

  return useSubmit(
    async (task: Task) => {
      if (!task.stateName) return
      events.click({ actionType: task.stateName })
      if (task.type === TaskType.Invite) await invite(task)
      else if (task.type === TaskType.Points) await exchange(task)
      else if (task.type === TaskType.Browse) toPage(browseUrl(task, page))
      else gotoPage(task.config.pageUrl, ALWAYS_PUSHED)
    },
    { onFailed: act.reload },
  ).submit
}
