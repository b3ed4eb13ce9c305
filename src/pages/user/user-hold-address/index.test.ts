import { expect, test } from 'vitest'
import { scaleFor } from './scale'
import { useSheet } from './sheet'

test('the map shows the phone together with the nearest point', () => {
  const scales = [0.04, 0.06, 0.5, 3, 300, undefined].map(scaleFor)
  expect(scales).toEqual([19, 18, 14, 12, 5, undefined])
})

test('a drag its way flips the sheet, however short; any other leaves it', () => {
  const sheet = useSheet()
  const drag = (...ys: number[]) => {
    sheet.touchstart(500)
    for (const y of ys) sheet.touchmove(y)
    const during = sheet.marginTop.value
    sheet.touchend()
    return [during, sheet.marginTop.value]
  }
  expect(drag(540)).toEqual([0, 0])
  expect(drag(495)).toEqual([-5, -250])
  expect(drag()).toEqual([-250, -250])
  expect(drag(400)).toEqual([-250, -250])
  expect(drag(600)).toEqual([-150, 0])
  expect(drag(100)).toEqual([-250, -250])
})
