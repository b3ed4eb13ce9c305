import { asksForLogin, ReportedError } from '@/api/errors'
import { searchUpload, searchUploads, type PictureRecord } from '@/api/image-search'
import { succeeded } from '@/api/parts'
import type { GoodsSpu } from '@/api/records/goods'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showLoading, showToast } from '@/platform/dialogs'
import { lighterPicture } from '@/platform/files'
import { listOf, parseJson } from '@/utils/values'

const NO_CONNECTION = '网络连接错误'

async function searchByFile(filePath: string) {
  const response = await searchUpload(await lighterPicture(filePath)).catch((error: unknown) => {
    if (asksForLogin(error)) throw error
  })
  const result =
    response?.statusCode === 200 ? parseJson<ApiResult<GoodsSpu[] | null>>(response.data) : undefined
  if (succeeded(result)) return result.data
  void showToast(result?.msg || NO_CONNECTION)
  // If the server refuses a picture, it has found nothing. Without a response, another try may still find something.
  if (!result) throw new ReportedError(NO_CONNECTION)
  return []
}

/** The goods that look like a picture: a file of the phone, or one from the history that the server has already. */
export async function searchByPicture(picture: string, source: 'file' | 'history') {
  const search = source === 'history' ? unwrap(searchUploads({ picUrl: picture })) : searchByFile(picture)
  // Replaces the request's own loading text, and disappears with it.
  void showLoading('查询中')
  return listOf(await search)
}

/** The records by day, in the order in which the days first occur. */
export function byDay(records?: PictureRecord[] | null) {
  const pictures = listOf(records).filter(({ picUrl }) => picUrl)
  const days = new Set(pictures.map(({ date }) => date))
  return [...days].map((date) => ({ date, pictures: pictures.filter((picture) => picture.date === date) }))
}
