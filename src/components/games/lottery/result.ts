import { getUserPrizes, receivePrize, type DrawnPrize } from '@/api/activities'
import type { Id } from '@/api/records/result'
import { accepted } from '@/app/accepted'
import { toPage } from '@/app/navigate'
import { useLoader } from '@/composables/loader'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { pageUrl } from '@/platform/pages'
import { targets } from '@/store/targets'
import { isOff, listOf } from '@/utils/values'
import { isClaimed, noteClaimed, PrizeType, usedAt } from '../prizes'

/** In the lotteries, kind 7 is a red packet. In other games it is a gift card. */
const RED_PACKET = 7
export const isRedPacket = ({ objType }: DrawnPrize) => Number(objType) === RED_PACKET

/** Where a claimed prize is used. Goods are claimed here, but sent only once they are ordered among all prizes. */
export const drawUsedAt = (prize: Parameters<typeof usedAt>[0]) =>
  Number(prize.type) === PrizeType.Goods ? pageUrl('/pages/myPrize/index', { type: 1 }) : usedAt(prize)

const CLAIMED = '领券成功,请去奖品明细查看'

interface Options {
  prize: () => DrawnPrize
  lotteryId: () => Id | undefined
  close: () => void
  /** Opens the page where a red packet's points are spent. Without it, the prize list tells the user. */
  useRedPacket?: () => void
}

/** Claims one of the user's draws. */
export const useClaim = (done?: () => unknown) =>
  useStep({
    on: ({ id }) => targets.prize(id),
    send: ({ id }: { id?: Id }) =>
      accepted(receivePrize({ id: id! }), '领取奖品失败').then(() => noteClaimed(id!)),
    said: CLAIMED,
    done,
  })

/** Claims the drawn prize with the first tap, and uses it with the next. */
export function usePrizeButton({ prize, lotteryId, close, useRedPacket }: Options) {
  /** The same prize in the user's list. It is loaded only after a claim, as the draw's response describes it before. */
  const own = useLoader(
    async () => {
      const draws = await accepted(getUserPrizes({ actId: lotteryId()! }))
      return listOf(draws).find(({ id }) => String(id) === String(prize().id))
    },
    { loadOn: 'demand', about: () => targets.prize(prize().id) },
  )
  const isReceived = () => isClaimed(own.data ?? prize())
  const claim = useClaim(() => showToast(CLAIMED))

  function use() {
    const { objType, objValue, couponNo } = prize()
    const url = drawUsedAt({ type: objType, value: objValue, couponNo })
    if (url) return toPage(url)
    if (isRedPacket(prize()) && useRedPacket) return useRedPacket()
    void showToast('请去奖品明细查看')
    close()
  }

  const { submit, busy } = useSubmit(async () => {
    const { id, status } = own.data ?? prize()
    if (!id || !isOff(status) || isReceived()) return use()
    await claim.submit({ id })
    await own.reload()
  })

  return { submit, busy, isReceived }
}
