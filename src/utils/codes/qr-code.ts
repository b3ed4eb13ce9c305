import { encode } from 'uqr'
import { svgUrl } from './svg'

/** The white margin that scanners need around a QR code, in modules. */
const QUIET_ZONE = 4
const PICTURE_SIZE = 1200

/** A QR code's dark modules as SVG path data, one unit a module. As one path they meet without seams. */
export function qrCodePath(text: string, margin = 0) {
  const { size, data } = encode(text, { border: margin })
  const modules = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  return { size, path: modules.join('') }
}

/** The URL of a picture of the text's QR code, black on white; empty for a text that is empty or too long. */
export function qrCodeUrl(text: string | number | null | undefined): string {
  const content = String(text ?? '')
  if (!content) return ''
  try {
    const { size, path } = qrCodePath(content, QUIET_ZONE)
    return svgUrl(path, { columns: size, rows: size, width: PICTURE_SIZE, height: PICTURE_SIZE })
  } catch {
    return ''
  }
}
