/** The kinds of cards, by the bank's codes. */
const KINDS: Partial<Record<string, string>> = {
  0: '民生借记卡',
  1: '民生信用卡',
  2: '他行借记卡',
  3: '他行信用卡',
}

export const kindOf = (cardType?: string | number) => KINDS[String(cardType)] ?? '储蓄卡'

/** The first and the last four digits. A text that is no card number shows as it is. */
export function maskCard(text: string) {
  const number = text.replace(/\s/g, '')
  return /^\d{9,}$/.test(number) ? `${number.slice(0, 4)} **** **** ${number.slice(-4)}` : text
}
