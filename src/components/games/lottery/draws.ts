import { computed, ref, shallowRef } from 'vue'
import { getActivityUser as getDrawsLeft, getPrizeInfo as sendDraw, type DrawnPrize } from '@/api/activities'
import { attempt, report, ReportedError } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { accepted } from '@/app/accepted'
import { useLatest } from '@/composables/latest'
import { readAfterSteps } from '@/composables/load-on'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { holdLoading, showModal, showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { isUserLogin } from '@/utils/login'
import { hasAmount } from '@/utils/money'
import { numberOf, parseJson } from '@/utils/values'
import { drawnBy } from '../drawn'
import { spendDraw } from '../won-draws'
import { isClosed, type useActivity } from './activity'
import type { LotteryKind } from './kinds'
import { isNothing } from './poster'

const GUEST = -1
const COUNT_FAILED = '获取剩余抽奖次数失败'

export interface DrawOptions {
  kind: LotteryKind
  lotteryId?: Id
  activity: ReturnType<typeof useActivity>
  /** Runs the animation from the moment of the draw until it stops at the prize, or without one. */
  play: (prize: Promise<DrawnPrize | undefined>) => Promise<unknown>
  /** Called for a tap that is reported to analytics. */
  onClick: () => void
  /** Called when the server has responded with a prize. */
  onDrawn: (prize: DrawnPrize) => void
  /** Called when the animation has stopped. Without a prize, the draw has counted but its response was lost. */
  onEnded: (prize?: DrawnPrize) => void
}

/** The user's draws: how many are left, and one at a time. */
export function useDraws({ kind, lotteryId, activity, play, onClick, onDrawn, onEnded }: DrawOptions) {
  const { info, state, whenLoaded } = activity
  /** The step target of this lottery's draws. */
  const draws = targets.lottery(lotteryId)
  /** The draws left: undefined while unknown, -1 for a guest. */
  const freeNum = ref<number>()
  const prizeInfo = shallowRef<DrawnPrize>()

  async function fetchDrawsLeft() {
    const user = await accepted(getDrawsLeft({ actId: lotteryId! }), COUNT_FAILED)
    if (hasAmount(user?.num)) return Number(user!.num)
    const error = new ReportedError(COUNT_FAILED)
    report(error, () => showToast(COUNT_FAILED))
    throw error
  }

  const beginCount = useLatest()

  /** A failed call leaves the count unknown, and the next tap asks again. */
  async function count(): Promise<number | undefined> {
    const isLatest = beginCount()
    if (!isUserLogin()) return (freeNum.value = GUEST)
    const left = await readBefore({ isQuiet: false })
    if (isLatest()) freeNum.value = left
    return left
  }
  // While this component draws it counts by itself. Another open page may draw in the same lottery.
  readAfterSteps(draws, async () => isPlaying.value || count())

  /** While the result shows, so that the next draw doesn't wait for it. */
  const countAhead = async () => void (isUserLogin() && readBefore())
  // What was counted before a prize is claimed says nothing any more.
  readAfterSteps(targets.prize.all, countAhead)

  /** Whether the user has a draw left and pays its price. */
  async function mayDraw() {
    // A friend, a share or a new day may have added draws since there were none left.
    if (!freeNum.value || freeNum.value < 0) await count().finally(holdLoading())
    if (freeNum.value === undefined) return false
    if (freeNum.value <= 0) {
      void showToast('抽奖次数已用完')
      return false
    }
    const price = numberOf(parseJson<{ sale?: number }>(info.value.attendLimit)?.sale)
    const content = `每次抽奖需要消耗${price}积分，是否继续?`
    return price <= 0 || showModal({ title: '温馨提示', content })
  }

  async function makeDraw() {
    const prize = await drawnBy(sendDraw(lotteryId!))
    spendDraw(lotteryId!)
    prizeInfo.value = prize
    onDrawn(prize)
    return prize
  }

  /** The running animation. */
  let playing: Promise<unknown> | undefined

  const {
    submit: drawOnce,
    busy: isDrawing,
    unclear,
    readBefore,
  } = useStep({
    on: draws,
    // Another phone may have drawn since they were counted for the screen.
    before: fetchDrawsLeft,
    async send() {
      freeNum.value!--
      const prize = makeDraw()
      playing = play(attempt(prize))
      return { prize: await prize }
    },
    /** After a lost response the prize is unknown here, but the user's prize list shows it. */
    async find({ before }): Promise<{ prize?: DrawnPrize } | undefined> {
      const left = await fetchDrawsLeft()
      freeNum.value = left
      if (left >= before) return undefined
      spendDraw(lotteryId!)
      return {}
    },
    look: { content: '抽奖可能已完成，请先到“中奖明细”查看' },
    failed: count,
    said({ prize }) {
      if (!prize) return '抽奖已完成，请到“中奖明细”查看'
      return isNothing(prize) ? '很遗憾，这次没有中奖' : `您抽中了${prize.prizeName || '奖品'}`
    },
    done({ prize }) {
      if (prize) void playing?.then(() => onEnded(prize))
      else onEnded()
    },
  })

  const { submit: draw, busy: isPlaying } = useSubmit(async () => {
    // The nine-grid's button can be tapped before its prizes have come.
    await whenLoaded()
    // A draw may be running on another page, or one from before a reload may still be unclear.
    if (state.value !== 'ready' || isClosed(info.value) || isDrawing.value) return
    if (!unclear.value && !(await mayDraw())) return
    if (kind === 'nine-grid') onClick()
    await drawOnce()
    await playing
    void countAhead()
  })

  return {
    freeNum,
    prizeInfo,
    prizeing: computed(() => isPlaying.value || isDrawing.value),
    count,

    /** Analytics counts every tap on the wheel, but only real draws of the nine-grid. */
    tapDraw() {
      if (kind === 'wheel') onClick()
      void draw()
    },
  }
}
