import { segment } from './parts'
import type { OfflineCoupon } from './records/coupon'
import type { Id } from './records/result'
import { request, requestApi } from './request'

/* Activities of the marketing service. `ok` in its responses says whether a call succeeded. */

type Fields = Record<string, unknown>

const get = <Data>(path: string, query?: object) => requestApi<Data>(`/mallmarket/${path}`, 'get', query)
const getQuietly = <Data>(path: string, query?: object) =>
  requestApi<Data>(`/mallmarket/${path}`, 'get', query, { showLoading: false })
const post = (path: string, data: object) => requestApi(`/mallmarket/${path}`, 'post', data)

/* Lotteries */

export interface Activity {
  actInfo: {
    id?: Id
    /** Where users go on to afterwards: a designer's link. */
    goToUrl?: string
    shareImg?: string
    [field: string]: unknown
  }
  prizeList?: Fields[]
}

export const getActivityInfo = (query: { id: Id }) => get<Activity>('actmarket/actandprize', query)

/** The same for the lottery's web page, without a loading indicator. */
export const getActInfo = (id: Id) => request<Activity>('/mallmarket/actmarket/actandprize', 'get', { id })

/** The reward for sharing an activity, as a message for the user. */
export const getActShare = (actId: Id) => request<string>('/mallmarket/actmarket/share', 'get', { actId })

/** How many draws the user has left. */
export const getActivityUser = (data: { actId: Id }) =>
  requestApi<{ num: number }>('/mallmarket/actuser', 'post', data, {
    showLoading: false,
    contentType: 'application/x-www-form-urlencoded; charset=UTF-8',
  })

export const getHistoryUsers = (query: { actId: Id }) =>
  get<{ phone: string; prizeName: string }[]>('actmarket/carousel', query)

interface DrawnPrize {
  id: Id
  prizeName: string
  /** Its position on the wheel or grid. */
  sort: number
  actInfoHelpVO?: { helpUsers?: unknown[] }
}

/** Makes a draw; every call uses one up. */
export const getPrizeInfo = (actId: Id) => getQuietly<DrawnPrize>(`actmarket/${segment(actId)}`)

export const getUserPrizes = (query: { actId: Id }) => getQuietly<Fields[]>('actmarket/userprizes', query)
export const receivePrize = (query: { id: Id }) => getQuietly('actmarket/receive', query)
export const getInviteInfo = (query: { actId: Id }) => get<{ helpVo?: unknown }>('actmarket/invite', query)
export const getAssistanceInfo = (query: { userPrizeId: Id }) =>
  getQuietly<{ modelType: string; actId: Id }>('acthelpuser/info', query)
export const assistanceAction = (query: { userPrizeId: Id }) => getQuietly<unknown>('acthelpuser/help', query)
export const getActCycle = (query: { id: Id }) =>
  get<{ cycles: Fields[]; prizes: Fields[] }>('actmarket/actcycle', query)
export const getRedPacketPop = () => get<{ isRafflePop?: unknown; actId?: Id } | null>('actinfo/pop')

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

export const getCompetitionPrize = () => getQuietly<GuessPrize[]>('actprize/match')
export const getCompetitionGame = () =>
  getQuietly<{
    matchInfo?: CompetitionMatch | null
    historyMatchs?: CompetitionMatch[]
    followMatchs?: CompetitionMatch[]
  } | null>('match/game')
export const getCompetitionBetting = (data: { matchId: Id; supportTeam: Id }) => post('match/betting', data)
export const getMyCompetitionType = () => get<unknown>('match/currentType')
export const getMyCompetitionList = (query: { matchType: Id }) => get<Fields[]>('match/myGuess', query)
export const guessPop = () => get<{ isPop?: unknown; myGuess?: Fields } | null>('match/guessPop')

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

export const getGoldGameInfo = () => getQuietly<GoldGame | null>('gold/game')
export const getActprizeGameInfo = () => getQuietly<GuessPrize[]>('actprize/gold')
export const getUserGoldGame = (data: { id: Id; guessOption: GoldGuessOption }) => post('gold/guess', data)
export const getMyGoldList = () => get<Fields[]>('gold/myGuess')
export const getGoldPopResult = () => get<Fields | null>('gold/popResult')

/* Beside the games */

/** `liveConfig` is a JSON text: the dates of the short-video shows with their links. */
export const getTiktokLivingList = () =>
  get<{ qrUrl?: string; liveConfig?: string } | null>('tiktokinfo/getOne')

/** A coupon that certain pages announce to the user. */
export const topPop = (query: { triggerType: Id }) =>
  requestApi<OfflineCoupon | null>('/mallapi/scenefeed/pop', 'get', query, { showLoading: false })
