import type { ParkingOrder } from '@/api/parking'
import type { ApiResult } from '@/api/records/result'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { parseJson } from '@/utils/values'

/* Data that one parking page stores for the next. The keys are fixed, so that a URL can't choose what is read. */

type FeeResponse = ApiResult<ParkingOrder | null>

function take<Value extends object>(key: 'parkFee' | 'openEtc') {
  const value = parseJson<Value>(readStorage(key))
  removeStorage(key)
  return value
}

/** Keeps the response to the car-park home's fee query, for the fee page. */
export const keepFeeResponse = (plateNo: string, response: FeeResponse) =>
  writeStorage('parkFee', { plateNo, response })

export function takeFeeResponse(plateNo: string) {
  const kept = take<{ plateNo: string; response: FeeResponse }>('parkFee')
  return kept?.plateNo === plateNo ? kept.response : undefined
}

/** The order for which ETC payment is to be opened. */
export const keepEtcOrder = (order: ParkingOrder) => writeStorage('openEtc', JSON.stringify(order))
export const takeEtcOrder = () => take<ParkingOrder>('openEtc')
