import { showToast } from '@/platform/dialogs'

/** Long enough to read and to find the field. */
const READ = 3000

/** Whether a form may be sent. The checks run in their order, and the first that fails is told to the user. */
export function passes(...checks: [fails: boolean, text: string][]): boolean {
  const failed = checks.find(([fails]) => fails)
  if (failed) void showToast(failed[1], { duration: READ })
  return !failed
}
