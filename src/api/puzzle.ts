import type { Flag } from './records/design'
import type { Id } from './records/result'
import type { Redemption } from './records/water-tree'
import { requestApi } from './request'

/* The puzzle game of the marketing service. */

export interface PuzzleInfo {
  /** 2: running; 3: ended. */
  status?: Flag
  startTime?: string
  endTime?: string
  ruler?: string
  shareImg?: string
}

export interface PuzzlePrize {
  id: Id
  name?: string
  url?: string
  /** The pictures of its nine pieces, row by row. */
  puzzleJson?: string[] | null
}

export interface PuzzleFragment {
  index: number
  /** How many copies of the piece the user holds. */
  number: number
}

export interface PuzzleGameData {
  puzzleInfo?: PuzzleInfo | null
  puzzlePrizes?: PuzzlePrize[] | null
  puzzleUser?: {
    headImg?: string
    nickName?: string
    /** Pieces and prizes won, today's helps, and today's draws left. */
    puzzleNum?: number
    giftNum?: number
    helpNum?: number
    drawNum?: number
  } | null
  myPuzzles?: { prizeId: Id; puzzleFragments?: PuzzleFragment[] | null }[] | null
  /** "1": greet the user, who came by a friend's link. */
  isHelpBox?: Flag
  /** 3: the visit has not helped the friend. */
  isHelp?: number
}

export interface DrawnPiece {
  puzzleFragment?: { imgUrl?: string } | null
  /** The piece completed a prize, with this picture and record. */
  isWin?: boolean
  prizeImg?: string
  prizeUserId?: Id
}

export interface PuzzleWin {
  id: Id
  prizeImg?: string
  prizeName?: string
  /** 0: to be collected. */
  writeOffStatus?: Flag
  quantity?: number
  drawTime?: string
}

export interface WriteOff {
  /** What the QR code says. */
  qrCode?: string
  puzzlePrize?: Redemption | null
}

export interface HelpSummary {
  /** The most draws that friends can give in a day, and those still open today. */
  drawMaxNum?: number
  availableDrawNum?: number
  puzzleUserVos?: { headImg?: string; nickName?: string; helpDate?: string; helpResult?: string }[] | null
}

const get = <Data>(path: string, query: object) =>
  requestApi<Data>(`/mallmarket/puzzle/${path}`, 'get', query)

/** A `shareUserId` is the code of the friend whose link the user came by. */
export const getPuzzleGame = (query: { id: Id; shareUserId?: string }) =>
  get<PuzzleGameData | null>('game', query)
/** Draws a piece; every call uses a draw up. */
export const getLottery = (query: { id: Id }) => get<DrawnPiece | null>('lotteries', query)
export const getMyPrizes = (query: { id: Id }) => get<PuzzleWin[] | null>('myPrize', query)
/** The code that a prize is handed out for, with time and place. */
export const getPrize = (query: { id: Id }) => get<WriteOff | null>('cash/prize', query)
export const getShareFriends = (query: { id: Id }) => get<HelpSummary | null>('share', query)
