/** What lies on a card face. Lengths are px of the drawing area. */
export interface CanvasElement {
  /** Unique on its face. */
  id: string
  /** A sticker, a picture of lettering, or typed text. */
  type: 'sticker' | 'textSticker' | 'customText'
  /** The upper left corner of the box, before it is scaled and turned about its middle. */
  x: number
  y: number
  width: number
  height: number
  /** In degrees, clockwise. */
  rotation?: number
  scale?: number
  /** False: neither painted nor exported, and out of a finger's reach. */
  visible?: boolean

  /** For a picture: its URL, and whether it failed to load. */
  src?: string
  loadError?: boolean

  /** For a text, which has a single line. */
  text?: string
  fontSize?: number
  fontFamily?: string
  color?: string
  strokeColor?: string
  strokeWidth?: number
}

export type ElementChanges = Partial<Omit<CanvasElement, 'id'>>

export const newId = () => `${Date.now()}_${Math.random().toString(36).slice(2, 11)}`

export const isPicture = ({ type }: CanvasElement) => type === 'sticker' || type === 'textSticker'
export const isVisible = ({ visible }: CanvasElement) => visible !== false

const ELEMENT = { x: 50, y: 50, width: 100, height: 100, rotation: 0, scale: 1, visible: true }
const TEXT = { text: '文字', fontSize: 16, fontFamily: 'Arial', color: '#000000' }

export type NewElement = Partial<CanvasElement> & Pick<CanvasElement, 'type'>

export const makeElement = (fields: NewElement): CanvasElement => ({ id: newId(), ...ELEMENT, ...fields })

/** A text without a size gets one that fits its letters roughly; it is measured when it is painted. */
export function textFields(fields: Partial<CanvasElement>): NewElement {
  const element = { ...TEXT, ...fields }
  return {
    width: Math.max(element.fontSize * element.text.length * 0.6, 30),
    height: Math.max(element.fontSize * 1.2, 20),
    ...element,
    type: 'customText',
  }
}

export interface CanvasState {
  elements: CanvasElement[]
  backgroundImage?: string
  canvasWidth?: number
  canvasHeight?: number
  selectedElementId?: string
}
