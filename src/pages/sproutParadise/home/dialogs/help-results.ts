import type { WaterTemplate } from '@/api/records/water-tree'
import { skinType } from '@/components/paradise/skin'

interface HelpResult {
  title: string
  subtitle?: string
  picture: string
  /** The size of the picture in rpx. */
  size: [width: number, height: number]
  description?: string
  button: string
}

const GAMES: Record<string, string | undefined> = { 1: '种树', 2: '堆雪人', 3: '炸年兽' }

/** The texts for each result of opening a friend's link; undefined for a state that the app does not know. */
export function helpResult(
  helpState: number,
  mustChoose: boolean,
  skin: WaterTemplate,
): HelpResult | undefined {
  const game = GAMES[skinType(skin)] ?? '未知活动'
  const invitation = `青禾乐园${game}免费得好礼活动火爆进行中现诚邀您来参加，礼品丰厚!`
  const results: Record<number, HelpResult> = {
    0: { title: '助力失败', subtitle: '请稍后重试...', picture: 'zlsb', size: [454, 369], button: '关闭' },
    1: {
      title: '已经来晚了',
      subtitle: '好友助力已完成',
      picture: 'snowman-yjlwl',
      size: [401, 266],
      description: invitation,
      button: '马上了解',
    },
    2: {
      title: '已给其他好友助力',
      subtitle: '同一活动只能助力一次',
      picture: 'nian-ygqthyzl',
      size: [391, 225],
      description: invitation,
      button: '马上了解',
    },
    3: {
      title: '助力成功!',
      picture: 'zlcg',
      size: [618, 707],
      description: `青禾乐园${game}免费得好礼活动火爆进行中${mustChoose ? '' : '，'}赶快来${game}吧！`,
      button: mustChoose ? '进入青禾乐园' : '马上了解',
    },
    4: {
      title: '已完成助力',
      subtitle: '无法重复助力',
      picture: 'nian-ywczl',
      size: [391, 261],
      description: invitation,
      button: '马上了解',
    },
  }
  return results[helpState]
}
