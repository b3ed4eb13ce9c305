import { unwrap } from '@/api/request'
import { getBrandVipMember } from '@/api/shops'
import { useLoader } from '@/composables/loader'
import { usePage } from '@/platform/pages'

/** The membership settings of the brand that the page's query names. */
export function useBrandConfig() {
  const { brandId } = usePage().options
  return useLoader(async () =>
    brandId ? (await unwrap(getBrandVipMember(brandId)))?.brandVipConfig : undefined,
  )
}
