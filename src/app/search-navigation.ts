import { handleCustomerService } from '@/app/links'
import { isTab, navigateTo, switchTab } from '@/platform/pages'

/** Opens a navigation entry of the search service: the customer service, or a page by its path. */
export function openNavigationEntry(url?: string | null) {
  if (url === 'CustomerService') return handleCustomerService()
  if (!url?.startsWith('pages')) return
  const open = isTab(`/${url}`) ? switchTab : navigateTo
  open(`/${url}`)
}
