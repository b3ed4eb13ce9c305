/** A nickname with its middle hidden. */
export function maskMiddle(nickname: string) {
  const letters = [...nickname]
  return letters.length > 1 ? `${letters[0]}***${letters.at(-1)}` : `${nickname}***`
}

/** A copy of a filter record to merge into request data, without the filters that are not set. */
export const filterForm = <Form extends object>(form: Form) =>
  Object.fromEntries(
    Object.entries(form).filter(([, value]) => value !== '' && value !== null && value !== undefined),
  ) as Partial<Form>

const decimals = (value: number) => String(value).split('.')[1]?.length ?? 0

/** Kept for figures that are no money: subtracts decimals without the noise of floating-point numbers. */
export const floatObj = {
  subtract(a: number | string, b: number | string) {
    const scale = 10 ** Math.max(decimals(Number(a)), decimals(Number(b)))
    return (Math.round(Number(a) * scale) - Math.round(Number(b) * scale)) / scale
  },
}
