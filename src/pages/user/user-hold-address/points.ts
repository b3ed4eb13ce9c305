import { computed, ref, shallowRef } from 'vue'
import { getTaskAddrListByShopId } from '@/api/addresses'
import { reverseGeocode } from '@/api/map-service'
import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { addressText } from '@/components/addresses/hand-over'
import { hasPosition } from '@/components/map/markers'
import { useLatest } from '@/composables/latest'
import { useLoader } from '@/composables/loader'
import { appConfig } from '@/config/settings'
import { showToast } from '@/platform/dialogs'
import { getLocation } from '@/platform/location'
import { listOf } from '@/utils/values'

/** The position from which distances are measured. */
export interface Reference {
  latitude: Amount
  longitude: Amount
  address_name?: string
  /** Set if the position is that of one of the user's addresses. */
  id?: Id
}

/** A shop's pickup points around the phone or around an address, and the one that is selected. */
export function usePickupPoints(shopId: string) {
  // Until the phone's position is known, the reference is the centre of the store's city.
  const user_address = shallowRef<Reference>(appConfig.mapCentre)
  const selectedId = ref<Id>()
  const beginLocating = useLatest()

  const points = useLoader(
    async () => {
      const { longitude, latitude } = user_address.value
      return listOf(await unwrap(getTaskAddrListByShopId({ longitude, latitude, shopId })))
    },
    { loadOn: 'demand' },
  )
  const selected = computed(() => points.data?.find(({ id }) => id === selectedId.value))
  const select = (point?: ShopTakeAddress) => void (selectedId.value = point?.id)

  /** Finds the phone; without it the old position stays. False if the user has chosen an address or left meanwhile. */
  async function localLoading() {
    const isLatest = beginLocating()
    const position = await getLocation().catch(() => undefined)
    if (!isLatest()) return false
    if (!position) void showToast('无法获取当前位置，可选择收货地址')
    else {
      user_address.value = { ...position, address_name: '当前位置' }
      // The points need not wait for the name of the place.
      reverseGeocode(position).then(
        ({ address }) =>
          isLatest() && address && (user_address.value = { ...position, address_name: address }),
        () => {},
      )
    }
    return true
  }

  function getList() {
    select(undefined)
    return points.restart()
  }

  /** Loads the points and selects the wanted one, or else the nearest. */
  async function loadAndSelect(wantedId?: string) {
    const list = await getList()
    if (list) select(list.find(({ id }) => String(id) === wantedId) ?? list[0])
  }

  function setUserAddress(address: UserAddress) {
    // Measured from nowhere, any point could be called the nearest.
    if (!hasPosition(address)) return void showToast('请先完善当前收货地址的经纬度')
    const { latitude = 0, longitude = 0, id } = address
    // A position that is still on its way must not replace the address.
    beginLocating()
    user_address.value = { latitude, longitude, id, address_name: addressText(address) }
    void loadAndSelect()
  }

  return { user_address, points, selected, select, localLoading, getList, loadAndSelect, setUserAddress }
}
