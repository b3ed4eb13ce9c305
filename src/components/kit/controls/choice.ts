import type { Tracking } from '@/analytics/v-track'

/** One of the options of `Tabs` or `Chips`. */
export interface Choice<Value> {
  label: string
  value: Value
  track?: Tracking
  /** A count beside the label; `true` is a dot. */
  badge?: number | boolean
}
