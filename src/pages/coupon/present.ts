import { couponPresentApi } from '@/api/coupon-presents'
import { ReportedError } from '@/api/errors'
import { PresentMode, type OfflineCoupon, type PresentBill } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { showToast, tell } from '@/platform/dialogs'
import { onLoad, onShareMessage, pageUrl, usePage } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { imgUrl } from '@/utils/pictures'
import { useMemberCheck } from './member-check'

export const PRESENT_DETAIL = '/pages/coupon/coupon-give-details/index'
export const PRESENT_RECEIVE = '/pages/coupon/coupon-give-receive/index'

export const MODE_NAMES: Record<string, string | undefined> = {
  [PresentMode.Lucky]: '拼手气',
  [PresentMode.Plain]: '普通送',
}

export const GREETINGS = ['送一份心意只想和你分享', '有爱的礼物送给可爱的你~']
export const LONGEST_GREETING = 30

export interface Greeting {
  /** An index into `GREETINGS`; the one after the last stands for `own`. */
  choice: number
  own: string
}

export const defaultGreeting = (): Greeting => ({ choice: 0, own: '' })

/** Creates a bill and resolves with its id. With an empty greeting it shows a toast and sends nothing. */
export async function createPresent(presentMode: string, greeting: Greeting, coupons: OfflineCoupon[]) {
  const presentDesc = GREETINGS[greeting.choice] ?? greeting.own
  if (!presentDesc.trim()) return void showToast('自定义祝福语不能为空')

  const details = coupons.map(({ couponNo }) => ({ accntNo: couponNo }))
  const id = await unwrap(couponPresentApi.createpresentbill({ presentMode, presentDesc, details }))
  if (id) return id
  void tell('转赠失败，请稍后再试')
  throw new ReportedError('转赠失败')
}

/** Reads the stored user at each call: a silent login may have renewed it. */
export const isViewer = (custId: unknown) =>
  Boolean(custId) && String(custId) === String(getUserInfo()?.erpCid)

/** The bill that the page's query names, read after the member check. Shares lead to `sharedRoute`. */
export function usePresentBill(
  sharedRoute: typeof PRESENT_DETAIL | typeof PRESENT_RECEIVE,
  onLoaded?: (bill: PresentBill) => unknown,
) {
  const page = usePage()
  const { id = '' } = page.options
  const member = useMemberCheck(() => `/${page.route}?id=${encodeURIComponent(id)}`)
  const bill = useLoader(
    () => (id ? unwrap(couponPresentApi.getpresentorder({ id, custId: '' })) : undefined),
    {
      loadOn: 'demand',
      onLoaded,
    },
  )

  async function load() {
    if (!id || (await member.check())) await bill.reload()
  }

  const shareCard = () => ({
    title: bill.data?.presentDesc ?? '',
    path: pageUrl(sharedRoute, { id }),
    imageUrl: imgUrl('-1/material/fc67cabb-a3a3-4476-9cd2-f6f40966fa21.png'),
  })

  onLoad(load)
  onShareMessage(shareCard)
  return { id, member, bill, load, shareCard }
}
