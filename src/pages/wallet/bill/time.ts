/** The bank's "20260131080900" as "2026-01-31 08:09:00". */
export const timeOf = (text?: string | number) =>
  String(text ?? '').replace(/^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/, '$1-$2-$3 $4:$5:$6')
