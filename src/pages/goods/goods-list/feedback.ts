/** The reason that opens the description field. */
export const OTHER = '其他'

/** The text in which the server keeps feedback: one quoted entry a line, between brackets. */
export function feedbackContent(reasons: string[], description: string) {
  const entries = reasons.includes(OTHER) && description.trim() ? [...reasons, description] : reasons
  return ['[', ...entries.map((entry) => `"${entry}";`), ']'].join('\n')
}
