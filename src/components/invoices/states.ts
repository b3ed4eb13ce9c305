import type { Amount } from '@/api/records/result'

const INVOICE_STATES: Record<string, string> = {
  0: '开票中',
  1: '已开票',
  2: '开票失败',
  3: '申请中',
  4: '申请中',
  5: '申请中',
  6: '已红冲',
  8: '红冲中',
  9: '待手动重推',
}

export const invoiceStateText = (status?: Amount | null) => INVOICE_STATES[String(status)] ?? ''
