import { toRefs } from 'vue'
import { geocode, reverseGeocode, type Place, type RegionNames } from '@/api/map-service'
import type { UserAddress } from '@/api/records/address'
import type { Id } from '@/api/records/result'
import { hasPosition } from '@/components/map/markers'
import { isTouched, useForm } from '@/composables/form'
import { useLatest } from '@/composables/latest'
import { showToast } from '@/platform/dialogs'
import { getLocation, type Position } from '@/platform/location'
import { isOn } from '@/utils/values'

/** Province, city and district; a missing name is empty. */
const regionOf = ({ province, city, district }: RegionNames = {}) => [
  province || '',
  city || '',
  district || '',
]

const EMPTY: UserAddress = {
  userName: '',
  telNum: '',
  provinceName: '',
  cityName: '',
  countyName: '',
  detailInfo: '',
  latitude: '',
  longitude: '',
  isDefault: '0',
}

export const reportNoPosition = () => void showToast('无法获取当前位置，可点击“定位”在地图上选择')

/**
 * The form's address and its position on the map. Each follows the other: for a new position the address is looked up,
 * for a typed address the position. A response is dropped if the user has changed the address meanwhile.
 */
export function usePlacedAddress(id?: Id) {
  const form = useForm(
    {
      userAddress: { ...EMPTY },
      region: regionOf(),
      /** The position at which the location chooser opens. */
      currentLocation: {} as Partial<Position>,
      /** False for a place that was chosen on the map: it keeps its position when the user adds a door to its name. */
      canSearchPoi: true,
      /** The address for which the position was found. */
      placedText: '',
      /** Whether the position is that very address, and not only the middle of its street or town. */
      isExact: false,
    },
    id,
  )
  const { userAddress } = form
  const { region, currentLocation } = toRefs(form)
  /** Whether the form has its text back after a sign-in, so that nothing may overwrite it. */
  const isResumed = isTouched(form)
  let changes = 0
  let search: { text: string; done: Promise<void> } | undefined
  let regionLookup: Promise<void> | undefined
  const beginRegion = useLatest()

  const wholeText = () => region.value.join('') + userAddress.detailInfo

  function place({ latitude, longitude }: Pick<UserAddress, 'latitude' | 'longitude'>, isExact = true) {
    Object.assign(userAddress, { latitude, longitude })
    form.placedText = wholeText()
    form.isExact = isExact
  }

  /** Fills the form with a saved address. */
  function edit(address: UserAddress) {
    Object.assign(userAddress, address, { isDefault: isOn(address.isDefault) ? '1' : '0' })
    region.value = regionOf({
      province: address.provinceName,
      city: address.cityName,
      district: address.countyName,
    })
    if (!hasPosition(address)) return
    currentLocation.value = { latitude: Number(address.latitude), longitude: Number(address.longitude) }
    place(address)
  }

  /** Called when the user types. Responses about the earlier text are dropped from then on. */
  const typed = () => void changes++

  async function getCurrentPos() {
    const before = changes
    try {
      const position = await getLocation()
      if (before !== changes) return
      const { region: names, address, latitude, longitude } = await reverseGeocode(position)
      if (before !== changes) return
      if (names) region.value = regionOf(names)
      if (address) userAddress.detailInfo = address
      currentLocation.value = { latitude, longitude }
      place({ latitude, longitude }, !!address)
    } catch {
      if (before === changes) reportNoPosition()
    }
  }

  async function choosePlace(chosen: Place) {
    changes++
    form.canSearchPoi = false
    if (chosen.name) userAddress.detailInfo = chosen.name
    // The place may lie in another city, so the old region is removed before the new one is known.
    region.value = regionOf()
    place(chosen)
    regionLookup = findRegion(chosen)
    await regionLookup
  }

  /**
   * Finds the region of a chosen place by its position, since a station's address only names its lines. Typing doesn't
   * cancel this, only another place or a picked region does.
   */
  async function findRegion(chosen: Place) {
    const isLatest = beginRegion()
    const names = await reverseGeocode(chosen).then(
      ({ region }) => region,
      () => undefined,
    )
    if (!isLatest()) return
    if (!names?.province) return void showToast('未能识别所在地区，请手动选择')
    region.value = regionOf(names)
    form.placedText = wholeText()
  }

  async function regionChange(names: string[]) {
    changes++
    beginRegion()
    regionLookup = undefined
    region.value = regionOf({ province: names[0], city: names[1], district: names[2] })
    await setMapParams()
  }

  /** Called before saving: waits until region and position both match the address. */
  async function settle() {
    await regionLookup
    await search?.done
    await handleBlur()
  }

  /** Called when the user leaves the detail field. In another region, a place of the map has lost its position. */
  async function handleBlur() {
    if (form.canSearchPoi || !hasPosition(userAddress)) await setMapParams()
  }

  /** Finds the position of a complete address. Several calls for the same address share one request. */
  async function setMapParams() {
    const text = wholeText()
    // Some cities have no districts.
    if (!userAddress.detailInfo || !region.value[1] || text === form.placedText) return
    if (search?.text !== text) search = { text, done: findPosition(text) }
    await search.done
  }

  async function findPosition(text: string) {
    const before = changes
    // A building or a room that the map doesn't know lies near the last place, but not after a change of region. A place of
    // the map, whose region the user had to name, has only its own text.
    const isOfMap = userAddress.detailInfo.startsWith(form.placedText)
    const isNear = form.placedText.startsWith(region.value.join('')) || isOfMap
    const nearest = isNear ? userAddress : { latitude: '', longitude: '' }
    try {
      const found = await geocode(text)
      // An address that begins with its number names its street or quarter only after it.
      const street = /^\d/.test(userAddress.detailInfo)
        ? form.placedText
        : form.placedText.replace(/(\d\D).*/, '$1')
      // Where only the region was added, or what follows the first number has changed, the old position is better than the
      // middle of a street.
      const isSame = isOfMap || text.startsWith(street)
      const isKept = form.isExact && hasPosition(userAddress) && isSame && !found?.isExact
      if (before === changes) place(isKept ? userAddress : (found ?? nearest), isKept || !!found?.isExact)
    } catch {
      if (before === changes) {
        Object.assign(userAddress, nearest)
        // Back in its old region, the address is searched for again.
        if (!isNear) form.placedText = ''
        void showToast('地址定位失败，请点击“定位”在地图上选择')
      }
    }
    if (search?.text === text) search = undefined
  }

  return {
    isResumed,
    userAddress,
    region,
    currentLocation,
    edit,
    typed,
    getCurrentPos,
    choosePlace,
    regionChange,
    handleBlur,
    settle,
  }
}
