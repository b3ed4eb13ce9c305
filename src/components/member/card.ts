import { getCardList, type MemberCard } from '@/api/account'
import { unwrap } from '@/api/request'
import { parseJson } from '@/utils/values'

/** The next till may refuse codes that are older than this, in ms, or that have been charged. */
export const FRESH = 60_000

/** The member's first card; undefined when the list is missing, damaged or holds no code. */
export async function cardInfoGet() {
  const cards = parseJson<{ vipCardMessageList?: (MemberCard | null)[] }>(await unwrap(getCardList()))
  const card = cards?.vipCardMessageList?.[0]
  return card?.qrcode || card?.barcode ? card : undefined
}
