import { computed, ref, shallowRef } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import {
  getActivityInfo,
  getActivityUser as getDrawsLeft,
  getHistoryUsers as getWinners,
  getInviteInfo,
  getPrizeInfo as sendDraw,
  type DrawnPrize,
  type Invitation,
  type LotteryInfo,
  type LotteryPrize,
} from '@/api/activities'
import { attempt, ReportedError } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { accepted } from '@/app/accepted'
import { initPage } from '@/app/session'
import { useLatest } from '@/composables/latest'
import { readAfterSteps } from '@/composables/load-on'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { showLoading, showModal, showToast } from '@/platform/dialogs'
import { isUserLogin } from '@/utils/login'
import { hasAmount } from '@/utils/money'
import { isOn, listOf, numberOf, parseJson } from '@/utils/values'
import { drawnBy } from '../drawn'
import { lotteryProperties, LOTTERIES, type LotteryKind } from './kinds'
import { isNothing, posterOf } from './poster'
import { winnerLines } from './winners'

export interface LotteryProps {
  /** Each lottery has a component of its own. */
  lotteryId?: Id
  /** Over another page instead of on its own. */
  isPop?: boolean
  /** Opens the user's prize list at once. */
  showPrizeListProp?: boolean
}

const GUEST = -1
const COUNT_FAILED = '获取剩余抽奖次数失败'

const isClosed = ({ status }: LotteryInfo) => [1, 3].includes(Number(status))

/** The prize or invitation that the result shows. */
export type ResultMode = 'drawn' | 'invitation'
type PopUp = 'rules' | 'prizes' | 'status' | 'friends' | 'poster'

interface Options {
  kind: LotteryKind
  props: LotteryProps
  /** The lottery is not open, so its pop-up has nothing to show. */
  close: () => void
  /** Starts the drawing when a draw has been paid for, and ends it with the prize, or without one. */
  play: (prize: Promise<DrawnPrize | undefined>) => Promise<unknown>
}

/** One lottery of the marketing service: its prizes, the user's draws, and the friends who help. */
export function useLottery({ kind, props, close, play }: Options) {
  const { lotteryId } = props
  /** As steps name the draws in it. */
  const draws = `lottery ${String(lotteryId)}`
  const info = shallowRef<LotteryInfo>({})
  const prizes = shallowRef<LotteryPrize[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** The draws left: undefined while unknown, -1 for a guest. */
  const freeNum = ref<number>()
  const winners = shallowRef<string[]>([])
  const invitation = shallowRef<Invitation>({})

  const prizeInfo = shallowRef<DrawnPrize>()
  const result = ref<ResultMode>()
  const popUps = ref(new Set<PopUp>())

  const {
    view,
    click,
    prize: reportPrize,
  } = useActivityStay(LOTTERIES[kind].name, () => lotteryProperties(kind, lotteryId, info.value.name))

  const begin = useLatest()
  let loading: Promise<void> | undefined

  async function fetchAll() {
    const isLatest = begin()
    state.value = 'loading'
    if (props.showPrizeListProp) popUps.value.add('prizes')
    await attempt(initPage())
    if (!isLatest()) return
    const call = accepted(getActivityInfo({ id: lotteryId! }), '获取奖品失败')
    // In place of the request's own text, and gone with it.
    void showLoading('奖品准备中...')
    const activity = await attempt(call)
    if (!isLatest()) return
    if (!activity) return void (state.value = 'failed')

    info.value = activity.actInfo ?? {}
    view()
    if (isClosed(info.value)) {
      if (props.isPop) return close()
      popUps.value.add('status')
    }
    prizes.value = listOf(activity.prizeList)
    state.value = 'ready'
    void loadWinners(isLatest)
    void countDraws()
    void loadInvitation()
  }

  const load = () => (loading = fetchAll())
  if (lotteryId) void load()

  async function loadWinners(isLatest: () => boolean) {
    const users = await attempt(unwrap(getWinners({ actId: lotteryId! })))
    if (isLatest()) winners.value = winnerLines(listOf(users))
  }

  async function fetchDrawsLeft() {
    const user = await accepted(getDrawsLeft({ actId: lotteryId! }), COUNT_FAILED)
    if (hasAmount(user?.num)) return Number(user!.num)
    void showToast(COUNT_FAILED)
    throw new ReportedError(COUNT_FAILED)
  }

  const beginCount = useLatest()

  /** A failed call leaves the count unknown, and the next tap asks again. */
  async function countDraws() {
    const isLatest = beginCount()
    if (!isUserLogin()) return (freeNum.value = GUEST)
    const left = await attempt(fetchDrawsLeft())
    if (isLatest()) freeNum.value = left
    return left
  }
  // This component counts its own draws; another page may show the same lottery.
  readAfterSteps(draws, async () => isPlaying.value || countDraws())

  const beginInvitation = useLatest()

  async function loadInvitation() {
    const isLatest = beginInvitation()
    if (!isUserLogin()) return
    const data = await attempt(accepted(getInviteInfo({ actId: lotteryId! })))
    if (isLatest() && data) invitation.value = { ...data, actInfoHelpVO: data.helpVo }
  }

  /** Whether the user has a draw left and pays its price. */
  async function mayDraw() {
    const isUnknown = freeNum.value === undefined || (freeNum.value === GUEST && isUserLogin())
    if (isUnknown) await countDraws()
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
    prizeInfo.value = prize
    void loadInvitation()
    reportPrize({ is_obtain_prize: Boolean(prize.id), prize_name: prize.prizeName, prize_id: prize.id })
    return prize
  }

  /** The drawing, until it has come to rest. */
  let playing: Promise<unknown> | undefined

  const {
    submit: drawOnce,
    busy: isDrawing,
    unclear,
  } = useStep({
    on: draws,
    note: () => freeNum.value!,
    async send() {
      freeNum.value!--
      const prize = makeDraw()
      playing = play(attempt(prize))
      return { prize: await prize }
    },
    /** Without its response a draw has no prize to show, but the user's list has it. */
    async find(before, _sentAt, isRefused): Promise<{ prize?: DrawnPrize } | undefined> {
      const left = await countDraws()
      if (left === undefined) throw new ReportedError(COUNT_FAILED)
      return left < before && !isRefused ? {} : undefined
    },
    said({ prize }) {
      if (!prize) return '抽奖已完成，请到中奖明细查看'
      return isNothing(prize) ? '很遗憾，这次没有中奖' : `您抽中了${prize.prizeName}`
    },
    done({ prize }) {
      if (prize) void playing?.then(() => (result.value = 'drawn'))
      else popUps.value.add('prizes')
    },
  })

  const { submit: draw, busy: isPlaying } = useSubmit(async () => {
    // The nine-grid's button can be tapped before its prizes have come.
    await loading
    // Another page may be drawing here, or this one be asking for a draw that was sent before a reload.
    if (state.value !== 'ready' || isClosed(info.value) || isDrawing.value) return
    if (!unclear.value && !(await mayDraw())) return
    if (kind === 'nine-grid') click()
    await drawOnce()
    await playing
  })

  const prizeing = computed(() => isPlaying.value || isDrawing.value)

  /** The wheel counts every tap, the nine-grid only the draws. */
  function tapDraw() {
    if (kind === 'wheel') click()
    void draw()
  }

  /** Says whether one was open. */
  function closeResult() {
    const wasOpen = Boolean(result.value)
    result.value = undefined
    return wasOpen
  }

  const shown = computed(() => (result.value === 'invitation' ? invitation.value : (prizeInfo.value ?? {})))
  const helpedPrize = computed(() => {
    const { userPrizeId, actInfoHelpVO } = invitation.value
    return numberOf(userPrizeId) > 0 && isOn(actInfoHelpVO?.isCanHelp) ? userPrizeId : undefined
  })

  /** What the lottery's QR code opens: its own page, or the one where friends help. */
  const target = () =>
    helpedPrize.value
      ? { page: 'pages/activity/assiatance/index', scene: `pid=${helpedPrize.value}` }
      : { page: LOTTERIES[kind].path, scene: `id=${lotteryId}` }

  const shareMessage = (picture = '') => {
    const { page, scene } = target()
    const help = `?id=${lotteryId}&${scene}`
    return {
      title: info.value.name || '抽一次，有惊喜',
      imageUrl: info.value.shareImg || picture,
      path: helpedPrize.value ? `${page}${help}` : `/${page}?${scene}`,
    }
  }

  return {
    kind,
    lotteryId,
    info,
    prizes,
    state,
    freeNum,
    winners,
    invitation,
    prizeInfo,
    prizeing,
    result,
    closeResult,
    shown,
    popUps,
    load,
    tapDraw,
    shareMessage,
    posterParams: () => ({ ...target(), posterConfig: posterOf(prizes.value) }),
  }
}

export type Lottery = ReturnType<typeof useLottery>
