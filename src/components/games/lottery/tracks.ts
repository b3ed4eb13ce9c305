import type { Tracking } from '@/analytics/v-track'
import type { LotteryKind } from './kinds'

/* How analytics knows the controls of each lottery. */

const track = (id: string, name: string, content: string): Tracking => ({ id, name, content })

export const TRACKS = {
  wheel: {
    draw: track('lotteryMainDrawBtn', '抽奖主按钮', '点击开始抽奖'),
    rules: track('lotteryRulesBtn', '抽奖规则按钮', '查看抽奖活动规则'),
    prizes: track('lotteryPrizeListBtn', '抽奖中奖明细按钮', '查看抽奖中奖明细'),
    invite: track('lotteryInviteBtn', '抽奖邀请好友按钮', '邀请好友参与抽奖'),
    resultClose: track('prizeCloseBtn', '中奖弹窗关闭按钮', '点击关闭中奖弹窗'),
    resultReceive: track('prizeReceiveBtn', '领取/使用奖品按钮', '点击领取或使用奖品'),
    resultFriends: track('prizeAssistanceListBtn', '查看好友助力按钮', '点击查看好友助力列表'),
    resultScan: track('prizeScanAssistBtn', '扫码助力按钮', '点击进行扫码助力'),
    resultShare: track('prizeInviteFriendBtn', '邀请好友按钮', '点击邀请好友助力'),
    prizesClose: track('prizeListCloseBtn', '中奖明细关闭按钮', '点击关闭中奖明细弹窗'),
    home: track('statusGoHomeBtn', '返回首页按钮', '点击返回首页'),
    rulesClose: track('rulesCloseBtn', '规则弹窗关闭按钮', '点击关闭规则弹窗'),
    friendsClose: track('assistancelistCloseBtn', '助力列表关闭按钮', '点击关闭好友助力列表'),
  },
  'nine-grid': {
    draw: track('nineGridDrawBtn', '九宫格抽奖按钮', '点击开始九宫格抽奖'),
    rules: track('nineGridRulesBtn', '九宫格规则按钮', '查看九宫格抽奖活动规则'),
    prizes: track('nineGridPrizeListBtn', '九宫格中奖明细按钮', '查看九宫格抽奖活动中奖明细'),
    invite: track('nineGridShareBtn', '九宫格邀请好友按钮', '邀请好友参与九宫格抽奖活动'),
    resultClose: track('nineGridPrizeCloseBtn', '九宫格奖品弹窗关闭按钮', '关闭九宫格抽奖奖品弹窗'),
    resultReceive: track(
      'nineGridPrizeReceiveBtn',
      '九宫格奖品领取/使用按钮',
      '领取或使用九宫格抽奖获得的奖品',
    ),
    resultFriends: track(
      'nineGridPrizeAssistListBtn',
      '九宫格奖品查看助力列表按钮',
      '查看九宫格抽奖好友助力列表',
    ),
    resultScan: track('nineGridPrizeScanAssistBtn', '九宫格奖品扫码助力按钮', '通过扫码为九宫格抽奖助力'),
    resultShare: track('nineGridPrizeShareBtn', '九宫格奖品邀请好友按钮', '分享九宫格抽奖邀请好友助力'),
    prizesClose: track('nineGridPrizeListCloseBtn', '九宫格奖品列表关闭按钮', '关闭九宫格抽奖奖品列表弹窗'),
    home: track('nineGridStatusGoHomeBtn', '九宫格抽奖状态页去首页按钮', '返回九宫格抽奖活动首页'),
    rulesClose: track('nineGridRulesCloseBtn', '九宫格规则关闭按钮', '关闭九宫格抽奖规则弹窗'),
    friendsClose: track(
      'nineGridAssistancelistCloseBtn',
      '九宫格助力列表关闭按钮',
      '关闭九宫格好友助力列表弹窗',
    ),
  },
} satisfies Record<LotteryKind, Record<string, Tracking>>

export const prizeRowTrack = (kind: LotteryKind, index: number) =>
  kind === 'wheel'
    ? track(`prizeReceiveBtn_${index}`, '领取/使用奖品按钮', '点击领取或使用奖品')
    : track(`nineGridPrizeListItemBtn-${index}`, '九宫格奖品列表操作按钮', '领取或使用九宫格奖品列表中的奖品')

/** Only the nine-grid's poster buttons are named. */
export const posterTracks = (kind: LotteryKind) =>
  kind === 'wheel'
    ? {}
    : {
        cancel: track('nineGridSharePosterCancelBtn', '九宫格分享海报取消按钮', '关闭九宫格分享海报弹窗'),
        save: track('nineGridSharePosterSaveBtn', '九宫格分享海报保存按钮', '将九宫格分享海报保存到相册'),
      }
