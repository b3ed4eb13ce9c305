import { promiseTimeout } from '@vueuse/core'
import { shallowRef } from 'vue'
import { drawApi, inflateApi, taskCompleteApi, type InflateResult } from '@/api/inflation'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { ALWAYS_PUSHED, gotoPage } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { shareProgramCard } from '@/app/share-program'
import { useDelay } from '@/composables/delay'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast, tell } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'
import { type SwellGame } from './act'
import { browseUrl, invitationCard, TaskType, type Task } from './tasks'

/** Milliseconds that the progress bar shows before the effect, and the effect before the request. */
const SUSPENSE = 1500
const AFTER_CLAIM = 1510

const confirm = (content: string) => showModal({ content, cancelColor: '#78D3F9', confirmColor: '#FC441A' })

/** Spends a chance. `layer` is what covers the page: the effect, and then the new coupon. */
export function useInflation({ events }: SwellGame, actId: () => Id) {
  const delay = useDelay()
  const layer = shallowRef<'effect' | InflateResult>()

  const { submit: spend } = useStep({
    on: () => targets.inflation(actId()),
    send: () => unwrap(inflateApi({ actId: actId() })),
    said: '膨胀成功',
    done(coupon) {
      layer.value = coupon ?? undefined
      if (coupon?.newCouponName) events.prize({ prize_type: '优惠券', prize_name: coupon.newCouponName })
    },
  })

  const { busy: isInflating, submit } = useSubmit(async () => {
    await delay(SUSPENSE)
    layer.value = 'effect'
    await delay(SUSPENSE)
    await spend()
    if (layer.value === 'effect') layer.value = undefined
  })

  function inflate() {
    events.click({ actionType: '开始膨胀' })
    return submit()
  }

  return { layer, isInflating, inflate }
}

/** Takes the coupon of the current stage. */
export function useClaim({ state, events }: SwellGame, actId: () => Id) {
  const CLAIMED = '领取成功，请在我的奖品里查看'

  const { submit } = useStep({
    on: () => targets.inflation(actId()),
    async send() {
      const coupons = await unwrap(drawApi({ actId: actId() }))
      void showToast(CLAIMED)
      for (const { couponName, userCouponId } of listOf(coupons)) {
        events.prize({ prize_type: '优惠券', prize_name: couponName, prize_id: userCouponId })
      }
      await promiseTimeout(AFTER_CLAIM)
    },
    said: CLAIMED,
  })

  return async function claim() {
    events.click({ actionType: '一键领取' })
    const { hasTasksLeft, chance } = state.value
    // The last chance may have just been bought with points.
    const givesUp = hasTasksLeft || chance > 0
    if (givesUp && !(await confirm('确定要放弃膨胀优惠券，直接领取吗？'))) return
    await submit()
  }
}

export function useTaskRunner({ act, events }: SwellGame, actId: () => Id) {
  const page = usePage()

  const EXCHANGED = '兑换成功！'
  const { submit: spendPoints } = useStep({
    on: (_task: Task) => targets.inflation(actId()),
    send: ({ id }) => unwrap(taskCompleteApi({ userTaskId: id })),
    said: EXCHANGED,
    done: () => showToast(EXCHANGED),
  })

  async function invite(task: Task) {
    const { title, path, imageUrl } = invitationCard(task, page, act.data?.headImg)
    const outcome = await shareProgramCard({ title, path, picture: imageUrl })
    if (outcome === 'failed') void tell('正在开发中')
  }

  async function exchange(task: Task) {
    if (await confirm(`确定使用${task.config.consumePoints ?? ''}积分兑换一次膨胀机会？`))
      await spendPoints(task)
  }

  return useSubmit(async (task: Task) => {
    if (!task.stateName) return
    events.click({ actionType: task.stateName })
    if (task.type === TaskType.Invite) await invite(task)
    else if (task.type === TaskType.Points) await exchange(task)
    else if (task.type === TaskType.Browse) toPage(browseUrl(task, page))
    else gotoPage(task.config.pageUrl, ALWAYS_PUSHED)
  }).submit
}
