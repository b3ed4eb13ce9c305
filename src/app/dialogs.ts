import { watch } from 'vue'
import { hideLoading, showLoading, showModal } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { blockTaps } from '@/platform/taps'

export const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })

/** Resolves with true for "确定". */
export const ask = (content: string) => showModal({ title: '提示', content })

/** Shows this text in place of the request's own "加载中" and blocks taps, for as long as the call runs. */
export async function whileShowing<Result>(text: string, call: Promise<Result>) {
  void showLoading(text)
  const allowTaps = blockTaps()
  // The back key still works, and the page that it uncovers must not stay frozen.
  const stopWatching = watch(topPage, allowTaps)
  try {
    return await call
  } finally {
    stopWatching()
    allowTaps()
    void hideLoading()
  }
}
