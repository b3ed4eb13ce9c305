import { computed, ref } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import type { DrawnPrize } from '@/api/activities'
import type { Id } from '@/api/records/result'
import { isClosed, useActivity } from './activity'
import { useDraws, type DrawOptions } from './draws'
import { useFriends } from './friends'
import { lotteryProperties, LOTTERIES } from './kinds'

export interface LotteryProps {
  /** It never changes: each lottery gets a new component. */
  lotteryId?: Id
  /** It opens over another page, instead of on its own one. */
  isPop?: boolean
  /** Opens the user's prize list at once. */
  showPrizeListProp?: boolean
}

/** The prize or invitation that the result shows. */
export type ResultMode = 'drawn' | 'invitation'
type PopUp = 'rules' | 'prizes' | 'status' | 'friends' | 'poster'

interface Options extends Pick<DrawOptions, 'kind' | 'play'> {
  props: LotteryProps
  /** Called when the lottery is not open, so that its pop-up closes. */
  close: () => void
}

/** One lottery of the marketing service, and what shows over it. */
export function useLottery({ kind, props, close, play }: Options) {
  const { lotteryId } = props
  const result = ref<ResultMode>()
  const popUps = ref(new Set<PopUp>())

  const activity = useActivity({
    lotteryId,
    onArrived() {
      events.view()
      if (!isClosed(info.value)) return true
      if (props.isPop) close()
      else popUps.value.add('status')
      return !props.isPop
    },
    onReady() {
      void draws.count()
      void friends.load()
    },
  })
  const { info } = activity

  const events = useActivityStay(LOTTERIES[kind].name, () =>
    lotteryProperties(kind, lotteryId, info.value.name),
  )

  const friends = useFriends({ kind, lotteryId, info })

  const draws = useDraws({
    kind,
    lotteryId,
    activity,
    play,
    onClick: events.click,
    onDrawn({ id, prizeName }) {
      void friends.load()
      events.prize({ is_obtain_prize: Boolean(id), prize_name: prizeName, prize_id: id })
    },
    onEnded(prize) {
      if (prize) result.value = 'drawn'
      else popUps.value.add('prizes')
    },
  })

  function load() {
    if (props.showPrizeListProp) popUps.value.add('prizes')
    return activity.load()
  }
  if (lotteryId) void load()

  return {
    kind,
    lotteryId,
    activity,
    draws,
    friends,
    load,
    popUps,
    result,
    /** The prize that the result is about, with the friends who have helped it by now. */
    shown: computed((): DrawnPrize => {
      const invitation = friends.invitation.value
      if (result.value === 'invitation') return invitation
      const prize = draws.prizeInfo.value ?? {}
      const isHelped = prize.id && String(prize.id) === String(invitation.userPrizeId)
      return isHelped
        ? { ...prize, actInfoHelpVO: { ...prize.actInfoHelpVO, ...invitation.actInfoHelpVO } }
        : prize
    }),
    /** Closes the result; returns false if none was open. */
    closeResult() {
      const wasOpen = Boolean(result.value)
      result.value = undefined
      return wasOpen
    },
  }
}

export type Lottery = ReturnType<typeof useLottery>
