import { computed, ref, shallowRef } from 'vue'
import { ReportedError } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { getLottery as drawPiece, getPuzzleGame, type DrawnPiece, type PuzzleGameData } from '@/api/puzzle'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { loopUser } from '@/app/session'
import { drawnBy } from '@/components/games/drawn'
import { useLoader } from '@/composables/loader'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { onShow } from '@/platform/pages'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { hasAmount } from '@/utils/money'
import { isOn, listOf, numberOf } from '@/utils/values'

export const RUNNING = 2
export const ENDED = 3

/** How many copies of a piece the user holds. */
export const heldCount = (game: PuzzleGameData, prizeId: Id, index: number) =>
  listOf(
    listOf(game.myPuzzles).find((held) => String(held.prizeId) === String(prizeId))?.puzzleFragments,
  ).find((fragment) => Number(fragment.index) === index)?.number ?? 0

/** The place of a drawn piece: the first prize whose picture it belongs to. */
export function placeOf(game: PuzzleGameData, imgUrl: string | undefined) {
  const prizes = listOf(game.puzzlePrizes)
  const prize = prizes.findIndex(({ puzzleJson }) => imgUrl && listOf(puzzleJson).includes(imgUrl))
  return prize < 0
    ? undefined
    : { prize, prizeId: prizes[prize].id, piece: listOf(prizes[prize].puzzleJson).indexOf(imgUrl!) }
}

/** The game with one more copy of a piece. */
export function withPiece(game: PuzzleGameData, prizeId: Id, index: number): PuzzleGameData {
  const held = listOf(game.myPuzzles)
  const isPrize = (entry: { prizeId: Id }) => String(entry.prizeId) === String(prizeId)
  const own = held.find(isPrize) ?? { prizeId }
  const others = listOf(own.puzzleFragments).filter((fragment) => Number(fragment.index) !== index)
  const puzzleFragments = [...others, { index, number: heldCount(game, prizeId, index) + 1 }]
  return {
    ...game,
    puzzleUser: { ...game.puzzleUser, puzzleNum: numberOf(game.puzzleUser?.puzzleNum) + 1 },
    myPuzzles: [...held.filter((entry) => !isPrize(entry)), { ...own, puzzleFragments }],
  }
}

/** What a draw changes. */
const holdingsOf = (game?: PuzzleGameData | null) => ({
  puzzleUser: game?.puzzleUser,
  myPuzzles: game?.myPuzzles,
})

/** Finds the piece of a draw whose response was lost, by comparing the game before and after it. */
export function pieceBetween(before: PuzzleGameData, now: PuzzleGameData): DrawnPiece | undefined {
  for (const { id, url, puzzleJson } of listOf(now.puzzlePrizes)) {
    const piece = listOf(puzzleJson).findIndex(
      (_url, index) => heldCount(now, id, index) > heldCount(before, id, index),
    )
    if (piece < 0) continue
    const isWin = numberOf(now.puzzleUser?.giftNum) > numberOf(before.puzzleUser?.giftNum)
    return { puzzleFragment: { imgUrl: puzzleJson![piece] }, isWin, prizeImg: url }
  }
  return undefined
}

/** The user's record. Guests have been sent to sign in by then. */
const knownUser = () =>
  loopUser().catch(() => {
    throw new ReportedError('请先登录')
  })

/** The puzzle of one activity: its game and its draws. */
export function usePuzzle(id: string, inviterId: string) {
  /** The description comes first, until the user holds a piece. */
  const page = ref<'description' | 'game'>('description')
  const enablingVisible = ref(false)
  let hasGreeted = false

  function arrived({ puzzleInfo, puzzleUser, isHelpBox }: PuzzleGameData) {
    const isPlaying = Number(puzzleInfo?.status) === RUNNING && numberOf(puzzleUser?.puzzleNum) > 0
    page.value = isPlaying ? 'game' : 'description'
    if (isOn(isHelpBox) && !hasGreeted) enablingVisible.value = true
    hasGreeted = true
  }

  const fetchGame = () => getPuzzleGame({ id, ...(inviterId && { shareUserId: inviterId }) })
  const game = useLoader(
    async () => {
      if (!getUserInfo()) await knownUser()
      const response = await fetchGame()
      if (!succeeded(response) || response.data) return unwrap(response)
      // The game has not begun yet, which is not a failure.
      void showToast(response.msg || '获取数据失败')
      return undefined
    },
    { onLoaded: arrived },
  )

  const pullOutData = shallowRef<DrawnPiece>()
  // Friends who have helped meanwhile have added draws, and so has a new day.
  // A drawn piece is counted only when the user takes it.
  onShow(() => void (game.state !== 'loading' && !pullOutData.value && game.reload()))
  /** How often the user may still draw today. For a newcomer the service has no figure, and decides at the draw. */
  const drawNum = computed(() => {
    const left = game.data?.puzzleUser?.drawNum
    return hasAmount(left) ? Number(left) : Infinity
  })

  const {
    submit: drawOnce,
    busy: raffleLoading,
    unclear,
  } = useStep({
    on: targets.puzzle(id),
    note: () => holdingsOf(game.data),
    // Another phone may have drawn since the game was read for the screen.
    before: async () => holdingsOf(await unwrap(fetchGame())),
    send: () => drawnBy(drawPiece({ id })),
    async find({ note: shown, before = shown }) {
      const now = await unwrap(fetchGame())
      if (!now) return undefined
      const drawn = pieceBetween(before, now)
      // A piece that was found after a lost response is also counted only when the user takes it.
      if (!drawn) game.data = now
      return drawn
    },
    said: '抽到了一块拼图',
    done: (drawn) => (pullOutData.value = drawn),
  })

  function draw() {
    if (pullOutData.value || raffleLoading.value) return
    if (drawNum.value <= 0 && !unclear.value) return void showToast('今日抽奖次数已用完')
    page.value = 'game'
    void drawOnce()
  }

  return { game, page, enablingVisible, pullOutData, drawNum, draw, raffleLoading }
}
