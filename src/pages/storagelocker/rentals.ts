import type { Id } from '@/api/records/result'

/** A rental as the steps on it name it. */
export const lockerTarget = (id: Id) => `locker-order ${id}`

export const doorWords = (box?: string) => `${box ?? ''}号柜门已开，请拿好物品`
