/** Rejects where the browser does not let the app write. */
export const copyText = (text: string) => navigator.clipboard.writeText(text)
