import { wkCode } from '@/api/adverts'
import { unwrap } from '@/api/request'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'
import { appConfig } from '@/config/settings'

const FALLBACK = `${appConfig.fileUrl}car/%E5%BE%AE%E4%BF%A1%E5%9B%BE%E7%89%87_20221130105430.png`

/** The URL of the QR code that invites to the members' chat group. */
export const useGroupPicture = (options: LoadOptions) =>
  useLoader(async () => (await unwrap(wkCode()))?.imgUrl || FALLBACK, options)
