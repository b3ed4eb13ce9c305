/** Digits and small Latin letters are little more than half as wide as Chinese ones, capitals a good deal wider. */
const widthOf = (text: string) =>
  text.length - 0.4 * (text.match(/[!-@[-~]/g) ?? []).length - 0.2 * (text.match(/[A-Z]/g) ?? []).length

/** A prize's name, cut where it is wider than so many Chinese letters, but never within a number: "满1000减1…" misleads. */
export function slotName(name: string | null | undefined, room: number) {
  const text = name ?? ''
  if (widthOf(text) <= room) return text
  let end = text.length
  while (widthOf(text.slice(0, end)) > room - 1) end--
  const isInNumber = /^[\d.]/.test(text.slice(end))
  return `${isInNumber ? text.slice(0, end).replace(/[\d.]+$/, '') : text.slice(0, end)}…`
}
