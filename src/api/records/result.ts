/** What every endpoint returns; code 0, as number or text, is success. */
export interface ApiResult<Data = unknown> {
  code: number | string
  msg?: string
  data: Data
  /** Whether the call succeeded. Not every service says so; the marketing service always does. */
  ok?: boolean
}

/** Identifiers have up to 19 digits: keep them as the text that came. */
export type Id = string | number

/** Amounts come as number or text. */
export type Amount = string | number

/** One page of a list. */
export interface Records<Entry> {
  records: Entry[]
  total: number
  current?: number
}

/** Asks for one page of a list. An endpoint adds its own filters: `PageQuery & { shopId?: Id }`. */
export interface PageQuery {
  current?: number
  size?: number
  searchCount?: boolean
  /** Columns to sort by, such as "create_time". */
  ascs?: string
  descs?: string
}
