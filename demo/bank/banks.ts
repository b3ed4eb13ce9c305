/** The banks by the first six digits of their cards. Any other card is a debit card of the city's bank. */
const BANKS: Record<string, { name: string; isOwn?: boolean; isCredit?: boolean }> = {
  622622: { name: '中国民生银行', isOwn: true },
  622600: { name: '中国民生银行', isOwn: true, isCredit: true },
  621700: { name: '岚城银行' },
  625188: { name: '岚城银行', isCredit: true },
  621226: { name: '江滨银行' },
}

export const bankOf = (cardNumber: string) => BANKS[cardNumber.slice(0, 6)] ?? { name: '岚城银行' }

/** The banks whose cards can pay quickly. */
export const QUICK_PAY_BANKS = [
  { id: '8801', name: '岚城银行', art: 'lancheng', limit: '单笔 5000 元，每日 20000 元' },
  { id: '8802', name: '中国民生银行', art: 'minsheng', limit: '单笔 10000 元，每日 50000 元' },
  { id: '8803', name: '江滨银行', art: 'jiangbin', limit: '单笔 2000 元，每日 5000 元' },
]
