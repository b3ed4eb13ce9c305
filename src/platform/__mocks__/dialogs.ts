import { vi } from 'vitest'
import type * as dialogs from '../dialogs'

/** For tests that call `vi.mock('@/platform/dialogs')`: nothing shows, and every question is confirmed. */
export const showModal = vi.fn<typeof dialogs.showModal>(async () => true)
export const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })
export const ask = (content: string) => showModal({ title: '提示', content })
export const confirmStep = (content: string, title?: string) =>
  showModal({ title, content, cancelText: '我再想想', confirmColor: 'var(--red)' })

export const showToast = vi.fn<typeof dialogs.showToast>()
export const showLoading = vi.fn<typeof dialogs.showLoading>()
export const whileAwaited: typeof dialogs.whileAwaited = (task) => task()
export const holdLoading = vi.fn(() => hideLoading)
export const hideLoading = vi.fn<typeof dialogs.hideLoading>()
export const reportMissingFile = vi.fn<typeof dialogs.reportMissingFile>()
export const loadForTap: typeof dialogs.loadForTap = (file) => file
