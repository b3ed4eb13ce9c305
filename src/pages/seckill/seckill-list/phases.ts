import { ref, watch, type Ref } from 'vue'
import type { SeckillHall } from '@/api/campaigns'
import { nextChange, phaseOf } from '../halls'

/** Halls begin and end while the user looks at them. */
export function usePhases(halls: Ref<SeckillHall[]>) {
  let arrivedAt = 0
  /** Of the halls' record, in seconds, when a phase last changed. */
  const age = ref(0)

  watch([halls, age], (_now, _before, onCleanup) => {
    const seconds = nextChange(halls.value, age.value)
    if (seconds === undefined) return
    const timer = setTimeout(() => {
      age.value = Math.max(age.value + seconds, Math.round((Date.now() - arrivedAt) / 1000))
    }, seconds * 1000)
    onCleanup(() => clearTimeout(timer))
  })

  return {
    phase: (hall: SeckillHall) => phaseOf(hall, age.value),

    show(arrived: SeckillHall[]) {
      arrivedAt = Date.now()
      age.value = 0
      halls.value = arrived
    },
  }
}
