import type { UserPrize } from './prizes'
import type { Id } from './records/result'
import { request, requestApi } from './request'

/* The red-packet rain: the server names the prizes that fall, and the app reports which were opened. */

export interface RainInfo {
  id?: Id
  name?: string
  /** Pictures of the invitation, the title, and a closed and an opened packet. */
  popImg?: string
  topImg?: string
  unclaimedStyleImage?: string
  claimedStyleImage?: string
  gameDurationSeconds?: number | string
  /** 1: packets without a prize hold points between the two bounds; else they are empty. */
  guaranteedPrizeType?: number | string
  guaranteedPrizeMin?: number | string
  guaranteedPrizeMax?: number | string
}

export interface RainPrize {
  name?: string
  prizeDistributionId?: Id
}

export interface RainCatch {
  point: number
  prizeDistributionIds: Id[]
  actId?: Id
}

export interface RainResult {
  winUserPrizes?: UserPrize[] | null
  /** Games left today. */
  remainChance?: number | string
  pageDeviseUrl?: string
  actId?: Id
}

const GAME = '/mallmarket/redpacketrain/game'

/** The prizes that fall in a game. */
export const getlotteries = (query: { id?: Id }) =>
  request<RainPrize[] | null>(`${GAME}/lotteries`, 'get', query)

/** Ends a game, and pays out what the user has caught. */
export const finish = (data: RainCatch) => requestApi<RainResult | null>(`${GAME}/finish`, 'post', data)
