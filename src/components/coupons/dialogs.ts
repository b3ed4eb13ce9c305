import { showModal } from '@/platform/dialogs'

/** Announces coupons that the member now holds. Resolves with true for "去使用". */
export const offerUse = (content: string) =>
  showModal({ title: '提示', content, cancelText: '继续领券', confirmText: '去使用' })
