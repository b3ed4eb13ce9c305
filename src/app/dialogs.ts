import { hideLoading, showLoading } from '@/platform/dialogs'
import { blockTaps } from '@/platform/taps'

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
