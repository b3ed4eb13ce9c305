import type { Query } from '@/platform/pages'
import { getUrlParam } from '@/utils/query'

/** The activity that a link names, and who sent it. */
export interface Entry {
  id?: string
  inviteCode?: string
  shareUserId?: string
}

/** Reads a scanned link (`q`), the code of a poster (`scene`), a plain link (`id`) or a shared card (`shareId`). */
export function entryOf({ q, scene, id, shareId, sharer_user_code: sharer }: Query): Entry {
  if (q)
    return q === 'undefined' ? {} : { id: getUrlParam(q, 'id'), inviteCode: getUrlParam(q, 'inviteCode') }
  if (scene) {
    const [activity, inviter] = scene.split('&')
    return { id: activity, shareUserId: inviter }
  }
  if (Number(id) > 0) return { id }
  return Number(shareId) > 0 ? { id: shareId, shareUserId: sharer } : {}
}

/** The parameters of a load: only those that are set. */
export const loadQuery = ({ id, inviteCode, shareUserId }: Entry): Entry => ({
  ...(Number(id) > 0 && { id }),
  ...(inviteCode && { inviteCode }),
  ...(shareUserId && { shareUserId }),
})
