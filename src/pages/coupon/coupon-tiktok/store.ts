import { shallowRef, watch } from 'vue'
import { getstorelist, type ParkStore } from '@/api/parking'
import { unwrap } from '@/api/request'
import { doLogin, isLogin } from '@/app/session'
import { useLocationPermission } from '@/components/map/locating'
import { returnAfterLogin } from '@/composables/expired-login'
import { getLocation } from '@/platform/location'
import { onLoad, pageUrl, usePage } from '@/platform/pages'
import { getNearestDistance } from '@/utils/distance'
import { pairsOf } from '@/utils/query'
import { listOf, parseJson } from '@/utils/values'

/** The store at which a voucher is exchanged: the chooser's, the one that a source code names, or the nearest. */
export function useVoucherStore() {
  const { item, sf, scene = '' } = usePage().options
  const sourceCode = sf || pairsOf(scene).sf
  const store = shallowRef(parseJson<ParkStore>(item))
  const { asking, mayLocate } = useLocationPermission()

  async function nearestOf(stores: ParkStore[]) {
    // Without a position the user chooses the store.
    const position = (await mayLocate()) && (await getLocation().catch(() => undefined))
    return position ? getNearestDistance(position.latitude, position.longitude, stores) : undefined
  }

  onLoad(async () => {
    const isSignedIn = isLogin() || (await doLogin().then(Boolean, () => false))
    if (!isSignedIn || store.value) return
    const stores = listOf(await unwrap(getstorelist()))
    store.value =
      sourceCode && stores.length
        ? stores.find((each) => String(each.store) === sourceCode.split(',')[1])
        : await nearestOf(stores)
  })

  returnAfterLogin(
    () => store.value && pageUrl('/pages/coupon/coupon-tiktok/index', { item: JSON.stringify(store.value) }),
  )
  watch(store, (chosen) => chosen?.mustLogin === 'Y' && isLogin(true))

  return { store, asking }
}
