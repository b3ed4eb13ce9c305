/** How often the files have failed, by their address. */
const failures = new Map<string | undefined, number>()

/**
 * Chromium keeps a failed import until the document is reloaded, also when the line is good again. So the next try takes
 * another address of the same file. The build adds this to every import.
 */
async function importAgain(reason: Error): Promise<unknown> {
  const [url] = /\w+:\S+\.js/.exec(reason.message) ?? []
  const tries = failures.get(url)
  try {
    if (!url || !tries) throw reason
    return await import(/* @vite-ignore */ `${url}?${tries}`)
  } catch (error) {
    failures.set(url, (tries ?? 0) + 1)
    throw error
  }
}

Object.assign(globalThis, { importAgain })
