import { ref } from 'vue'
import { getUserPrizes, receivePrize, type DrawnPrize } from '@/api/activities'
import type { Id } from '@/api/records/result'
import { accepted } from '@/app/accepted'
import { toPage } from '@/app/navigate'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { isOff, isOn, listOf } from '@/utils/values'
import { usedAt } from '../prizes'

/** The lotteries' seventh kind. Other games have gift cards there. */
const RED_PACKET = 7
export const isRedPacket = ({ objType }: DrawnPrize) => Number(objType) === RED_PACKET

interface Options {
  prize: () => DrawnPrize
  lotteryId: () => Id | undefined
  close: () => void
  /** Where the points of a red packet are spent; without it the prize list says so. */
  useRedPacket?: () => void
}

/** Claims the drawn prize with the first tap, and uses it with the next. */
export function usePrizeButton({ prize, lotteryId, close, useRedPacket }: Options) {
  const isClaimed = ref(false)
  const isReceived = () => isClaimed.value || isOn(prize().status)

  /** Whether the server has the prize as claimed, after a response that did not say so. */
  async function checkClaim() {
    const draws = await accepted(getUserPrizes({ actId: lotteryId()! }))
    const own = listOf(draws).find((draw) => String(draw.id) === String(prize().id))
    if (own && !isOff(own.status)) isClaimed.value = true
  }

  async function claim(id: Id) {
    await accepted(receivePrize({ id }), '领取奖品失败')
    isClaimed.value = true
    void showToast('领券成功,请去奖品明细查看')
  }

  function use() {
    const { objType, objValue, couponNo } = prize()
    const url = usedAt({ type: objType, value: objValue, couponNo })
    if (url) return toPage(url)
    if (isRedPacket(prize()) && useRedPacket) return useRedPacket()
    void showToast('请去奖品明细查看')
    close()
  }

  const { submit, busy } = useSubmit(
    async () => {
      const { id, status } = prize()
      if (id && isOff(status) && !isClaimed.value) await claim(id)
      else use()
    },
    { onFailed: checkClaim },
  )

  return { submit, busy, isReceived }
}
