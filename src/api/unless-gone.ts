import { ReportedError } from './errors'

/** The usual refusal, also for a record that no longer exists. Other codes say nothing about the record. */
const GONE = 1

/** For a record that may be gone: that becomes `undefined`. Any other failure still throws. */
export async function unlessGone<Result>(call: Promise<Result>): Promise<Result | undefined> {
  try {
    return await call
  } catch (error) {
    if (!(error instanceof ReportedError) || error.code !== GONE) throw error
    return undefined
  }
}
