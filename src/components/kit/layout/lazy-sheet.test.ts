// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref, type Component } from 'vue'
import { reportMissingFile } from '@/platform/dialogs'
import { mount, settled, unmountLast } from '../../../../tests/mount'
import { lazyDialog, lazyOffer } from './lazy-sheet'

vi.mock('@/platform/dialogs')
afterEach(() => unmountLast())

test.each([
  ['asked for says so', (load: () => Promise<Component>) => lazyDialog('close', load), 1],
  ['offered says nothing', lazyOffer, 0],
])(
  'a dialog whose file is lost closes, and one that was %s; the next time it comes',
  async (_name, lazy, told) => {
    const load = vi.fn(async (): Promise<Component> => () => h('dialog'))
    load.mockRejectedValueOnce(new Error('no connection'))
    const Dialog = lazy(load)
    const isPlaced = ref(true)
    const Host = defineComponent(
      () => () => isPlaced.value && h(Dialog, { onClose: () => (isPlaced.value = false) }),
    )
    vi.mocked(reportMissingFile).mockClear()
    const { root } = mount(Host)
    await settled()
    expect(isPlaced.value).toBe(false)
    expect(reportMissingFile).toHaveBeenCalledTimes(told)

    isPlaced.value = true
    await settled()
    expect(root.querySelector('dialog')).not.toBeNull()
  },
)
