import { segment } from './parts'
import type { OfflineCoupon } from './records/coupon'
import type { Flag } from './records/design'
import type { Amount, Id } from './records/result'
import { request, requestApi } from './request'

/* Activities of the marketing service. `ok` in its responses says whether a call succeeded. */

type Fields = Record<string, unknown>

const getWithLoading = <Data>(path: string, query?: object) =>
  requestApi<Data>(`/mallmarket/${path}`, 'get', query)
const get = <Data>(path: string, query?: object) => request<Data>(`/mallmarket/${path}`, 'get', query)
const post = (path: string, data: object) => requestApi(`/mallmarket/${path}`, 'post', data)

/* Lotteries */

/** A lottery. Its pictures replace those of the image host. */
export interface LotteryInfo {
  id?: Id
  name?: string
  /** 1: not started; 3: ended; anything else: open. */
  status?: Flag
  startTime?: string
  endTime?: string
  /** The wheel's colours joined by ";", or the colour behind the nine-grid. */
  bgColor?: string
  bgImg?: string
  topImg?: string
  dialImg?: string
  drawImg?: string
  baseImg?: string
  centerImg?: string
  /** The rules: text or HTML. */
  detail?: string
  /** A JSON text; its `sale` is what a draw costs in points. */
  attendLimit?: string
  /** Where users go on to afterwards: a designer's link. */
  goToUrl?: string
  shareImg?: string
}

/** What a slot holds. */
export interface LotteryPrize {
  prizeName?: string
  url?: string
  /** 1 a gift, 3 a mall coupon, 4 points, 5 nothing, 6 a store coupon, 7 a red packet of points. */
  objType?: Flag
}

export interface Activity {
  actInfo?: LotteryInfo | null
  prizeList?: LotteryPrize[] | null
}

export const getActivityInfo = (query: { id: Id }) =>
  getWithLoading<Activity | null>('actmarket/actandprize', query)

/** As `getActivityInfo`, for the lottery's web page and without a loading indicator. */
export const getActInfo = (id: Id) => request<Activity>('/mallmarket/actmarket/actandprize', 'get', { id })

/** The reward for sharing an activity, as a message for the user. */
export const getActShare = (actId: Id) => request<string>('/mallmarket/actmarket/share', 'get', { actId })

/** How many draws the user has left. */
export const getActivityUser = (data: { actId: Id }) =>
  request<{ num?: Amount } | null>('/mallmarket/actuser', 'post', data, {
    contentType: 'application/x-www-form-urlencoded; charset=UTF-8',
  })

/** The latest winners, with their prizes. */
export const getHistoryUsers = (query: { actId: Id }) =>
  getWithLoading<{ phone?: string; prizeName?: string }[] | null>('actmarket/carousel', query)

export interface Helper {
  helpUserName?: string
  /** What the help earned, in yuan. */
  amount?: Amount
  createTime?: string
}

/** What friends can do for a prize, and have done. */
export interface PrizeHelp {
  isCanHelp?: Flag
  helpUsers?: Helper[] | null
  redPackPrice?: Amount
}

export interface DrawnPrize extends LotteryPrize {
  /** The user's prize, by which it is claimed. */
  id?: Id
  /** Its slot, counted from 0. */
  sort?: number | string
  /** 0: to be claimed. */
  status?: Flag
  /** The mall coupon of a prize of kind 3. */
  objValue?: Id
  /** The store coupon of a prize of kind 6. */
  couponNo?: string
  /** The points of a red packet, and what they are worth in yuan. */
  realValue?: Amount
  redPacketAmount?: Amount
  advertImg?: string
  actInfoHelpVO?: PrizeHelp | null
  actInfoSubsidyVO?: { subsidyName?: string; subsidyPrice?: Amount } | null
}

/** Makes a draw; every call uses one up. */
export const getPrizeInfo = (actId: Id) => get<DrawnPrize | null>(`actmarket/${segment(actId)}`)

/** One of the user's draws. */
export interface UserDraw {
  id?: Id
  status?: Flag
  drawObjType?: Flag
  drawObjValue?: Id
  couponNo?: string
  prizeName?: string
  createTime?: string
}

export const getUserPrizes = (query: { actId: Id }) => get<UserDraw[] | null>('actmarket/userprizes', query)
export const receivePrize = (query: { id: Id }) => get('actmarket/receive', query)

/** Whether the user can invite friends, and the prize that they can help. */
export interface Invitation extends DrawnPrize {
  isCanInvite?: Flag
  userPrizeId?: Id
  helpVo?: PrizeHelp | null
}

export const getInviteInfo = (query: { actId: Id }) =>
  getWithLoading<Invitation | null>('actmarket/invite', query)

export interface HelpRequest {
  headImgUrl?: string
  nickName?: string
  actName?: string
  actRule?: string
  /** 1: the user can help; 2: they have helped. */
  status?: Flag
  /** "2": the wheel; anything else: the nine-grid. */
  modelType?: Flag
  actId?: Id
}

export const getAssistanceInfo = (query: { userPrizeId: Id }) =>
  get<HelpRequest | null>('acthelpuser/info', query)
/** Helps a friend with a prize. */
export const assistanceAction = (query: { userPrizeId: Id }) => get<unknown>('acthelpuser/help', query)
/** Kept for the map of hot zones: its rounds and prizes. */
export const getActCycle = (query: { id: Id }) =>
  getWithLoading<{ cycles: Fields[]; prizes: Fields[] }>('actmarket/actcycle', query)
/** The red-packet lottery that runs now. `isRafflePop` 1: a pop-up offers it. */
export const getRedPacketPop = () =>
  getWithLoading<{ isRafflePop?: unknown; actId?: Id } | null>('actinfo/pop')

/* Guessing how matches end */

export interface GuessPrize {
  url?: string
  prizeName?: string
}

export interface CompetitionMatch {
  id: Id
  name?: string
  teamA?: { name?: string; img?: string }
  teamB?: { name?: string; img?: string }
  guessEndTime?: string
  matchEndTime?: string
  /** 1: the user may still guess it. */
  isGuess?: number | string
}

export const getCompetitionPrize = () => get<GuessPrize[]>('actprize/match')
export const getCompetitionGame = () =>
  get<{
    matchInfo?: CompetitionMatch | null
    historyMatchs?: CompetitionMatch[]
    followMatchs?: CompetitionMatch[]
  } | null>('match/game')
/** Guesses how a match ends. */
export const getCompetitionBetting = (data: { matchId: Id; supportTeam: Id }) => post('match/betting', data)
/** The tournament's current stage, as `getMyCompetitionList` takes it. */
export const getMyCompetitionType = () => getWithLoading<unknown>('match/currentType')

interface GuessedTeam {
  name?: string
  img?: string
  score?: number | string | null
}

/** 0: no result yet; 1: guessed right; 2: guessed wrong. */
interface GuessOutcome {
  guessResult?: Flag
  /** 1: the right guess has a draw of `marketId` open. */
  isRaffle?: Flag
  marketId?: Id
}

export interface MatchGuess extends GuessOutcome {
  matchStartTime?: string
  matchName?: string
  isEnd?: Flag
  guessDetail?: string
  teamA?: GuessedTeam
  teamB?: GuessedTeam
}

/** The user's guesses of a stage, by day. */
export const getMyCompetitionList = (query: { matchType: Id }) =>
  getWithLoading<Record<string, MatchGuess[] | null> | null>('match/myGuess', query)
/** Kept for telling members on their return how their guesses have turned out. */
export const guessPop = () => getWithLoading<{ isPop?: unknown; myGuess?: Fields } | null>('match/guessPop')

/* Guessing gold medals */

/** `type` "0": from `min` to `max`; "1": more than `max`. */
export interface GoldGuessOption {
  type?: number | string
  min?: number
  max?: number
}

export interface GoldGame {
  id: Id
  lastResultDate?: string
  yesterdayGoldNum?: number | string
  yesterdayGuess?: GoldGuessOption | null
  /** "1" right, "2" wrong; anything else: no result yet. */
  yesterdayIsWin?: string
  matchDate?: string
  guessResultDate?: string
  guessOption?: GoldGuessOption[]
  myGuess?: GoldGuessOption | null
}

export const getGoldGameInfo = () => get<GoldGame | null>('gold/game')
export const getActprizeGameInfo = () => get<GuessPrize[]>('actprize/gold')
/** Guesses the number of gold medals. */
export const getUserGoldGame = (data: { id: Id; guessOption: GoldGuessOption }) => post('gold/guess', data)

export interface GoldMedalGuess extends GuessOutcome {
  matchDate?: string
  goldNum?: number | string | null
  myGuess?: GoldGuessOption | null
}

export const getMyGoldList = () => getWithLoading<GoldMedalGuess[] | null>('gold/myGuess')
/** Kept for a pop-up that shows the result of a guess on the gold medals. */
export const getGoldPopResult = () => getWithLoading<Fields | null>('gold/popResult')

/* Beside the games */

/** `liveConfig` is a JSON text: the dates of the short-video shows with their links. */
export const getTiktokLivingList = () =>
  getWithLoading<{ qrUrl?: string; liveConfig?: string } | null>('tiktokinfo/getOne')

/** A coupon that certain pages announce to the user. Nobody has asked for it, so a failure shows no dialog. */
export const topPop = (query: { triggerType: Id }) =>
  request<OfflineCoupon | null>('/mallapi/scenefeed/pop', 'get', query, { quiet: true })
