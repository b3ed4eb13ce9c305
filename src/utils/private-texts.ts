import { md5 } from './md5'

const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/** Whether a record may show this text. It can hide characters: "林*禾", "138****8000". */
export function mayShow(shown: string, text: string) {
  const parts = shown.split(/\*+/)
  if (parts.length === 1) return shown === text
  const [first, last] = [parts[0], parts.at(-1)!]
  return text.length >= first.length + last.length && text.startsWith(first) && text.endsWith(last)
}

/** A card number of a record. Some name its last four digits alone, as "尾号1234". */
export function cardNumberIn(shown: unknown) {
  const text = withoutBlanks(String(shown ?? ''))
  return /\d{12}|\*/.test(text) ? text : `*${text.slice(-4)}`
}

/**
 * Recognises in the server's records what the user has entered about themselves. Only digests of it may be stored on the
 * phone. The texts are kept while the page is open, for records that hide some characters.
 */
export function createPrivateTexts<Field extends string>() {
  const texts = new Map<string, string>()

  function digestOf(text: string) {
    const entered = withoutBlanks(text)
    const digest = md5(entered)
    texts.set(digest, entered)
    return digest
  }

  const isIn = (shown: unknown, digest: string) => {
    // A record that leaves the field out can't tell.
    if (shown === undefined || shown === null) return true
    const seen = withoutBlanks(String(shown))
    const text = texts.get(digest)
    return text === undefined ? seen.includes('*') || md5(seen) === digest : mayShow(seen, text)
  }

  return {
    /** What a step may note of it. */
    digests: (entered: Record<Field, string>) =>
      Object.fromEntries(
        Object.entries<string>(entered).map(([field, text]) => [field, digestOf(text)]),
      ) as Record<Field, string>,
    /** Whether all of it can be what a record shows. */
    areIn: (record: Partial<Record<Field, unknown>>, digests: Record<Field, string>) =>
      (Object.keys(digests) as Field[]).every((field) => isIn(record[field], digests[field])),
  }
}
