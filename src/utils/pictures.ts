import { requestConfig } from '@/config/request-settings'

/** The URL of an image on the image host. */
export const imgUrl = (path: string) => requestConfig.imgUrl + path.replace(/^\//, '')
