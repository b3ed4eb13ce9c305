import { ref, type Ref } from 'vue'
import type { SeckillHall } from '@/api/campaigns'
import { whenDue } from '@/composables/when-due'
import { nextChange, phaseOf } from '../halls'

/** Halls begin and end while the user looks at them. */
export function usePhases(halls: Ref<SeckillHall[]>) {
  const arrivedAt = ref(0)
  /** The age of the halls' record, in seconds, when a phase last changed. */
  const age = ref(0)

  whenDue(
    () => {
      const seconds = nextChange(halls.value, age.value)
      return seconds === undefined ? undefined : arrivedAt.value + (age.value + seconds) * 1000
    },
    (moment) => (age.value = Math.round((Math.max(moment, Date.now()) - arrivedAt.value) / 1000)),
  )

  return {
    phase: (hall: SeckillHall) => phaseOf(hall, age.value),

    show(arrived: SeckillHall[]) {
      arrivedAt.value = Date.now()
      age.value = 0
      halls.value = arrived
    },
  }
}
