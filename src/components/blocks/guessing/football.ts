import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import {
  getCompetitionBetting as submitGuess,
  getCompetitionGame,
  type CompetitionMatch,
} from '@/api/activities'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { accepted } from '@/app/accepted'
import { useLoader } from '@/composables/loader'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

/** One step target for all matches. */
const GUESS = targets.matchGuess

/** The matches, the one that is shown, and guessing on it. */
export function useFootball() {
  /** The match of the last accepted guess, while its dialog is open. */
  const guessed = shallowRef<CompetitionMatch>()

  /** Matches with an accepted guess. They count as guessed, even if the server's list doesn't say so yet. */
  const guessedIds = shallowReactive(new Set<Id>())

  const game = useLoader(() => unwrap(getCompetitionGame()), {
    about: GUESS,
    onLoaded({ matchInfo }) {
      if (matchInfo) events.viewOnce()
    },
  })
  /** The matches on screen at the last accepted guess. They stay there if the list can't be loaded after that. */
  const confirmed = shallowRef<typeof game.data>()
  const record = computed(() => game.data ?? confirmed.value)
  const matchList = computed(() => {
    const { historyMatchs, matchInfo, followMatchs } = record.value ?? {}
    const matches = [...listOf(historyMatchs), ...(matchInfo ? [matchInfo] : []), ...listOf(followMatchs)]
    return matches.map((one) => (guessedIds.has(one.id) ? { ...one, isGuess: 0 } : one))
  })

  /** The match that the user has switched to; without one, the current match shows. */
  const shownId = ref<Id>()
  const matchIndex = computed({
    get() {
      const wantedId = shownId.value ?? record.value?.matchInfo?.id
      return Math.max(
        0,
        matchList.value.findIndex(({ id }) => id === wantedId),
      )
    },
    set: (index) => (shownId.value = matchList.value[index].id),
  })
  const match = computed(() => matchList.value.at(matchIndex.value))

  const about = (of?: CompetitionMatch | null) => ({
    activity_id: of?.id ?? '',
    activity_name: of?.name ?? '',
  })
  const events = useActivityStay('足球竞猜', () => about(game.data?.matchInfo))

  const { busy, submit } = useStep({
    on: GUESS,
    async send(chosen: CompetitionMatch, supportTeam: string) {
      confirmed.value = undefined
      await accepted(submitGuess({ matchId: chosen.id, supportTeam }))
      return chosen
    },
    said: '参与竞猜成功',
    done(chosen) {
      events.click(about(chosen))
      guessed.value = chosen
      guessedIds.add(chosen.id)
      confirmed.value = game.data
    },
  })
  const guess = (supportTeam: string) => match.value && submit(match.value, supportTeam)

  return { game, matchList, matchIndex, match, guessed, busy, guess }
}
