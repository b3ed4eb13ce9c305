import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { nextTick, type Component } from 'vue'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { $EventBus } from '@/store/event-bus'
import { pageOf } from '../../../demo/paging'
import { useBackend } from '../../../tests/backend'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import AddressList from './AddressList.vue'
import { editedAddress } from './hand-over'
import TakeAddressList from './TakeAddressList.vue'

vi.mock('@/platform/dialogs')

const PAGE = '/mallapi/useraddress/page'
const chosen = vi.fn()

/** Mounts a list; `tap` taps the first element with an id, or one further down. */
async function show(component: Component, props = {}) {
  const { root } = mount(component, { ...props, onSelectAddress: chosen })
  await settled()
  const tap = async (id: string, index = 0) => {
    root.querySelectorAll<HTMLElement>(`#${id}`)[index].click()
    await settled()
  }
  return { root, tap }
}

const lastChoice = () => chosen.mock.lastCall

const address = (id: string, isDefault = '0') => ({ id, userName: '小禾', detailInfo: `${id} 号`, isDefault })

beforeEach(() => {
  chosen.mockClear()
  standAllPages()
  reLaunch('/pages/home/index')
})
afterEach(unmountLast)

test('the panel always knows the chosen address: at first, after a tap, and when it was deleted', async () => {
  useBackend({ [PAGE]: { code: 0, data: { records: [address('a'), address('b')], total: 2 } } })
  const { root, tap } = await show(AddressList)
  expect(lastChoice()).toEqual([address('a'), 'user'])
  await tap('selectAddress', 1)
  expect(lastChoice()).toEqual([address('b'), 'user'])

  await tap('toggleManage')
  await tap('deleteAddress', 1)
  expect(lastChoice()).toEqual([address('a'), 'user'])
  await tap('deleteAddress')
  expect(lastChoice()).toEqual([{}, 'user'])
  expect(root.textContent).toContain('暂无可选收货地址，请先新增')

  // The first one was just saved, and is on its way.
  $EventBus.emit('updateAddress')
  await nextTick()
  expect(root.textContent).toContain('加载中')
})

test('an address stays chosen wherever it stands in a long list', async () => {
  const records = Array.from({ length: 85 }, (_, index) => address(String(index)))
  useBackend({ [PAGE]: ({ query }) => ({ code: 0, data: pageOf(records, query) }) })
  await show(AddressList, { heldId: '84' })
  expect(lastChoice()).toEqual([address('84'), 'user'])
})

test('an address that was deleted on another phone leaves the list when it is to be deleted here', async () => {
  const records = [address('a'), address('b')]
  useBackend({
    [PAGE]: () => ({ code: 0, data: { records, total: 2 } }),
    '/mallapi/useraddress/b': { code: 90001, msg: '地址不存在' },
  })
  const { root, tap } = await show(AddressList)
  records.pop()
  await tap('toggleManage')
  await tap('deleteAddress', 1)
  await vi.waitFor(() => expect(root.textContent).not.toContain('b 号'))
  expect(lastChoice()).toEqual([address('a'), 'user'])
})

test('editing keeps the choice, and a new address is chosen wherever it stands', async () => {
  const records = [address('a'), address('b')]
  const sent = useBackend({ [PAGE]: () => ({ code: 0, data: { records, total: 2 } }) })
  const { tap } = await show(AddressList)
  expect(sent[0].query).toEqual({ current: '1', size: '40', ascs: '', descs: '' })
  await tap('selectAddress', 1)
  await tap('editAddress', 0)
  const formOptions = () => getCurrentPages().at(-1)!.options
  expect(formOptions().isNotify).toBe('1')
  expect(editedAddress(formOptions().address)).toEqual(address('a'))
  $EventBus.emit('updateAddress')
  await settled()
  expect(lastChoice()).toEqual([address('b'), 'user'])

  await tap('addAddress')
  expect(editedAddress(formOptions().address)).toBeUndefined()
  records.push(address('c'))
  $EventBus.emit('updateAddress')
  await settled()
  expect(lastChoice()).toEqual([address('c'), 'user'])
  expect(sent).toHaveLength(3)
})

test('a default that was not saved stays where it was', async () => {
  let saved: object = { code: 90002, msg: '系统繁忙' }
  useBackend({
    [PAGE]: { code: 0, data: { records: [address('a', '1'), address('b')], total: 2 } },
    '/mallapi/useraddress': () => saved,
  })
  const { root, tap } = await show(AddressList)
  const defaults = () =>
    [...root.querySelectorAll('#setDefault')].map((row) => row.querySelector('.on') !== null)
  await tap('toggleManage')
  await tap('setDefault', 1)
  expect(defaults()).toEqual([true, false])
  saved = { code: 0 }
  await tap('setDefault', 1)
  expect(defaults()).toEqual([false, true])
})

test('the pickup point nearest to the phone is chosen; without a position the first', async () => {
  const points = [
    { id: '1601000000000000001', shopName: '总店', detailInfo: '1', latitude: 30, longitude: 120 },
    { id: '1601000000000000002', shopName: '分店', detailInfo: '2', latitude: 31, longitude: 121 },
  ]
  useBackend({ '/mallapi/shoptakeaddress/getTaskAddr': () => ({ code: 0, data: points }) })
  await show(TakeAddressList, { shopId: '301', latitude: '30.9', longitude: '121' })
  expect(lastChoice()).toMatchObject([{ shopName: '分店' }, 'shop'])
  unmountLast()

  const { tap } = await show(TakeAddressList, { shopId: '301' })
  expect(lastChoice()).toMatchObject([{ shopName: '总店' }, 'shop'])
  await tap('selectAddress', 1)
  expect(lastChoice()).toMatchObject([{ shopName: '分店' }, 'shop'])
})

test('a shop without pickup points says so and chooses none', async () => {
  useBackend()
  const { root } = await show(TakeAddressList, { shopId: '301' })
  expect(root.textContent).toContain('该店铺没配自提地址')
  expect(chosen).not.toHaveBeenCalled()
})
