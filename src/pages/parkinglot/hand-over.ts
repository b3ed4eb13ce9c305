import type { ParkingOrder } from '@/api/parking'
import type { ApiResult } from '@/api/records/result'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { parseJson } from '@/utils/values'

/* What one parking page leaves for the next. The keys are fixed: an address must not choose what is read or removed. */

type FeeAnswer = ApiResult<ParkingOrder | null>

const FEE = 'parkFee'
const ETC_ORDER = 'openEtc'

function take<Value extends object>(key: string) {
  const value = parseJson<Value>(readStorage(key))
  removeStorage(key)
  return value
}

/** The car-park home has asked what a car owes. */
export const keepFeeAnswer = (plateNo: string, answer: FeeAnswer) => writeStorage(FEE, { plateNo, answer })

export function takeFeeAnswer(plateNo: string) {
  const kept = take<{ plateNo: string; answer: FeeAnswer }>(FEE)
  return kept?.plateNo === plateNo ? kept.answer : undefined
}

/** The order for which ETC payment is to be opened. */
export const keepEtcOrder = (order: ParkingOrder) => writeStorage(ETC_ORDER, JSON.stringify(order))
export const takeEtcOrder = () => take<ParkingOrder>(ETC_ORDER)
