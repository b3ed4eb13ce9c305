import type { Flag } from '@/api/records/design'
import type { Amount, Id } from '@/api/records/result'
import { isOn, listOf, parseJson } from '@/utils/values'

export interface QuestionOption {
  value: Amount
  label?: string
  /** Whether it carries a free field for other answers; see `hasField`. */
  type?: Flag | boolean
}

/** A picture that was uploaded as an answer. */
export interface UploadedPicture {
  name: string
  extname: string
  url: string
}

/** The text of a blank, with a piece of the sentence as its name. */
export interface FilledBlank {
  name: string
  value: string
}

/** A question of a questionnaire. It is saved whole, with its answer. */
export interface QuestionNode {
  index?: Amount
  id?: Id
  num?: Amount
  /** May hold tags. */
  title?: string
  /** The name in the message about a missing answer. */
  name?: string
  /** See `QUESTIONS` of QItem. */
  type?: Amount
  require?: Flag | boolean
  hint?: string
  /** The kind of keyboard. */
  input_type?: string
  options?: QuestionOption[] | null
  /** The text of the free field, if its option is chosen. */
  other?: string
  /** The sentence with "$input" at each blank. */
  content?: string
  upload_num_max?: Amount
  /** The answer, whose form depends on the type. For pictures and texts to read, it is their content. */
  answer?: unknown
}

/** What a question reports of its answer. */
export interface AnswerChange {
  answer: unknown
  other?: string
}

const isType = (node: QuestionNode, ...types: number[]) => types.includes(Number(node.type))
const isShownOnly = (node: QuestionNode) => isType(node, 9, 10)

/** The questions, not answered yet; undefined for a damaged text. */
export function readQuestions(text: string | undefined): QuestionNode[] | undefined {
  const nodes = parseJson<QuestionNode[]>(text)
  if (!Array.isArray(nodes)) return undefined
  return listOf(nodes).map((node) => {
    if (isType(node, 1)) return { ...node, answer: '' }
    return isType(node, 7) ? { ...node, answer: [] } : node
  })
}

function isAnswered(node: QuestionNode) {
  const { answer } = node
  // A score of 0 is none, but a choice may have the value 0.
  if (answer === 0) return isType(node, 3)
  if (!Array.isArray(answer)) return answer !== null && answer !== undefined && answer !== ''
  return isType(node, 7)
    ? listOf(answer as (FilledBlank | null)[]).some((blank) => blank!.value.trim())
    : answer.length > 0
}

/** A flag comes as a number or a text too, and a text is not false by itself. */
const isSet = (flag?: Flag | boolean) => isOn(flag as Flag) || String(flag) === 'true'

export const isRequired = ({ require }: QuestionNode) => isSet(require)
export const hasField = ({ type }: QuestionOption) => isSet(type)

/** The first question that must be answered, and is not. */
export const firstMissing = (nodes: QuestionNode[]) =>
  nodes.find((node) => isRequired(node) && !isShownOnly(node) && !isAnswered(node))

const BLANK = '$input'

export interface Piece {
  text: string
  hasBlank: boolean
}

/** The text pieces of a sentence, each with the blank that follows it. One without any mark ends with a blank. */
export function piecesOf(content?: string | null): Piece[] {
  const texts = (content ?? '').split(BLANK)
  if (texts.length === 1) return [{ text: texts[0], hasBlank: true }]
  return texts.map((text, index) => ({ text, hasBlank: index < texts.length - 1 }))
}

/** The names under which the blanks are saved: the pieces that have a text, in their order. */
export const blankNames = (pieces: Piece[]) => pieces.map(({ text }) => text).filter(Boolean)

/** The text of a title from an HTML editor, which also writes codes such as "&nbsp;". */
function plainText(html: string) {
  const text = html.replace(/<.*?>/gs, '').replaceAll('<', '&lt;')
  return new DOMParser().parseFromString(text, 'text/html').body.textContent
}

export const labelOf = ({ num, title }: QuestionNode) => `${num ?? ''}. ${plainText(title ?? '')}`
