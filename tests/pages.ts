import { routes } from '@/config/routes'
import { installPages } from '@/platform/pages/stack'

/** Lets every route of the table open, as an empty page, where no screen is needed. */
export const standAllPages = () => installPages({ routes, loaderOf: () => async () => ({ default: {} }) })
