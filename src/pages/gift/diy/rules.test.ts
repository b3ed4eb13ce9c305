import { describe, expect, test } from 'vitest'
import { cropInfoOf, fitted, frameIn, holdsAnything, pinched, placedFor } from './editor/cropping'
import { makeElement, textFields } from './editor/elements'
import { getElementDisplayBounds, hitTest, hitTestControlPoints, reachesBeyond } from './editor/geometry'
import { countOf, readFaceValue, totalOf } from './lines'

/** Every letter is as wide as the font is high. */
const context = {
  font: '',
  measureText: (text: string) => ({ width: text.length * parseFloat(context.font) }) as TextMetrics,
}

describe('elements on a face', () => {
  const box = (fields: object) =>
    makeElement({ type: 'sticker', x: 100, y: 100, width: 100, height: 20, ...fields })

  test('the topmost one under the finger is touched, inside its turned and scaled box', () => {
    const low = box({})
    const high = box({ rotation: 90 })
    expect(hitTest([low, high], { x: 150, y: 110 }, context)).toBe(high)
    expect(hitTest([low, high], { x: 110, y: 110 }, context)).toBe(low)
    expect(hitTest([low, high], { x: 150, y: 65 }, context)).toBe(high)
    expect(hitTest([{ ...high, visible: false }], { x: 150, y: 110 }, context)).toBeUndefined()
    expect(hitTest([box({ scale: 2 })], { x: 60, y: 110 }, context)).toBeDefined()
    // The frame around it does not count.
    expect(hitTest([low], { x: 150, y: 125 }, context)).toBeUndefined()
  })

  test('the control icons turn with it', () => {
    expect(hitTestControlPoints(box({}), { x: 85, y: 85 }, context)).toBe('delete')
    expect(hitTestControlPoints(box({}), { x: 215, y: 135 }, context)).toBe('resize')
    expect(hitTestControlPoints(box({ rotation: 180 }), { x: 85, y: 85 }, context)).toBe('resize')
    expect(hitTestControlPoints(box({}), { x: 85, y: 135 }, context)).toBeUndefined()
  })

  test('the frame of a text follows its letters at every scale', () => {
    const text = makeElement(textFields({ text: '一二三四五六七八九十', width: 80, height: 30 }))
    expect(getElementDisplayBounds(text, context)).toMatchObject({ elementWidth: 160, width: 190 })
    expect(getElementDisplayBounds({ ...text, scale: 2 }, context)).toMatchObject({
      elementWidth: 320,
      centerX: 90,
    })
    expect(textFields({ text: '你好', fontSize: 20 })).toMatchObject({ width: 30, height: 24 })
    // Upright, it has room beside the edge.
    const face = { width: 200, height: 200 }
    const atEdge = { ...text, x: 140, y: 90 }
    expect(reachesBeyond(atEdge, face, context)).toBe(true)
    expect(reachesBeyond({ ...atEdge, rotation: 90 }, face, context)).toBe(false)
  })
})

describe('cutting a photo to the shape of a card', () => {
  const canvas = { width: 390, height: 700 }

  test.each([
    ['a portrait', { width: 3000, height: 4000 }, 20],
    ['a landscape', { width: 4000, height: 3000 }, 20],
    ['a panorama', { width: 12000, height: 1200 }, 3.9],
  ])('the frame keeps the proportions inside %s', (_name, photo, margin) => {
    const drawn = fitted(photo, canvas)
    const frame = frameIn(drawn, 20)
    expect(frame.width / frame.height).toBeCloseTo(1006 / 640)
    expect(Math.min(frame.x - drawn.x, frame.y - drawn.y)).toBeCloseTo(margin)
  })

  test('pinching keeps the point between the fingers, and ends at a third and at three times', () => {
    const start = { x: 0, y: 0, width: 100, height: 200 }
    const fingers = (distance: number) => [
      { x: 50 - distance / 2, y: 100 },
      { x: 50 + distance / 2, y: 100 },
    ]
    expect(pinched(start, start, fingers(10), fingers(20))).toEqual({
      x: -50,
      y: -100,
      width: 200,
      height: 400,
    })
    expect(pinched(start, start, fingers(10), fingers(90)).width).toBe(300)
    expect(pinched(start, start, fingers(90), fingers(1)).width).toBe(30)
  })

  test('the crop is told in pixels of the photo, and the export shows what the frame shows', () => {
    const photo = { width: 1000, height: 2000 }
    const drawn = { x: 0, y: 0, width: 100, height: 200 }
    const frame = { x: 10, y: 20, width: 50, height: 30 }
    expect(cropInfoOf(frame, drawn, photo)).toEqual({ x: 100, y: 200, width: 500, height: 300 })
    expect(cropInfoOf({ ...frame, x: -20 }, drawn, photo)).toMatchObject({ x: 0, width: 500 })
    expect(cropInfoOf({ ...frame, x: 90 }, drawn, photo)).toMatchObject({ x: 900, width: 100 })
    expect(placedFor({ width: 500, height: 300 }, frame, drawn)).toEqual({
      x: -100,
      y: -200,
      width: 1000,
      height: 2000,
    })
    expect(holdsAnything(frame, drawn)).toBe(true)
    expect(holdsAnything({ ...frame, y: 200 }, drawn)).toBe(false)
  })
})

test('the totals of chosen gifts are exact, and a card has a whole value', () => {
  const lines = [{ quantity: 3, salePrice: 19.9 }, { quantity: 1, salePrice: '0.1' }, { salePrice: 88 }]
  expect(totalOf(lines)).toBe('59.80')
  expect(countOf(lines.map((line, id) => ({ ...line, id, spuId: id, skuId: id })))).toBe(4)
  expect(totalOf([])).toBe('0.00')
  const typed = { '': undefined, 5: undefined, '9.9': undefined, 10: 10, '12.5': 12, 5000: 5000, 6000: 5000 }
  for (const [text, value] of Object.entries(typed)) expect(readFaceValue(text)).toBe(value)
})
