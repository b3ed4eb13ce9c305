/** The browser that tests and measurements run in; nothing where there is none. */
export function findChromium(): string | undefined
