import { reactive, ref } from 'vue'
import { bargainInfoGet, bargainUserGet } from '@/api/bargains'
import type { BargainInfo } from '@/api/campaigns'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { unlessGone } from '@/api/unless-gone'
import { useLoader, type Loader } from '@/composables/loader'
import { pageUrl, type Query } from '@/platform/pages'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { numberOf } from '@/utils/values'
import { creditBargain, DETAIL, detailUrl } from '../bargain'

/** The bargain that the page shows: one that a link names, or the viewer's own on an item. */
export function useBargain({ scene, bargainUserId, id, conferencehall }: Query) {
  /** A scanned code carries the bargain as the first part of `scene`. */
  const linked = scene ? scene.split('&')[0] : bargainUserId
  if (linked) creditBargain(linked)
  const wanted = reactive<{ bargainUserId?: Id; id?: Id; hallId?: Id }>(
    linked ? { bargainUserId: linked } : { id, hallId: conferencehall },
  )
  /** Counts the responses, each of which restarts the count-down. */
  const round = ref(0)

  async function fetchInfo() {
    const asked = { ...wanted }
    if (asked.bargainUserId) {
      const user = await unlessGone(unwrap(bargainUserGet(asked.bargainUserId)), loader.data)
      if (!user) return undefined
      return readInfo({ bargainId: user.bargainId, bargainHallId: user.bargainHallId, id: user.id })
    }
    return asked.id ? readInfo({ bargainId: asked.id, bargainHallId: asked.hallId ?? '' }) : undefined
  }
  const readInfo = (query: Parameters<typeof bargainInfoGet>[0]) =>
    unlessGone(unwrap(bargainInfoGet(query)), loader.data)

  const loader: Loader<BargainInfo> = useLoader(fetchInfo, {
    loadOn: 'demand',
    about: () => targets.bargain(loader.data?.id),
    onLoaded: () => round.value++,
  })

  /** The designed pages link by the item alone; its bargain knows the hall. */
  const hallId = (): Id =>
    loader.data?.bargainUser?.bargainHallId || wanted.hallId || loader.data?.bargainHallId || ''

  return {
    loader,
    round,
    hallId,

    /** A friend of the bargain's owner sees the pop-up for cutting the price. */
    isFriends(info: BargainInfo) {
      const owner = info.bargainUser?.userId
      return numberOf(owner) > 0 && String(owner) !== String(getUserInfo()?.id)
    },

    /** Another item, with the viewer's own bargain on it if there is one. */
    pick(picked: Id) {
      const hall = hallId()
      Object.assign(wanted, { bargainUserId: undefined, id: picked, hallId: hall })
      return loader.restart()
    },

    /** The URL that opens what is on screen. */
    url: () =>
      wanted.bargainUserId
        ? pageUrl(DETAIL, { bargainUserId: wanted.bargainUserId })
        : detailUrl(wanted.id ?? '', wanted.hallId),
  }
}
