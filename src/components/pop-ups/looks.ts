import { themeStyles } from '@/store/global-data'
import { imgUrl } from '@/utils/pictures'

export const CLOSE_PICTURE = imgUrl('1/material/c6a0de8e-7360-4fb2-837e-b48dbd0787eb.png')

/** A picture or colour of the theme, or the fallback where the theme has none. */
export const themed = (key: string, fallback: string) => String(themeStyles.value[key] || fallback)
