import { reactive, ref } from 'vue'
import { geocode, reverseGeocode, searchPlaces, type Place, type RegionNames } from '@/api/map-service'
import type { UserAddress } from '@/api/records/address'
import { isPlaced } from '@/components/map/markers'
import { showToast } from '@/platform/dialogs'
import { getLocation, type Position } from '@/platform/location'

/** Stand where no province, city or district is chosen yet. */
const NOT_CHOSEN = ['选择省', '选择市', '选择区']

const withPlaceholders = (...names: (string | undefined)[]) =>
  NOT_CHOSEN.map((placeholder, part) => names[part] || placeholder)

const withPlaceholdersOf = ({ province, city, district }: RegionNames) =>
  withPlaceholders(province, city, district)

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

export const tellNoPosition = () => void showToast('无法获取当前位置，可点击“定位”在地图上选择')

/**
 * The address of the form with its place on the map. Both follow each other: a position names the address, a typed
 * address is searched for. An answer that comes after the user has changed the address himself is dropped.
 */
export function usePlacedAddress() {
  const userAddress = reactive<UserAddress>({ ...EMPTY })
  const region = ref([...NOT_CHOSEN])
  /** Where the location chooser opens. */
  const currentLocation = ref<Partial<Position>>({})
  /** A place chosen on the map keeps its position, whatever door is added to its name. */
  let canSearchPoi = true
  /** The address that the position was found for. */
  let placedText = ''
  let changes = 0
  let search: { text: string; done: Promise<void> } | undefined

  const regionNames = () => region.value.map((name, part) => (name === NOT_CHOSEN[part] ? '' : name))
  const wholeText = () => regionNames().join('') + userAddress.detailInfo

  function place({ latitude, longitude }: { latitude: number | string; longitude: number | string }) {
    Object.assign(userAddress, { latitude, longitude })
    placedText = wholeText()
  }

  /** Takes an address of the server's to edit. */
  function edit(address: UserAddress) {
    Object.assign(userAddress, address, { isDefault: address.isDefault ?? '0' })
    region.value = withPlaceholders(address.provinceName, address.cityName, address.countyName)
    if (!isPlaced(address)) return
    currentLocation.value = { latitude: Number(address.latitude), longitude: Number(address.longitude) }
    placedText = wholeText()
  }

  /** The user types; answers to what stood there before no longer count. */
  const typed = () => void changes++

  async function getCurrentPos() {
    const before = changes
    try {
      const position = await getLocation()
      if (before !== changes) return
      const { region: names, address, latitude, longitude } = await reverseGeocode(position)
      if (before !== changes) return
      if (names) region.value = withPlaceholdersOf(names)
      if (address) userAddress.detailInfo = address
      currentLocation.value = { latitude, longitude }
      place({ latitude, longitude })
    } catch {
      if (before === changes) tellNoPosition()
    }
  }

  async function choosePlace(chosen: Place) {
    const before = ++changes
    canSearchPoi = false
    if (chosen.name) userAddress.detailInfo = chosen.name
    place(chosen)
    if (!chosen.address) return
    const names = await geocode(chosen.address).catch(() => undefined)
    if (!names || before !== changes) return
    region.value = withPlaceholdersOf(names)
    placedText = wholeText()
  }

  async function regionChange(names: string[]) {
    changes++
    region.value = withPlaceholders(...names)
    await setMapParams()
  }

  /** The detail field was left, or the form is about to be sent. */
  async function handleBlur() {
    if (canSearchPoi) await setMapParams()
  }

  /** Looks the address up, as soon as it is whole; whoever asks again meanwhile waits for the same answer. */
  async function setMapParams() {
    const text = wholeText()
    if (!userAddress.detailInfo || regionNames().includes('') || text === placedText) return
    if (search?.text !== text) search = { text, done: findPosition(text) }
    await search.done
  }

  async function findPosition(text: string) {
    const before = changes
    try {
      const [found] = await searchPlaces(text)
      if (before === changes) place(found ?? { latitude: '', longitude: '' })
    } catch {
      if (before === changes) void showToast('地图服务没有响应，可点击“定位”在地图上选择')
    }
    if (search?.text === text) search = undefined
  }

  return {
    userAddress,
    region,
    regionNames,
    currentLocation,
    edit,
    typed,
    getCurrentPos,
    choosePlace,
    regionChange,
    handleBlur,
  }
}
