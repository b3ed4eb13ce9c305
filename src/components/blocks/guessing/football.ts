import { computed, ref, shallowRef } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import {
  getCompetitionBetting as submitGuess,
  getCompetitionGame,
  type CompetitionMatch,
} from '@/api/activities'
import { unwrap } from '@/api/request'
import { accepted } from '@/app/accepted'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { listOf } from '@/utils/values'

/** The matches, the one that is shown, and guessing on it. */
export function useFootball() {
  const matchList = shallowRef<CompetitionMatch[]>([])
  const matchIndex = ref(0)
  const match = computed(() => matchList.value.at(matchIndex.value))
  /** The match of the last accepted guess, while its dialog is open. */
  const guessed = shallowRef<CompetitionMatch>()

  const game = useLoader(() => unwrap(getCompetitionGame()), {
    onLoaded({ historyMatchs, matchInfo, followMatchs }) {
      const shownId = match.value?.id
      matchList.value = [...listOf(historyMatchs), ...listOf([matchInfo!]), ...listOf(followMatchs)]
      if (!matchInfo) return
      const shown = matchList.value.findIndex(({ id }) => id === shownId)
      matchIndex.value = shown < 0 ? listOf(historyMatchs).length : shown
      events.view()
    },
  })

  const about = (of?: CompetitionMatch | null) => ({
    activity_id: of?.id ?? '',
    activity_name: of?.name ?? '',
  })
  const events = useActivityStay('足球竞猜', () => about(game.data?.matchInfo))

  const { submit: guess } = useSubmit(
    async (supportTeam: string) => {
      // The user may step to another match before the response comes.
      const chosen = match.value!
      await accepted(submitGuess({ matchId: chosen.id, supportTeam }))
      events.click(about(chosen))
      guessed.value = chosen
      matchList.value = matchList.value.map((each) => (each === chosen ? { ...each, isGuess: 0 } : each))
    },
    { onFailed: () => game.reload() },
  )

  return { game, matchList, matchIndex, match, guessed, guess }
}
