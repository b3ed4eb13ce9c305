import { couponPresentApi, type NewPresent } from '@/api/coupon-presents'
import { ReportedError, unlessRefused } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { PresentMode, type OfflineCoupon, type PresentBill } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getEvtscdDetails } from '@/api/store-coupons'
import { toPage } from '@/app/navigate'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { showToast, tell } from '@/platform/dialogs'
import { onLoad, onShareMessage, onShow, pageUrl, usePage, type PageUrl } from '@/platform/pages'
import { readAgain } from '@/store/steps'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { md5 } from '@/utils/md5'
import { imgUrl } from '@/utils/pictures'
import { listOf, newSince } from '@/utils/values'
import { useMemberCheck } from './member-check'
import { isBeingGiven } from './store-coupon'

export const PRESENT_DETAIL = '/pages/coupon/coupon-give-details/index'
export const PRESENT_HISTORY = '/pages/coupon/coupon-give-history/index'
export const PRESENT_RECEIVE = '/pages/coupon/coupon-give-receive/index'

export const MODE_NAMES: Record<string, string | undefined> = {
  [PresentMode.Lucky]: '拼手气',
  [PresentMode.Plain]: '普通送',
}

/** The history's filter for what the user has given. */
const GIVEN = '2'

export const GREETINGS = ['送一份心意只想和你分享', '有爱的礼物送给可爱的你~']
export const LONGEST_GREETING = 30

export interface Greeting {
  /** An index into `GREETINGS`; the one after the last stands for `own`. */
  choice: number
  own: string
}

export const defaultGreeting = (): Greeting => ({ choice: 0, own: '' })

async function create(present: NewPresent) {
  const id = await unwrap(couponPresentApi.createpresentbill(present))
  if (id) return id
  void tell('转赠失败，请稍后再试')
  throw new ReportedError('转赠失败')
}

const newestPresents = async () =>
  listOf((await unwrap(couponPresentApi.getpresentpage({ pageNo: 1, status: GIVEN })))?.records)

/** What is stored of a present on its way. Whoever has a coupon's number can use it, so there are only digests. */
const noteOf = ({ presentDesc, details }: NewPresent) => ({
  presentDesc,
  coupons: details.map(({ accntNo }) => md5(accntNo)),
})

/**
 * The new present that contains exactly these coupons. Another phone may have made other presents meanwhile. `numbers` are
 * those that the page knows: after a reload, that may be none.
 */
async function findPresent(
  { presentDesc, coupons }: ReturnType<typeof noteOf>,
  before: string[],
  numbers: string[],
) {
  const own = numbers.filter((couponNo) => coupons.includes(md5(couponNo)))
  const found = await Promise.all(
    own.map((couponNo) => unlessRefused(unwrap(getEvtscdDetails({ couponNo })))),
  )
  if (found.some((coupon) => coupon && !isBeingGiven(coupon))) return undefined
  return newSince(before, await newestPresents()).find(
    (bill) => bill.presentDesc === presentDesc && Number(bill.couponTotalNum) === coupons.length,
  )?.id
}

/**
 * Packs coupons for friends, and opens the page from which they are shared. `coupon` is the one whose own page offers
 * that; without it, the user has chosen several.
 */
export function useGiving({
  coupon,
  onGiven,
  open = toPage,
}: { coupon?: OfflineCoupon; onGiven?: () => unknown; open?: (url: PageUrl) => unknown } = {}) {
  const { isOnTop } = useNavigation()
  /** The greeting and the coupons of the last tap. Whoever only asks what has become of a present is not asked for its mode. */
  let entered: Omit<NewPresent, 'presentMode'> | null = null
  const { busy, unclear, submit } = useStep({
    on: coupon ? targets.couponGiving(md5(coupon.couponNo)) : targets.couponGiving.all,
    send: create,
    note: noteOf,
    form: () => entered,
    before: async () => (await newestPresents()).map(({ id }) => String(id)),
    readsOnOpen: true,
    find({ note, before }) {
      const numbers = entered?.details.map(({ accntNo }) => accntNo) ?? []
      return findPresent(note, before, coupon ? [coupon.couponNo] : numbers)
    },
    said: '礼券还未送出，请到转赠的“历史记录”分享给好友',
    look: { content: '礼券可能已打包，请先到转赠的“历史记录”查看', url: PRESENT_HISTORY },
    done(id) {
      onGiven?.()
      if (isOnTop()) open(id ? pageUrl(PRESENT_DETAIL, { id }) : PRESENT_HISTORY)
    },
  })

  /** With an empty greeting it shows a toast and sends nothing. */
  async function give(presentMode: string, greeting: Greeting, coupons: OfflineCoupon[]) {
    const presentDesc = GREETINGS[greeting.choice] ?? greeting.own
    if (!presentDesc.trim()) return void showToast('自定义祝福语不能为空')
    entered = { presentDesc, details: coupons.map(({ couponNo }) => ({ accntNo: couponNo })) }
    await submit({ presentMode, ...entered })
    await readAgain(targets.storeCoupon.all)
  }

  return { busy, unclear, give }
}

/** Takes the coupons of a present back that nobody has taken yet, from the present's page or a coupon's own. */
export function useTakingBack(done: () => unknown = () => {}) {
  const { busy, submit } = useStep({
    on: (present: { id: Id } | { accntNo: string }) =>
      'id' in present ? targets.couponPresent(present.id) : targets.storeCoupon(present.accntNo),
    send: (present) => unwrap(couponPresentApi.cancelpresentbill(present)),
    said: '转赠已取消',
    async done() {
      await tell('取消成功')
      done()
    },
  })

  async function takeBack(present: { id: Id } | { accntNo: string }) {
    await submit(present)
    // A present may hold several coupons.
    await readAgain(targets.storeCoupon.all)
  }

  return { busy, takeBack }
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
    { loadOn: 'demand', about: targets.couponPresent(id), onLoaded },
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
  // Friends may have taken it meanwhile.
  onShow(() => void (bill.data && bill.reload()))
  onShareMessage(shareCard)
  return { id, member, bill, load, shareCard }
}
