import { expect, test } from 'vitest'
import { dayWithWeekday } from '../activity/my-gold-medal/day'
import { heldCount, placeOf, withPiece } from './puzzle'

const game = {
  puzzlePrizes: [
    { id: 1, puzzleJson: ['a', 'b'] },
    { id: '2', puzzleJson: ['c', 'd', 'c'] },
  ],
  myPuzzles: [{ prizeId: '1', puzzleFragments: [{ index: 1, number: 2 }] }],
}

test('a drawn piece is found by its picture, and counted in its place', () => {
  expect(placeOf(game, 'c')).toEqual({ prize: 1, prizeId: '2', piece: 0 })
  expect([placeOf(game, 'x'), placeOf(game, undefined), placeOf({}, 'a')]).toEqual([
    undefined,
    undefined,
    undefined,
  ])

  const next = withPiece(withPiece(game, 1, 1), '2', 0)
  expect([heldCount(next, 1, 1), heldCount(next, 2, 0), heldCount(next, 2, 1)]).toEqual([3, 1, 0])
  expect(next.puzzleUser?.puzzleNum).toBe(2)
  expect(heldCount(withPiece({}, 5, 3), 5, 3)).toBe(1)
})

test.each([
  ['2021-08-05', '2021.8.5 星期四'],
  ['2021-08-05 00:00:00', '2021.8.5 星期四'],
  [undefined, '— —'],
  ['soon', '— —'],
])('the day %s reads %s', (date, text) => {
  expect(dayWithWeekday(date)).toBe(text)
})
