import type { WaterPrize } from './prizes'
import type { Id } from './records/result'
import { requestApi } from './request'

/* The growth game of the marketing service. */

/** Opens a blind box that the user has won; every call opens one. */
export const openBlindBoxApi = (query: { actId?: Id; waterInfoId?: Id; prizeId?: Id }) =>
  requestApi<WaterPrize | null>('/mallmarket/water/blindBox', 'get', query)
