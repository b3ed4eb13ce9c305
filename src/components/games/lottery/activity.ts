import { ref, shallowRef } from 'vue'
import {
  getActivityInfo,
  getHistoryUsers as getWinners,
  type LotteryInfo,
  type LotteryPrize,
} from '@/api/activities'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { accepted } from '@/app/accepted'
import { initPage } from '@/app/session'
import { useLatest } from '@/composables/latest'
import { showLoading } from '@/platform/dialogs'
import { listOf } from '@/utils/values'
import { winnerLines } from './winners'

export const isClosed = ({ status }: LotteryInfo) => [1, 3].includes(Number(status))

interface Options {
  lotteryId?: Id
  /** Called first, with the lottery's state. If it returns false, the prizes and winners are not loaded. */
  onArrived: () => boolean
  /** Called when the prizes show. */
  onReady: () => void
}

/** The lottery as it is for everybody: its rules, its prizes, and who has won them. */
export function useActivity({ lotteryId, onArrived, onReady }: Options) {
  const info = shallowRef<LotteryInfo>({})
  const prizes = shallowRef<LotteryPrize[]>([])
  const winners = shallowRef<string[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const begin = useLatest()
  let loading: Promise<void> | undefined

  async function fetchAll() {
    const isLatest = begin()
    state.value = 'loading'
    await attempt(initPage())
    if (!isLatest()) return
    const call = accepted(getActivityInfo({ id: lotteryId! }), '获取奖品失败')
    // Replaces the request's own loading text, and disappears with it.
    void showLoading('奖品准备中...')
    const activity = await attempt(call)
    if (!isLatest()) return
    if (!activity) return void (state.value = 'failed')

    info.value = activity.actInfo ?? {}
    if (!onArrived()) return
    prizes.value = listOf(activity.prizeList)
    state.value = 'ready'
    void loadWinners(isLatest)
    onReady()
  }

  async function loadWinners(isLatest: () => boolean) {
    const users = await attempt(unwrap(getWinners({ actId: lotteryId! })))
    if (isLatest()) winners.value = winnerLines(listOf(users))
  }

  return {
    info,
    prizes,
    winners,
    state,
    load: () => (loading = fetchAll()),
    whenLoaded: () => loading,
  }
}
