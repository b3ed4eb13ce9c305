import { expect, test, vi } from 'vitest'
import { withHeadStart } from './ahead'
import { ReportedError } from './errors'

test("a page takes over what was sent for it, and nothing is sent ahead of a page's later requests", async () => {
  const sent: number[] = []
  const responses = [new ReportedError('offline'), 'first', 'second']
  const goods = withHeadStart(async ([id]: [number]) => {
    sent.push(id)
    const response = responses.shift()
    if (response instanceof Error) throw response
    return response
  })

  // The early request fails quietly, so the page sends it again.
  void goods.sendAhead([7], { quiet: true }).catch(() => {})
  expect(await goods.send([7])).toBe('first')
  expect(sent).toEqual([7, 7])

  // The theme arrives late, when the page has already sent its own request.
  expect(await goods.sendAhead([7])).toBeUndefined()
  expect(await goods.send([7])).toBe('second')
  expect(sent).toEqual([7, 7, 7])
})

test('a page does not ask again for what has failed with a dialog', async () => {
  const send = vi.fn().mockRejectedValue(new ReportedError('库存不足'))
  const goods = withHeadStart<[number], string>(send)
  goods.sendAhead([7]).catch(() => {})
  await expect(goods.send([7])).rejects.toThrow('库存不足')
  expect(send).toHaveBeenCalledOnce()
})
