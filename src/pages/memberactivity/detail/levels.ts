/** The card levels that may take part, by their codes. */
const LEVELS: Record<string, { label: string; colour: string } | undefined> = {
  101: { label: '积分卡', colour: 'var(--blue-deep)' },
  102: { label: '金卡', colour: 'var(--gold)' },
  103: { label: '钻石卡', colour: '#5c6773' },
  108: { label: '黑钻卡', colour: 'var(--ink)' },
  104: { label: '返利卡', colour: 'var(--green-deep)' },
  105: { label: '超市员工卡', colour: 'var(--purple-deep)' },
}

const UNKNOWN = { label: '未知状态卡', colour: 'var(--ink-3)' }

/** `codes` are joined by ",". */
export const levelsOf = (codes: string | null | undefined) =>
  typeof codes === 'string' ? codes.split(',').map((code) => LEVELS[code.trim()] ?? UNKNOWN) : []
