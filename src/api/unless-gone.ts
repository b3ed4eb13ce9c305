import { ReportedError } from './errors'

/** The usual refusal, also for a record that no longer exists. Other codes say nothing about the record. */
const GONE = 1

/**
 * For a record that may be gone: that becomes `undefined`. Any other failure still throws, and so does every one once the
 * record is `shown`: a busy store refuses too, and what was there a moment ago stays on screen.
 */
export async function unlessGone<Result>(call: Promise<Result>, shown: unknown): Promise<Result | undefined> {
  try {
    return await call
  } catch (error) {
    if (shown || !(error instanceof ReportedError) || error.code !== GONE) throw error
    return undefined
  }
}
