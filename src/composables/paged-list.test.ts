import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { ReportedError } from '@/api/errors'
import { eventually } from '../../tests/eventually'
import { useLoader } from './loader'
import { usePagedList, type ListPage, type PageRequest } from './paged-list'

const rows = (count: number) => Array.from({ length: count }, (_, index) => ({ id: index + 1 }))
const pageOf = <Row>(all: Row[], { current, size }: PageRequest) =>
  all.slice((current - 1) * size, current * size)
const DEMAND = { loadOn: 'demand', size: 3 } as const

/** A fetcher whose responses the test gives, in any order. */
function deferred<Result>() {
  const calls: { resolve: (result: Result) => void; reject: (error: unknown) => void }[] = []
  return { calls, fetch: () => new Promise<Result>((resolve, reject) => calls.push({ resolve, reject })) }
}

describe('usePagedList', () => {
  test.each<[string, ListPage<object> | object[] | null, string]>([
    ['a full page', { records: rows(3) }, 'more'],
    ['an uncounted full page', { records: rows(3), total: 0 }, 'more'],
    ['a short page', rows(2), 'ended'],
    ['the whole total', { records: rows(3), total: '3' }, 'ended'],
    ['the last of its page count', { records: rows(3), pageCount: 1 }, 'ended'],
    ['a short page before its page count', { records: rows(1), pageCount: 2 }, 'more'],
    ['a short page of a feed', { records: rows(1), hasMore: true }, 'more'],
    ['no list', { records: null }, 'ended'],
    ['no data', null, 'ended'],
  ])('after %s it is "%s"', async (_name, response, state) => {
    const list = usePagedList(async () => response, DEMAND)
    await list.refresh()
    expect(list.state).toBe(state)
  })

  test.each([
    ['with ids', rows(8)],
    ['without ids', rows(8).map(({ id }) => ({ name: id }))],
  ])('removing entries %s neither skips nor doubles the others', async (_name, all: object[]) => {
    const list = usePagedList(async (page) => pageOf(all, page), DEMAND)
    await list.refresh()
    for (let turn = 0; turn < 2; turn++) {
      list.remove(all.splice(1, 1)[0])
      await list.more()
    }
    while (list.state === 'more') await list.more()
    expect(list.entries).toEqual(all)
  })

  test('an entry that stays on screen but has left the server does not make the next page skip one', async () => {
    const all = rows(8)
    const list = usePagedList(async (page) => pageOf(all, page), DEMAND)
    await list.refresh()
    all.shift()
    list.stepBack()
    while (list.state === 'more') await list.more()
    expect(list.entries).toEqual(rows(8))
  })

  test('hidden entries count for paging, and an update finds its entry by id', async () => {
    const all = rows(4).map((row) => ({ ...row, read: false }))
    const list = usePagedList(async (page) => pageOf(all, page), { ...DEMAND, filter: ({ id }) => id > 3 })
    await list.refresh()
    expect([list.state, list.isEmpty]).toEqual(['more', false])
    await list.more()
    list.update({ ...all[3] }, { read: true })
    expect(list.entries).toEqual([{ id: 4, read: true }])
  })

  test('a failed page is asked for again, and a failed refresh keeps the entries', async () => {
    const asked: number[] = []
    const list = usePagedList(async (page) => {
      if ([2, 4].includes(asked.push(page.current))) throw new ReportedError('down')
      return pageOf(rows(9), page)
    }, DEMAND)
    for (const step of [list.refresh, list.more, list.more, list.refresh]) await step()
    expect([list.state, list.entries.length]).toEqual(['failed', 6])
    await list.more()
    expect([asked, list.entries.length]).toEqual([[1, 2, 2, 1, 1], 3])
  })

  test('a server that gives the same page for every number is not asked in haste', async () => {
    vi.useFakeTimers()
    onTestFinished(() => void vi.useRealTimers())
    const fetch = vi.fn(async () => rows(3))
    const list = usePagedList(fetch, DEMAND)
    /** As the end of the list does for as long as it is in sight. */
    async function goOn() {
      while (fetch.mock.calls.length < 99) await list.more()
    }
    await list.refresh()
    void goOn()
    await vi.advanceTimersByTimeAsync(5000)
    expect(fetch.mock.calls.length).toBeLessThan(9)
    expect(list.entries).toEqual(rows(3))
  })

  test('a response that was on its way during a change is asked for again', async () => {
    const { calls, fetch } = deferred<object[]>()
    const list = usePagedList<{ id: number; state?: string }>(
      fetch as () => Promise<{ id: number }[]>,
      DEMAND,
    )
    const first = list.refresh()
    calls[0].resolve(rows(2))
    await first
    const second = list.refresh()
    list.update({ id: 1 }, { state: 'closed' })
    calls[1].resolve(rows(2))
    await eventually(() => expect(calls).toHaveLength(3))
    expect(list.entries[0].state).toBe('closed')
    calls[2].resolve([{ id: 1, state: 'closed' }])
    await second
    expect(list.entries).toEqual([{ id: 1, state: 'closed' }])
  })

  test('an entry that is changed while a further page loads stays changed', async () => {
    const { calls, fetch } = deferred<{ id: number; state?: string }[]>()
    const list = usePagedList(fetch, DEMAND)
    const first = list.refresh()
    calls[0].resolve(rows(3))
    await first
    const second = list.more()
    list.update({ id: 1 }, { state: 'closed' })
    calls[1].resolve([{ id: 4 }])
    await second
    expect(list.entries).toEqual([{ id: 1, state: 'closed' }, { id: 2 }, { id: 3 }, { id: 4 }])
  })

  test('the response to an older choice is dropped; a bug surfaces', async () => {
    const { calls, fetch } = deferred<object[]>()
    const tab = ref(1)
    const list = usePagedList(fetch, { ...DEMAND, restartOn: tab })
    const first = list.refresh()
    tab.value = 2
    await nextTick()
    calls[1].resolve(rows(1))
    calls[0].resolve(rows(3))
    await first
    expect(list.entries).toEqual(rows(1))

    const broken = list.restart()
    calls[2].reject(new TypeError('bug'))
    await expect(broken).rejects.toThrow('bug')
    expect(list.state).toBe('failed')
  })
})

describe('useLoader', () => {
  test('it fails, finds nothing, gets its record, and keeps that through a failed reload', async () => {
    const responses = [new ReportedError('down'), null, 'record', new ReportedError('down')]
    const loader = useLoader(async () => {
      const response = responses.shift()
      if (response instanceof Error) throw response
      return response
    }, DEMAND)
    const seen = []
    while (responses.length) seen.push(await loader.reload().then(() => [loader.state, loader.data]))
    expect(seen).toEqual([
      ['failed', undefined],
      ['missing', undefined],
      ['ready', 'record'],
      ['ready', 'record'],
    ])
  })

  test('it drops a response that is overtaken, or arrives after its component has gone', async () => {
    const { calls, fetch } = deferred<string>()
    const loaded: string[] = []
    const scope = effectScope()
    const loader = scope.run(() => useLoader(fetch, { ...DEMAND, onLoaded: (data) => loaded.push(data) }))!
    const loads = [loader.reload(), loader.restart()]
    calls[1].resolve('new')
    calls[0].resolve('old')
    await Promise.all(loads)

    const changed = loader.reload()
    loader.data = 'changed'
    calls[2].resolve('older')
    await eventually(() => expect(calls).toHaveLength(4))
    expect(loader.data).toBe('changed')
    calls[3].resolve('newer')
    await changed

    const late = loader.reload()
    scope.stop()
    calls[4].resolve('late')
    await late
    expect([loader.data, loaded]).toEqual(['newer', ['new', 'newer']])
  })
})
