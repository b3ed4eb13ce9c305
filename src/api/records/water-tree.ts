import type { Flag } from './design'
import type { Amount, Id } from './result'

/* The growth game: what the marketing service says of an activity, its player and its prizes. */

/** The pictures of a skin, each for one place in the game. A skin without one leaves that place empty. */
export type SkinPicture =
  | 'assistanceUrl'
  | 'automaticReplaceGoodsimg'
  | 'bgimgUrl'
  | 'brandimgUrl'
  | 'brandUrl'
  | 'choujiangUrl'
  | 'codeResPrizeUrl'
  | 'codeResUrl'
  | 'completeimgUrl'
  | 'completeUrl'
  | 'fullLevelPrizeMiddleUrl'
  | 'fullLevelPrizeSmallUrl'
  | 'goodsBackimgUrl'
  | 'goodsBorderimgUrl'
  | 'goodsChangeimgUrl'
  | 'goodsTheBoxUrl'
  | 'headimgUrl'
  | 'homePageUrl'
  | 'leftSproutimgUrl'
  | 'luminescenceimgUrl'
  | 'mobileKettleimgUrl'
  | 'moment'
  | 'myPrizeBgUrl'
  | 'myPrizeimgUrl'
  | 'notstartUrl'
  | 'openBlindBoxUrl'
  | 'popNoneUrl'
  | 'prizeBgUrl'
  | 'prizeBottomUrl'
  | 'prizePopupBigUrl'
  | 'prizePopupMiddleUrl'
  | 'prizePopupSmallUrl'
  | 'prizePromptUrl'
  | 'prizeTopUrl'
  | 'QRcodePopUrl'
  | 'redPacketgobackBg'
  | 'replaceGoodBackimg'
  | 'replaceGoodsimg'
  | 'rightPineimgUrl'
  | 'rightSproutimgUrl'
  | 'runOutUrl'
  | 'schedulebgimgUrl'
  | 'selectGoodsBgimg'
  | 'selectGoodsBtnimg'
  | 'shareUrl'
  | 'shoppingPopUrl'
  | 'signInUrl'
  | 'stumpimgUrl'
  | 'sunimgUrl'
  | 'taskCompletedUrl'
  | 'tasklistimgUrl'
  | 'taskUrl'
  | 'themeimgUrl'
  | 'treeBasinimgUrl'
  | 'treePrompttextimgUrl2'
  | 'treePrompttextimgUrl3'
  | 'treePrompttextimgUrl4'
  | 'treeUpgradeBoximgUrl'
  | 'turntableUrl'
  | 'viewGuideimgUrl'
  | 'viewPrizesBtnimgUrl'
  | 'waterBtnimgUrl'
  | 'waterDropimgUrl'

export type SkinPictures = Partial<Record<SkinPicture, string>> & {
  /** 1 a tree, 2 a snowman, 3 the New Year beast. */
  TemplateType?: Flag
}

/** How an activity looks, and its words. */
export interface WaterTemplate {
  /** The line about the next stage, with "${num}" for what is still needed. */
  tip1?: string
  /** The word for the currency. */
  tip2?: string
  templateComponent?: SkinPictures | null
}

export interface WaterAdvert {
  id?: Id
  position?: number | string
  imgUrl?: string
  name?: string
  jumpLink?: string
}

export interface WaterInfo {
  id?: Id
  name?: string
  /** 3: the activity has ended. */
  status?: Flag
  /** The rules. */
  detail?: string
  /** The page with the guide to the game. */
  methodUrl?: string
  shareImg?: string
  advers?: WaterAdvert[] | null
  /** The beast's skin shows its drop and its flying picture only while these are set. */
  dripImg?: string
  sprinkImg?: string
}

/** What the player grows. */
export interface WaterTree {
  /** The name of the stage. */
  name?: string
  treeImg?: string
  /** From 1. */
  growthStage?: number | string
  fullLevel?: Flag
}

export interface WaterUser {
  headImg?: string
  nickName?: string
  /** The currency that the player has, and what they have spent. */
  waterNum?: number | string
  finsheNum?: number | string
}

/** A prize that can be played for. */
export interface OptionalPrize {
  id: Id
  waterInfoId?: Id
  name?: string
  url?: string
  /** In stock. */
  prizeNum?: number | string
  isSelect?: Flag
}

/** When, where and from whom a prize is collected. One without `prizeStartTime` comes by post. */
export interface Redemption {
  prizeStartTime?: string
  prizeEndTime?: string
  prizeTime?: string
  prizePlace?: string
  prizePeople?: string
  prizePhone?: string
  detail?: string
}

/** A prize that was won: a gift of a stage, the final prize, or what a blind box held. */
export interface WaterPrize extends Redemption {
  id?: Id
  /** The id of the user's copy. */
  userPrizeId?: Id
  waterInfoId?: Id
  /** 1 a coupon, 2 a blind box, 3 goods, 4 a write-off code. */
  prizeType?: Flag
  name?: string
  url?: string
  /** The id of a mall coupon. */
  prizeValue?: Id
  /** What its write-off code is asked for with. */
  couponNo?: string
  couponStartDate?: string
  couponEndDate?: string
  suitType?: string
  isSelect?: Flag
  /** The spending that won it. */
  qualifyNum?: number | string
}

/** The red-envelope task. */
export interface RedPacketTask {
  id?: Id
  layerImg?: string
  taskImg?: string
  openStyleImg?: string
  /** Games left today. */
  currentNum?: number | string
  layerTaskDetail?: string
  /** Seconds that the rain lasts. */
  browseTime?: number | string
  /** The most packets with the currency, and the points in every other one. */
  packUpperLimit?: number | string
  packExceedLimit?: number | string
}

/** All that the game's home shows. */
export interface GrowthState {
  waterInfo?: WaterInfo | null
  waterTemplate?: WaterTemplate | null
  waterTree?: WaterTree | null
  waterUser?: WaterUser | null
  fullLeavePrize?: WaterPrize | string | null
  isSelectPrize?: Flag
  optionalPrizes?: OptionalPrize[] | null
  prizePics?: { url?: string; name?: string }[] | null
  selectedPrize?: { name?: string; url?: string; prizeType?: Flag } | null
  prizeUsers?: { nickname?: string; prizeName?: string }[] | null
  isShowWinner?: Flag
  needWaterNum?: number | string
  needWaterTotal?: number | string
  /** Progress in the stage, from 0 to 1. */
  schedule?: number | string
  /** The user has just opened a friend's link; `isHelp` is the result. */
  isHelpBox?: Flag
  isHelp?: number | string
  /** The user has just scanned a store's code. */
  isScanCode?: Flag
  scanCodeWaterNum?: number | string
  scanCodeTomorrowWaterNum?: number | string
  redPacket?: RedPacketTask | null
}

export interface WateringResult {
  surplusNum?: number | string
  wateredNum?: number | string
  schedule?: number | string
  upgrade?: Flag
  waterTree?: WaterTree | null
  fullLevel?: Flag
  fullLevelPrize?: WaterPrize | string | null
  isGive?: Flag
  givePrize?: WaterPrize[] | null
  isDraw?: Flag
  /** The lottery in which the chance is drawn. */
  drawPath?: Id
  finishNum?: number | string
  isNeedReplace?: Flag
}

export interface OrderTier {
  minAmount?: Amount
  maxAmount?: Amount
  reward?: number | string
}

/** A task of the day. */
export interface WaterTask {
  id: Id
  /** 0 sign-in, 1 browse goods, 2 invite friends, 3 order, 4 brand help, 5 scan a store's code, 6 red envelopes. */
  taskType?: Flag
  finishStatus?: Flag
  /** The rule in one line. */
  name?: string
  browseTime?: number | string
  spuGroupId?: Id
  buyRewardNums?: OrderTier[] | null
  /** HTML for the store codes; the card's title for an invitation. */
  detail?: string
  shareNum?: number | string
  taskImg?: string
  /** Its activity, which the app adds. */
  waterInfoId?: Id
}

/** What a task pays now, and again tomorrow. */
export interface TaskReward {
  giveWaterNum?: number | string
  tomorrowWaterNum?: number | string
}
