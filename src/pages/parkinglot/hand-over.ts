import type { ParkingOrder } from '@/api/parking'
import type { ApiResult } from '@/api/records/result'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { parseJson } from '@/utils/values'

/* What one parking page leaves for the next. The keys are fixed: an address must not choose what is read or removed. */

type FeeAnswer = ApiResult<ParkingOrder | null>

function take<Value extends object>(key: 'parkFee' | 'openEtc') {
  const value = parseJson<Value>(readStorage(key))
  removeStorage(key)
  return value
}

/** The car-park home has asked what a car owes. */
export const keepFeeAnswer = (plateNo: string, answer: FeeAnswer) =>
  writeStorage('parkFee', { plateNo, answer })

export function takeFeeAnswer(plateNo: string) {
  const kept = take<{ plateNo: string; answer: FeeAnswer }>('parkFee')
  return kept?.plateNo === plateNo ? kept.answer : undefined
}

/** The order for which ETC payment is to be opened. */
export const keepEtcOrder = (order: ParkingOrder) => writeStorage('openEtc', JSON.stringify(order))
export const takeEtcOrder = () => take<ParkingOrder>('openEtc')
