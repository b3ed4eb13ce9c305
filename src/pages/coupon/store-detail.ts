import { ref } from 'vue'
import { unwrap } from '@/api/request'
import { getEvtscdDetails } from '@/api/store-coupons'
import { toPage } from '@/app/navigate'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { usePage } from '@/platform/pages'
import { previewImage } from '@/platform/preview'
import { targets } from '@/store/targets'
import { qrCodeUrl } from '@/utils/codes/qr-code'

/** What the two detail pages of a store coupon share. */
export function useStoreCoupon() {
  const { id = '' } = usePage().options
  /** Empty from the start of a read until one succeeds: the server replaces the code at each read. */
  const writeOffCode = ref('')

  async function read() {
    const data = id ? await unwrap(getEvtscdDetails({ couponNo: id })) : undefined
    return data?.couponTypeCode ? data : undefined
  }

  const coupon = useLoader(
    () => {
      writeOffCode.value = ''
      return read()
    },
    {
      // A till may have taken it while another page was open.
      loadOn: 'show',
      memberOnly: true,
      about: targets.storeCoupon(id),
      onLoaded: ({ qrcode }) => (writeOffCode.value = qrcode ?? ''),
    },
  )

  // Of two reads at once, the one shown last need not hold the code that the server still accepts.
  const { submit: refreshCode } = useSubmit(() => coupon.reload())

  /** Leaves the write-off code on screen as it is. */
  const { submit: refreshMemberCode } = useSubmit(async () => {
    const fresh = await read()
    if (fresh && coupon.data) coupon.data = { ...coupon.data, custQrcode: fresh.custQrcode }
  })

  return {
    coupon,
    writeOffCode,
    refreshCode,
    refreshMemberCode,
    previewCode: () => writeOffCode.value && previewImage(qrCodeUrl(writeOffCode.value)),
    openMemberCode: () => toPage('/pages/customImage-preview/index', { query: { id } }),
    openCarPark: () => toPage('/pages/parkinglot/parking-home/index'),
  }
}
