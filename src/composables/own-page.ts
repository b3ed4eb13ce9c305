import { hasInjectionContext, inject } from 'vue'
import { PAGE } from '@/platform/pages/hooks'

/** As `usePage`, for what also runs outside of pages. */
export const useOwnPage = () => (hasInjectionContext() ? inject(PAGE, undefined) : undefined)
