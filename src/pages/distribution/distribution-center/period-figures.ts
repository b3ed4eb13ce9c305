import { ref, shallowRef } from 'vue'
import { getDistributionData, type DistributionData, type Period } from '@/api/distribution'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'

/** The affiliate's turnover for the period that the user has chosen. */
export function usePeriodFigures() {
  const period = ref<Period>('1')
  /** These are the same for every period, so they stay while another is being fetched. */
  const totals = shallowRef<DistributionData>()

  const figures = useLoader<DistributionData>(
    async () => (await unwrap(getDistributionData({ type: period.value }))) ?? {},
    { loadOn: 'show', signedInOnly: true, onLoaded: (data) => (totals.value = data) },
  )

  /** Fetches also for the period that is already chosen. */
  function select(wanted: Period) {
    const isOther = wanted !== period.value
    period.value = wanted
    void (isOther ? figures.restart() : figures.reload())
  }

  return { period, totals, figures, select }
}

export type PeriodFigures = ReturnType<typeof usePeriodFigures>
