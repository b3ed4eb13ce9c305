import { requestConfig } from '@/config/request-settings'

const NO_PICTURE = `${requestConfig.imgUrl}live/img/no_pic.png`

/** The image host makes the size that its URL asks for; URLs of other hosts stay as they are. */
function sized(url: string, picture: string, gif = '') {
  if (!url) return NO_PICTURE
  if (!url.startsWith(requestConfig.imgUrl)) return url
  return url + (url.endsWith('gif') ? gif : picture)
}

export const formatImg750 = (url?: string | null) => sized(url ?? '', '-jpg_w750_q70', '-gif_q90_s80')

export const formatImg360 = (url?: string | string[] | null) =>
  sized((Array.isArray(url) ? url[0] : url) ?? '', '-jpg_w360_q90')

/** Hides the fourth to seventh character: 138****8000. */
export function phoneEncryption(phone?: string | number | null) {
  const digits = String(phone ?? '')
  return digits && `${digits.slice(0, 3)}****${digits.slice(7)}`
}

const LONG_CARD = 8
const stars = (card: string) => '*'.repeat(card.length - LONG_CARD)
/** The last, shorter group before the last four is set off too. */
const lastGap = (card: string) => (card.length % 4 === 0 ? '' : ' ')

/** A card number with its first and last four. */
export const bankCard = (card: string) =>
  card && card.length > LONG_CARD
    ? `${card.slice(0, 4)} ${fourNums(stars(card))}${lastGap(card)}${card.slice(-4)}`
    : card

/** A card number with its last four only. */
export const onlyFourBank = (card: string) =>
  card && card.length > LONG_CARD ? stars(card) + lastGap(card) + card.slice(-4) : card

/** A blank after every full group of four. */
export const fourNums = (text: string) => text.replace(/.{4}/gs, '$& ')

/** A fraction with one decimal; whole numbers stay as they are, what is no number gives nothing. */
export function rounding(value: number | string) {
  if (value === '' || Number.isNaN(Number(value))) return ''
  return String(value).includes('.') ? Number(value).toFixed(1) : value
}

export const saleNumFilter = <Value>(value: Value) => value
