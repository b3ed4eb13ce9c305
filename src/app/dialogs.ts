import { hideLoading, showLoading, showModal } from '@/platform/dialogs'
import { blockTaps } from '@/platform/taps'

export const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })

/** Resolves with true for "确定". */
export const ask = (content: string) => showModal({ title: '提示', content })

/** Asks before a step that can't be undone. */
export const confirmStep = (content: string) =>
  showModal({ content, cancelText: '我再想想', confirmColor: 'var(--red)' })

/** Shows this text in place of the request's own "加载中" and blocks taps on the page, for as long as the call runs. */
export async function whileShowing<Result>(text: string, call: Promise<Result>) {
  void showLoading(text)
  const allowTaps = blockTaps()
  try {
    return await call
  } finally {
    allowTaps()
    void hideLoading()
  }
}
