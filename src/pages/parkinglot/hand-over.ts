import type { ParkingOrder } from '@/api/parking'
import type { ApiResult } from '@/api/records/result'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { parseJson } from '@/utils/values'

/* What one parking page leaves for the next. The keys are fixed: an address must not choose what is read or removed. */

type FeeResponse = ApiResult<ParkingOrder | null>

function take<Value extends object>(key: 'parkFee' | 'openEtc') {
  const value = parseJson<Value>(readStorage(key))
  removeStorage(key)
  return value
}

/** The car-park home has asked what a car owes. */
export const keepFeeResponse = (plateNo: string, response: FeeResponse) =>
  writeStorage('parkFee', { plateNo, response })

export function takeFeeResponse(plateNo: string) {
  const kept = take<{ plateNo: string; response: FeeResponse }>('parkFee')
  return kept?.plateNo === plateNo ? kept.response : undefined
}

/** The order for which ETC payment is to be opened. */
export const keepEtcOrder = (order: ParkingOrder) => writeStorage('openEtc', JSON.stringify(order))
export const takeEtcOrder = () => take<ParkingOrder>('openEtc')
