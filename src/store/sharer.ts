import type { Query } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'

/*
 * Where the user came from, kept for this run until they sign out or close a goods page (`useSharerCode`): a purchase is
 * credited to the user who shared the link, and to the block whose goods were tapped.
 */
let sharerUserCode = ''
let sourceModule = ''

/** Called with the options of pages that share links and goods cards open. */
export function saveSharerUserCode(options: Query) {
  sharerUserCode = options.sharer_user_code || sharerUserCode
  sourceModule = options.source_module || sourceModule
}

export const getSharerUserCode = () => sharerUserCode
export const getSourceModule = () => sourceModule

export function removeSharerUserCode() {
  sharerUserCode = sourceModule = ''
}

/** The request data with the sharer's code added, when there is one. */
export const dataAddSharerUserCode = <Data extends object | undefined>(data: Data) =>
  sharerUserCode ? { ...data, sharerUserCode } : data

/** The scene or channel code of the last page that was opened with one. */
export function saveSceneCode(options: Query) {
  const code = options.scene || options.sf
  if (code) writeStorage('scene_code', code)
}
