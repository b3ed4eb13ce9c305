import { imgUrl } from '@/utils/pictures'
import type pictures from './pictures.json'

/** The subject of an empty view by its name in pictures.json, or a picture of the image host by its path. */
export type EmptyPicture = keyof typeof pictures | `${string}/${string}`

export const emptyPicture = (picture: EmptyPicture = 'live/no-data.png') =>
  picture.includes('/') ? imgUrl(picture) : `/static/public/img/empty/${picture}.svg`
