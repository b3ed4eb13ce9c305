import { computed, reactive, ref, shallowRef } from 'vue'
import { asksForLogin, isRefusal } from '@/api/errors'
import { myPrizeApi, type UserPrize } from '@/api/prizes'
import type { Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap, type RequestOptions } from '@/api/request'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

interface Result {
  winUserPrizes?: UserPrize[] | null
}

interface Options<Play, Paid extends Result> {
  /** The game's code in the list of prizes. */
  game: Id
  /** Reports the result to the server. */
  send: (play: Play) => Promise<Paid | null>
  /** Shows the result of a game that ended before the app was reloaded, if the report's outcome was unknown. */
  show: (play: Play) => unknown
}

/** The result of a game, for its last screen. */
export interface Payout<Paid extends Result> {
  /** The server's response. If that was lost, it only contains the new prizes. */
  data?: Paid
  state: 'loading' | 'ready' | 'failed'
  /** The server has refused the result. */
  isRefused: boolean
  reload: () => Promise<void>
}

/**
 * Reports the result of a game, for which the server pays prizes. If the response is lost, the user's new prizes tell
 * whether the report has arrived.
 */
export function usePayout<Play, Paid extends Result>({ game, send, show }: Options<Play, Paid>) {
  const data = shallowRef<Paid>()
  const isRefused = ref(false)
  let played: Play | undefined

  const fetchPrizes = async (options?: RequestOptions) =>
    listOf((await unwrap(myPrizeApi({ actType: game, current: 1, size: 50 }, options)))?.records)

  const step = useStep({
    on: targets.payout(game),
    note: (play: Play) => play,
    before: async () => (await fetchPrizes(IN_BACKGROUND)).map(({ id }) => String(id)),
    readsOnOpen: true,
    async send(play) {
      isRefused.value = false
      try {
        return (await send(play)) ?? ({} as Paid)
      } catch (error) {
        isRefused.value = isRefusal(error) && !asksForLogin(error)
        throw error
      }
    },
    async find({ note: play, before: known }) {
      // If another game has been played since, its result stays on screen.
      if (played && JSON.stringify(played) !== JSON.stringify(play)) return undefined
      played = play
      show(play)
      const won = (await fetchPrizes()).filter(({ id }) => !known.includes(String(id)))
      return won.length ? ({ winUserPrizes: won } as Paid) : undefined
    },
    isAutomatic: true,
    said: ({ winUserPrizes }) =>
      listOf(winUserPrizes).length ? '奖品已放入“我的奖品”' : '很遗憾，这次没有中奖',
    done: (paid) => (data.value = paid),
    look: { content: '奖品可能已到账，请先到“我的奖品”查看', url: '/pages/myPrize/index' },
  })
  const reload = () => step.submit(played!)

  const state = computed(() => {
    if (data.value) return 'ready'
    return step.busy.value ? 'loading' : 'failed'
  })

  function report(play: Play) {
    played = play
    data.value = undefined
    void reload()
  }

  return { report, payout: reactive({ data, state, isRefused, reload }) as Payout<Paid> }
}
