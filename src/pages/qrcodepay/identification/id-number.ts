const DATE = '(0[1-9]|1[0-2])(0[1-9]|[12]\\d|3[01])'
/** Today's numbers have 18 characters, the older ones 15. The check character is left to the bank. */
const ID_NUMBER = new RegExp(
  `^[1-9]\\d{5}((18|19|[23]\\d)\\d{2}${DATE}\\d{3}[\\dX]|\\d{2}${DATE}\\d{3})$`,
  'i',
)

export const isIdNumber = (text: string) => ID_NUMBER.test(text)
