import { isNative } from '@/platform/native'
import { topPage } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { system } from '@/platform/system'
import { store } from '@/store/store'
import type { RecordKey, StoredRecord } from '@/store/stored-records'

export const isIOS = () => system.platform === 'ios'

/**
 * Kept for a build as a WeChat mini program: which profile prompt WeChat's library has. 1 is the newest, 2 and 3 are
 * older; undefined where that is not known.
 */
export function getversion(): 1 | 2 | 3 | undefined {
  const version = Number(system.SDKVersion.replaceAll('.', '') || NaN)
  if (version >= 2212) return 1
  if (version >= 2104 && version <= 2210) return 2
  return version < 295 ? 3 : undefined
}

/** How analytics calls the kind of app that this is. */
export function getPlatformType() {
  if (!isNative) return 'H5'
  return isIOS() ? 'iOS' : 'Android'
}

/** Kept for pages that come from the older app, as is `setStorage`. Their mode is always 2: without a time limit. */
export const getStorage = (_mode: number, key: RecordKey) => readStorage(key)
export const setStorage = <Key extends RecordKey>(value: StoredRecord<Key>, key: Key) =>
  writeStorage(key, value)

/** Turns a length from data (750 units to the window's width) into a CSS length. */
export const rpx = (length: number | string) => `calc(${Number(length) || 0} * var(--rpx))`
/** As `rpx`, for a length written as text: "24rpx" is converted, any other unit stays. */
export const lengthOf = (text: string) =>
  text.replace(/(-?[\d.]+)rpx/g, (_text, length: string) => rpx(length))
/** `--phone-rpx` of tokens.css at its largest. */
const LARGEST_RPX = 0.6

/** Turns a length (750 units to the window's width) into px, for canvases and scroll positions on the given page. */
export function rpx2px(length: number, page = topPage.value) {
  const scaled = store.windowWidth / 750
  return length * (page?.settings.layout === 'scaled' ? scaled : Math.min(scaled, LARGEST_RPX))
}
