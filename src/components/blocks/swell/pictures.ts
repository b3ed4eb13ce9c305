import { imgUrl } from '@/utils/pictures'

export const swellPicture = (file: string) => imgUrl(`swell/${file}`)

/** Most of the game's controls are tracked under one word. */
export const trackAs = (word: string) => ({ id: word, name: word, content: word })
