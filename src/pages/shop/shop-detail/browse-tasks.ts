import type { Component } from 'vue'
import type { Tracking } from '@/analytics/v-track'
import SwellBrandAssistance from '@/components/blocks/swell/SwellBrandAssistance.vue'
import BrandAssistance from '@/components/paradise/BrandAssistance.vue'
import type { Query } from '@/platform/pages'

interface Game {
  /** The query keys of the task's id and of the seconds to browse. */
  idKey: string
  secondsKey: string
  /** Shown when the time is up. It takes `taskId`, completes the task by itself, and emits `close`. */
  dialog: Component
  track: Tracking
}

/** The games that reward browsing a shop. */
const GAMES: Game[] = [
  {
    idKey: 'taskId',
    secondsKey: 'browseTime',
    dialog: BrandAssistance,
    track: { id: 'closeAssistanceDia', name: '关闭品牌助力弹框', content: '点击关闭品牌助力任务完成弹框' },
  },
  {
    idKey: 'swellTaskId',
    secondsKey: 'swellViewTime',
    dialog: SwellBrandAssistance,
    track: {
      id: 'closeSwellDia',
      name: '关闭券膨胀活动弹框',
      content: '点击关闭券膨胀活动品牌浏览任务完成弹框',
    },
  },
]

/** The tasks that a link starts. One without a valid number of seconds is left out, as it would be won at once. */
export const browseTasksOf = (query: Query) =>
  GAMES.flatMap(({ idKey, secondsKey, ...game }) => {
    const taskId = query[idKey]
    const seconds = query[secondsKey]?.trim() ?? ''
    return taskId && /^\d+(\.\d+)?$/.test(seconds)
      ? { ...game, taskId, seconds: Math.ceil(Number(seconds)) }
      : []
  })
