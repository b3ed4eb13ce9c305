import type { Id } from '@/api/records/result'
import type { WaterTask } from '@/api/records/water-tree'
import { pageUrl, type PageUrl } from '@/platform/pages'
import { isOff, isOn } from '@/utils/values'

interface Kind {
  icon: string
  title: string
  verb: string
  done: string
  /** The task's page. Tasks without one open a dialog on the game's home. */
  page?: (task: WaterTask, waterInfoId: Id) => PageUrl
  /** What the button still opens when the task is done. */
  afterwards?: 'the same' | ((waterInfoId: Id) => PageUrl)
}

const KINDS: Record<string, Kind | undefined> = {
  0: { icon: 'mrqd', title: '每日签到', verb: '签到', done: '今日已签到' },
  1: {
    icon: 'llsp',
    title: '浏览商品',
    verb: '逛逛',
    done: '今日已浏览',
    page: ({ id, browseTime, name, spuGroupId }) =>
      pageUrl('/pages/sproutParadise/task/browseProduct', {
        browseParam: JSON.stringify({ taskId: id, browseTime, browseRule: name, spuGroupId }),
      }),
  },
  2: { icon: 'yqhy', title: '邀请好友', verb: '邀请', done: '查看邀请', afterwards: 'the same' },
  3: {
    icon: 'gwxd',
    title: '购物下单',
    verb: '购物',
    done: '查看奖励',
    page: ({ name, buyRewardNums, spuGroupId }, waterInfoId) =>
      pageUrl('/pages/sproutParadise/task/placeOrder', {
        placeParam: JSON.stringify({ placeRule: name, buyRewardNums, waterInfoId, spuGroupId }),
      }),
    afterwards: (waterInfoId) => pageUrl('/pages/sproutParadise/task/rewardList', { waterInfoId }),
  },
  4: { icon: 'ppzl', title: '品牌助力', verb: '助力', done: '今日已助力' },
  5: {
    icon: 'xxsm',
    title: '线下扫码',
    verb: '查看',
    done: '今日已扫码',
    page: () => '/pages/sproutParadise/task/offlineGuidance',
  },
  6: { icon: 'hby', title: '红包雨', verb: '参加', done: '今日已参加' },
}

/** How a task shows in the list; nothing for a kind that the app does not know. */
export function taskRow(task: WaterTask) {
  const kind = KINDS[String(task.taskType)]
  if (!kind) return undefined
  const isDone = isOn(task.finishStatus)
  return {
    ...kind,
    text: isDone ? kind.done : `去${kind.verb}`,
    look: !isDone ? 'open' : kind.afterwards ? 'more' : 'done',
  }
}

/** What a tap on the button opens: a page, the task's dialog, or nothing. */
export function taskTarget(task: WaterTask, waterInfoId: Id): PageUrl | 'dialog' | undefined {
  const kind = KINDS[String(task.taskType)]
  if (!kind) return undefined
  if (isOff(task.finishStatus || 0) || kind.afterwards === 'the same') {
    return kind.page?.(task, waterInfoId) ?? 'dialog'
  }
  return kind.afterwards?.(waterInfoId)
}
