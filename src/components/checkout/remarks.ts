import { reactive } from 'vue'
import type { Id } from '@/api/records/result'
import { keepDraft } from '@/composables/drafts'
import { readStorage } from '@/platform/storage'

/** Passed by a school's WeChat mini program when it opens the app. */
export interface Student {
  gender?: string
  name?: string
  student_id?: string
  parent_contact?: string
}

/** By shop. */
export type Remarks = Record<string, string | undefined>

/** What the buyer types for the shops: a draft. */
export function useRemarks() {
  const remarks = reactive<Remarks>({})
  keepDraft(
    'remarks',
    () => (Object.values(remarks).some(Boolean) ? { ...remarks } : undefined),
    (draft) => Object.assign(remarks, draft),
  )
  return remarks
}

/** The remarks of an order's shops as they are sent: what the buyer typed, and for a student who it is for. */
export function buyerMessage(remarks: Remarks, shopIds: Id[], { alwaysSpaced = false } = {}): Remarks {
  const { gender = '', name, student_id = '', parent_contact = '' } = readStorage('school_user_info') ?? {}
  const isStudent = Boolean(name) && name !== 'undefined'
  const note = `性别:${gender};姓名:${name};学生Id:${student_id};联系方式:${parent_contact}`

  const messages = shopIds.map((shopId) => {
    const typed = remarks[shopId] ?? ''
    if (!isStudent || typed.includes('学生Id')) return [shopId, typed]
    return [shopId, typed || alwaysSpaced ? `${typed} ${note}` : note]
  })
  return Object.fromEntries(messages.filter(([, message]) => message)) as Remarks
}
