import { decode } from './url'

/**
 * Only such characters are in a text that is still encoded, by `encodeURI` at least. What a user has typed usually has
 * others, too.
 */
const ENCODED = /^(?:[\w.!~*'()\-;,/?:@&=+$#]|%[\da-f]{2})*$/i

/** For a value that links from outside the app encode twice, and the app's own once: it arrives decoded once. */
export const decodeAgain = (text: string) => (ENCODED.test(text) ? decode(text) : text)

/** For the app's own links to such a page: what a user has typed may look encoded, as "%2F". */
export const encodeAgain = (text: string) => (decodeAgain(text) === text ? text : encodeURIComponent(text))
