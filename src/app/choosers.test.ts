// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import type { UserAddress } from '@/api/records/address'
import { useForm } from '@/composables/form'
import { closePage, getCurrentPages, navigateBack, navigateTo } from '@/platform/pages'
import { mount, unmountLast } from '../../tests/mount'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { openChooser, useHandBack } from './choosers'
import { gotoPage } from './goto-page'
import { toPage } from './navigate'

const LIST = '/pages/user/user-address/list/index'
const home = { id: '1', userName: '小禾' } as UserAddress

/** Mounts the part of a chooser that hands its choice back, on the page on top. */
function mountChooser() {
  let handBack!: ReturnType<typeof useHandBack<typeof LIST>>
  mount(
    defineComponent(() => {
      handBack = useHandBack<typeof LIST>()
      return () => h('div')
    }),
  )
  return handBack
}

const paths = () => getCurrentPages().map(({ fullPath }) => fullPath)

beforeEach(standAllPages)
afterEach(unmountLast)

test.each([1, 7, 8, 9, 10])('a choice reaches the page that asked, with %i pages open', (depth) => {
  standAtDepth(depth)
  const before = paths()
  const onChosen = vi.fn()
  openChooser(LIST, { query: { select: 1 }, onChosen })
  const handBack = mountChooser()
  // A page opened by the chooser must not take its place.
  toPage('/pages/micro-page/index')
  expect(paths()).toEqual([...before, `${LIST}?select=1`, '/pages/micro-page/index'])
  navigateBack()

  expect(handBack(home)).toBe(true)
  expect(onChosen.mock.calls).toEqual([[home]])
  expect(paths()).toEqual(before)
})

test('nothing is handed to a page that is gone, or when none had asked', () => {
  standAtDepth(3)
  const onChosen = vi.fn()
  openChooser(LIST, { onChosen })
  const handBack = mountChooser()
  closePage(getCurrentPages()[2])
  expect(handBack(home)).toBe(true)
  expect(onChosen).not.toHaveBeenCalled()
  unmountLast()

  toPage(LIST)
  expect(mountChooser()(home)).toBe(false)
  expect(paths().at(-1)).toBe(LIST)
})

test.each([
  ['toPage', 8, toPage],
  ['toPage', 10, toPage],
  ['gotoPage', 7, gotoPage],
  ['navigateTo', 10, navigateTo],
] as const)('%s at depth %i leaves a form below that the user has begun to fill in', (_name, depth, open) => {
  let form!: { remark: string }
  const opened = () => {
    standAtDepth(depth)
    mount(
      defineComponent(() => {
        form = useForm({ remark: '' })
        return () => null
      }),
    )
  }
  opened()
  open('/pages/article/article-info/index')
  expect(paths()).toHaveLength(depth)
  unmountLast()

  opened()
  form.remark = '放门口'
  open('/pages/article/article-info/index')
  expect(paths()).toHaveLength(depth + 1)
  unmountLast()
})
