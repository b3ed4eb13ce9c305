import { computed, shallowRef, type Ref } from 'vue'
import { getInviteInfo, type Invitation, type LotteryInfo } from '@/api/activities'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { accepted } from '@/app/accepted'
import { useLatest } from '@/composables/latest'
import { isUserLogin } from '@/utils/login'
import { isOn, numberOf } from '@/utils/values'
import { LOTTERIES, type LotteryKind } from './kinds'

interface Options {
  kind: LotteryKind
  lotteryId?: Id
  info: Ref<LotteryInfo>
}

/** The friends: the prize that they can help the user with, and what is shared with them. */
export function useFriends({ kind, lotteryId, info }: Options) {
  const invitation = shallowRef<Invitation>({})
  const begin = useLatest()
  /** Whether the server has told of the invitation since the last draw. */
  let known: Promise<boolean> | undefined

  async function fetchInvitation() {
    const isLatest = begin()
    if (!isUserLogin()) return true
    const told = await attempt(accepted(getInviteInfo({ actId: lotteryId! })).then((data) => ({ data })))
    const data = told?.data
    if (isLatest() && data) invitation.value = { ...data, actInfoHelpVO: data.helpVo }
    // A response without data has nothing new to tell.
    return told !== undefined
  }
  const load = () => (known = fetchInvitation())

  const helpedPrize = computed(() => {
    const { userPrizeId, actInfoHelpVO } = invitation.value
    return numberOf(userPrizeId) > 0 && isOn(actInfoHelpVO?.isCanHelp) ? userPrizeId : undefined
  })

  /** What the lottery's QR code opens: its own page, or the one where friends help. */
  const target = () =>
    helpedPrize.value
      ? { page: 'pages/activity/assiatance/index', scene: `pid=${helpedPrize.value}` }
      : { page: LOTTERIES[kind].path, scene: `id=${lotteryId}` }

  return {
    invitation,
    load,
    /** Reads who has helped meanwhile. A share doesn't wait for that: the helped prize is known already. */
    refresh: async () => void ((await known) ? fetchInvitation() : load()),
    /** For a share: until the helped prize is known, `target` leads friends past it. False while the store is busy. */
    isKnown: async () => (await known) || load(),
    target,

    shareMessage(picture = '') {
      const { page, scene } = target()
      const help = `?id=${lotteryId}&${scene}`
      return {
        title: info.value.name || '抽一次，有惊喜',
        imageUrl: info.value.shareImg || picture,
        path: helpedPrize.value ? `${page}${help}` : `/${page}?${scene}`,
      }
    },
  }
}
