/**
 * What every endpoint returns. Some refusals resolve too, so its data can be read only after `succeeded(response)`, or by
 * `unwrap`.
 */
export type ApiResult<Data = unknown> = Success<Data> | Refusal

export interface Success<Data = unknown> {
  /** 0, as number or text. */
  code: number | string
  msg?: string
  data: Data
  /** Whether the call succeeded. Not every service says so; the marketing service always does. */
  ok?: boolean
}

/** Some have data of their own, such as a reason. Who means to read that asks `'data' in response`. */
export interface Refusal {
  code: number | string
  msg?: string
  ok?: false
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
