import JsBarcode from 'jsbarcode'
import { svgUrl } from './svg'

/** The white margin that scanners need left and right of the bars, in modules. */
const QUIET_ZONE = 10
/** The picture is a grid of this many rows, of which the first and the last stay white. */
const ROWS = 14

/** The text's Code128 modules, "1" for a dark one. Throws for characters outside ASCII. */
function modulesOf(text: string) {
  const target: { encodings?: { data: string }[] } = {}
  JsBarcode(target, text, { format: 'CODE128' })
  return target.encodings!.map(({ data }) => data).join('')
}

/** The URL of a picture of the text's Code128 bar code, black on white; empty for a text that is empty or not ASCII. */
export function barCodeUrl(text: string | number | null | undefined): string {
  const content = String(text ?? '')
  if (!content) return ''
  try {
    const modules = modulesOf(content)
    const bars = [...modules.matchAll(/1+/g)].map(
      ({ index, 0: { length } }) => `M${QUIET_ZONE + index} 1h${length}v${ROWS - 2}h-${length}z`,
    )
    const columns = modules.length + 2 * QUIET_ZONE
    return svgUrl(bars.join(''), { columns, rows: ROWS, width: 1380, height: 400 })
  } catch {
    return ''
  }
}
