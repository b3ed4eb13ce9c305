import { shallowRef, watch } from 'vue'
import { getstorelist, type ParkStore } from '@/api/parking'
import { unwrap } from '@/api/request'
import { useChooser } from '@/app/choosers'
import { doLogin, isLogin } from '@/app/session'
import { useLocationPermission } from '@/components/map/locating'
import { keepDraft } from '@/composables/drafts'
import { returnAfterLogin } from '@/composables/login-return'
import { getLocation } from '@/platform/location'
import { onLoad, usePage, withQuery } from '@/platform/pages'
import { getNearestDistance } from '@/utils/distance'
import { pairsOf } from '@/utils/query'
import { listOf, parseJson } from '@/utils/values'

/**
 * The store whose car park a page is about: the one in the URL's `item`, the one that a printed code names, or the
 * nearest. The user can choose another at any time.
 */
export function useParkStore() {
  const page = usePage()
  const { item, sf, scene = '' } = page.options
  /** From a printed code: "…,store,scene". */
  const source = sf || pairsOf(scene).sf
  const [, sourceStore, sceneCode] = (source || '').split(',')
  const store = shallowRef(parseJson<ParkStore>(item))
  const { asking, mayLocate } = useLocationPermission()

  async function nearestOf(stores: ParkStore[]) {
    // Without a position the user chooses the store.
    const position = (await mayLocate()) && (await getLocation().catch(() => undefined))
    return position ? getNearestDistance(position.latitude, position.longitude, stores) : undefined
  }

  onLoad(async () => {
    const isSignedIn = isLogin() || (await doLogin().then(Boolean, () => false))
    if (!isSignedIn || store.value?.store) return
    const stores = listOf(await unwrap(getstorelist()))
    const found =
      source && stores.length
        ? stores.find((each) => String(each.store) === sourceStore)
        : await nearestOf(stores)
    // The user may have chosen one meanwhile.
    store.value ??= found
  })

  /** The user's own choice. Without one, a reload looks for the nearest store again. */
  let picked: ParkStore | undefined
  const pick = (chosen: ParkStore) => (store.value = picked = chosen)
  keepDraft('store', () => picked, pick, { isLight: true })
  const openStores = useChooser('/pages/parkinglot/select-store/index', pick)
  const chooseStore = () => openStores({})

  returnAfterLogin(
    () =>
      store.value &&
      withQuery(`/${page.route}`, {
        item: JSON.stringify(store.value),
        // The code belongs to its own store, so it is dropped for another one.
        sf: String(store.value.store) === sourceStore ? source : undefined,
      }),
  )
  watch(store, (chosen) => chosen?.mustLogin === 'Y' && isLogin(true))

  return { store, asking, chooseStore, sourceStore, sceneCode }
}
