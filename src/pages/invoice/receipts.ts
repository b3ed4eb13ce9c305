import type { StoreReceipt } from '@/api/invoices'

/** What names a receipt: its number alone may stand on one of another store too. */
export const receiptKey = ({ shmarket, shbillno }: StoreReceipt) => `${shmarket}-${shbillno}`
