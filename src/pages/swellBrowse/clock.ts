const twoDigits = (number: number) => String(number).padStart(2, '0')

/** The hours always read "00": 4500 seconds are "00:75:00". */
export const clockText = (seconds: number) =>
  `00:${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`
