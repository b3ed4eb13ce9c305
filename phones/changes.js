import { readFileSync } from 'node:fs'

/** A file of this folder. */
export const read = (name) => readFileSync(new URL(name, import.meta.url), 'utf8')

/** Puts our text in the place of Capacitor's. */
export const replace = (theirs, ours) => (text) => text.replaceAll(theirs, ours)

/** Adds lines above the first one that holds `above`. A file that holds `unless` has them already. */
export const add =
  (lines, { above, unless }) =>
  (text, file) => {
    if (text.includes(unless)) return text
    if (!text.includes(above)) {
      console.warn(`There is no place in ${file} for this. Add it by hand:\n${lines}`)
      return text
    }
    const start = text.lastIndexOf('\n', text.indexOf(above)) + 1
    const [indent] = /^\s*/.exec(text.slice(start))
    return text.slice(0, start) + lines.replace(/^/gm, indent) + '\n' + text.slice(start)
  }
