import { useScanner } from '@/composables/scanner'
import { loadForTap } from '@/platform/dialogs'

/** Scans a code and opens what it stands for. */
export const useScan = ({ sourceModule = '搜索' } = {}) =>
  useScanner(async (text) => {
    const file = await loadForTap(import('./scanned'))
    await file?.openScanned(text, sourceModule)
  })
