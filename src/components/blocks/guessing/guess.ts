import type { GoldGuessOption } from '@/api/activities'
import { ReportedError } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showModal } from '@/platform/dialogs'
import { dayjs } from '@/utils/date'
import { isOn } from '@/utils/values'

/** Resolves once a guess is stored. A response that is not `ok` is shown and rejects, like any other refusal. */
export async function accepted(call: Promise<ApiResult>) {
  const response = await call
  await unwrap(response)
  if (response.ok) return
  const content = response.msg || '竞猜失败，请稍后再试'
  void showModal({ title: '提示', content, showCancel: false })
  throw new ReportedError(content)
}

export const NOTHING = '— —'

/** "3-5", or an open range such as "5 以上". */
export const rangeText = ({ type, min, max }: GoldGuessOption, { gap = ' ' } = {}) =>
  isOn(type) ? `${max}${gap}以上` : `${min}-${max}`

export const dayText = (date: string | undefined) =>
  date && dayjs(date).isValid() ? dayjs(date).format('MM月DD日') : NOTHING
