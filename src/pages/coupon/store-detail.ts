import { computed } from 'vue'
import type { OfflineCoupon } from '@/api/records/coupon'
import { IN_BACKGROUND, unwrap, type RequestOptions } from '@/api/request'
import { getEvtscdDetails } from '@/api/store-coupons'
import { toPage } from '@/app/navigate'
import { useLoader, type Loader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { onPullDownRefresh, usePage } from '@/platform/pages'
import { previewImage } from '@/platform/preview'
import { targets } from '@/store/targets'
import { qrCodeUrl } from '@/utils/codes/qr-code'

/** Shared by the two detail pages of a store coupon. */
export function useStoreCoupon() {
  const { id = '' } = usePage().options
  async function read(options?: RequestOptions) {
    const data = id ? await unwrap(getEvtscdDetails({ couponNo: id }, options)) : undefined
    return data?.couponTypeCode ? data : undefined
  }

  let isAsked = false
  // The coupon may have been used at a till while another page was open. No failure that nobody has asked for covers the code.
  const coupon: Loader<OfflineCoupon> = useLoader(
    () => read(coupon.data && !isAsked ? IN_BACKGROUND : undefined),
    { loadOn: 'show', memberOnly: true, about: targets.storeCoupon(id) },
  )
  /** The server issues a new code with each load. Until it has come the old one stays, as the line at a till may be bad. */
  const writeOffCode = computed(() => coupon.data?.qrcode ?? '')

  // One refresh at a time: with two, the last response might not contain the code that is valid.
  const { submit: refreshCode } = useSubmit(async () => {
    isAsked = true
    await coupon.reload().finally(() => (isAsked = false))
  })
  // A coupon that a counter has yet to activate shows no code, and so no link that refreshes it.
  onPullDownRefresh(refreshCode)

  /** Updates the member code only. The write-off code on screen stays. */
  const { submit: refreshMemberCode } = useSubmit(async () => {
    const fresh = await read()
    if (fresh && coupon.data) coupon.data = { ...coupon.data, custQrcode: fresh.custQrcode }
  })

  return {
    coupon,
    writeOffCode,
    refreshCode,
    refreshMemberCode,
    previewCode: () => previewImage(() => qrCodeUrl(writeOffCode.value)),
    openMemberCode: () => toPage('/pages/customImage-preview/index', { query: { id } }),
    openCarPark: () => toPage('/pages/parkinglot/parking-home/index'),
  }
}
