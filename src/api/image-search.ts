import type { GoodsSpu } from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import { requestApi } from './request'
import { uploadRequest } from './uploads'

/** A picture that the user has looked at, or a photo that they have searched with. Only photos have an `id`. */
export interface PictureRecord {
  id?: Id
  date: string
  picUrl: string
}

/** Finds goods by a photo. Resolves with the raw response, whose body is a JSON text. */
export const searchUpload = (filePath: string) =>
  uploadRequest('/mallapi/imageSearch/searchImageByPic', { img: filePath })

/** Finds goods by the URL of a picture. */
export const searchUploads = (data: { picUrl: string }) =>
  requestApi<GoodsSpu[] | null>('/mallapi/imageSearch/searchImageByUrl', 'post', data)

/** The pictures that the user has looked at. */
export const userFoot = (query: PageQuery) =>
  requestApi<Records<PictureRecord> | null>('/mallapi/imageSearch/userFoot', 'get', query)

/** The photos that the user has searched with. */
export const photoRecord = (query: PageQuery) =>
  requestApi<Records<PictureRecord> | null>('/mallapi/imageSearch/photoRecord', 'get', query)

export const deletePic = (data: { ids: Id[] }) => requestApi('/mallapi/imageSearch/remove', 'post', data)
