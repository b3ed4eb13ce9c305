/** Shown before the lottery's own winners, so that the line is never empty. */
const FIRST_LINES = [
  '138****2607中10元优惠券',
  '186****0915中1元优惠券',
  '150****3382中66元优惠券',
  '139****4410中33元优惠券',
  '177****1256中88元优惠券',
  '136****7718中88元优惠券',
]

/** Keeps the first three and the last four digits. Others may stand between them, as in "+86 139-1234-4410". */
const masked = (phone: unknown) => String(phone ?? '').replace(/^((?:\D*\d){3}).*((?:\d\D*){4})$/, '$1****$2')

/** The lines about recent winners. */
export const winnerLines = (winners: { phone?: string | number | null; prizeName?: string | null }[]) => [
  ...FIRST_LINES,
  ...winners.flatMap(({ phone, prizeName }) => (prizeName ? `${masked(phone)}中了${prizeName}` : [])),
]
