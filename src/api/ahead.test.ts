import { expect, test } from 'vitest'
import { withHeadStart } from './ahead'

test("a page takes over what was sent for it, and nothing is sent ahead of a page's later requests", async () => {
  const sent: number[] = []
  const responses: (string | undefined)[] = [undefined, 'first', 'second']
  const goods = withHeadStart(async ([id]: [number]) => {
    sent.push(id)
    return responses.shift()
  })

  // It fails silently, so the page asks again.
  void goods.sendAhead([7])
  expect(await goods.send([7])).toBe('first')
  expect(sent).toEqual([7, 7])

  // The theme comes late, when the page stands.
  expect(await goods.sendAhead([7])).toBeUndefined()
  expect(await goods.send([7])).toBe('second')
  expect(sent).toEqual([7, 7, 7])
})
