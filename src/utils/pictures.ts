import { appConfig } from '@/config/settings'

/** The URL of an image on the image host. */
export const imgUrl = (path: string) => appConfig.imgUrl + path.replace(/^\//, '')
