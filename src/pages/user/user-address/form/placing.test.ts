import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { getLocation } from '@/platform/location'
import { useBackend, type Sent } from '../../../../../tests/backend'
import { usePlacedAddress } from './placing'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/location', () => ({ getLocation: vi.fn() }))

const GEOCODER = '/map/ws/geocoder/v1/'

const found = { status: 0, result: { location: { lat: 30.26, lng: 120.16 }, level: 9 } }
const regionOnly = { status: 0, result: { location: { lat: 30.5, lng: 120.5 }, level: 2 } }
const described = {
  status: 0,
  result: {
    location: { lat: 30.1, lng: 120.1 },
    address_component: { province: '浙江省', city: '杭州市', district: '西湖区' },
    formatted_addresses: { recommend: '银杏路 9 号' },
  },
}
const HERE = ['浙江省', '杭州市', '上城区']

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(getLocation).mockResolvedValue({ latitude: 30.1, longitude: 120.1 })
})

/** The map service, which responds to a position with its description, and to an address with its position. */
const service = (byAddress: object, byPosition: object = described) => ({
  [GEOCODER]: ({ query }: Sent) => (query.location ? byPosition : byAddress),
})

/** A form whose user has typed an address. */
function typed(detailInfo: string) {
  const form = usePlacedAddress()
  form.typed()
  form.userAddress.detailInfo = detailInfo
  return form
}

test('a whole address is searched for once; one that is not found keeps its position within its region', async () => {
  let response: object = found
  const sent = useBackend({ [GEOCODER]: () => response })
  const form = typed('青禾路 1 号')
  await form.handleBlur()
  expect(sent).toEqual([])

  await Promise.all([form.regionChange(HERE), form.handleBlur()])
  expect(sent.map(({ query }) => query.address)).toEqual(['浙江省杭州市上城区青禾路 1 号'])
  expect(form.userAddress).toMatchObject({ latitude: 30.26, longitude: 120.16 })

  response = regionOnly
  form.userAddress.detailInfo = '青禾路 1 号 3 幢 501 室'
  await form.handleBlur()
  expect(form.userAddress).toMatchObject({ latitude: 30.26, longitude: 120.16 })
  await form.regionChange(['浙江省', '宁波市', '海曙区'])
  expect(form.userAddress).toMatchObject({ latitude: '', longitude: '' })
})

test('a search that fails is told, loses nothing within its region and can be tried again', async () => {
  let response: object = found
  const sent = useBackend({ [GEOCODER]: () => response })
  const form = typed('青禾路 1 号')
  await form.regionChange(HERE)
  response = { status: 120, message: '超过配额' }
  form.userAddress.detailInfo = '青禾路 2 号'
  await form.handleBlur()
  expect(showToast).toHaveBeenCalledTimes(1)
  expect(form.userAddress).toMatchObject({ detailInfo: '青禾路 2 号', latitude: 30.26 })
  await form.handleBlur()
  expect(sent).toHaveLength(3)
  await form.regionChange(['浙江省', '宁波市', '海曙区'])
  expect(form.userAddress.latitude).toBe('')
  response = found
  form.userAddress.detailInfo = '青禾路 1 号'
  await form.regionChange(HERE)
  expect(form.userAddress.latitude).toBe(30.26)
})

test('a position fills the form, unless its user was faster', async () => {
  useBackend({ [GEOCODER]: described })
  const form = usePlacedAddress()
  await form.getCurrentPos()
  expect(form.region.value).toEqual(['浙江省', '杭州市', '西湖区'])
  expect(form.userAddress).toMatchObject({ detailInfo: '银杏路 9 号', latitude: 30.1 })

  const quick = usePlacedAddress()
  const locating = quick.getCurrentPos()
  quick.typed()
  quick.userAddress.detailInfo = '我家'
  await locating
  expect(quick.userAddress).toMatchObject({ detailInfo: '我家', latitude: '' })
  expect(quick.region.value[0]).toBe('')
})

test('a place of the map keeps its position when its door is added, but not in another district', async () => {
  const sent = useBackend(service(found))
  const form = usePlacedAddress()
  await form.choosePlace({ name: '银杏花园', address: '银杏路 130 号', latitude: 30.2, longitude: 120.2 })
  expect(form.region.value[2]).toBe('西湖区')
  form.userAddress.detailInfo = '银杏花园 3 幢'
  await form.handleBlur()
  expect(form.userAddress.latitude).toBe(30.2)
  expect(sent).toHaveLength(1)

  await form.regionChange(HERE)
  expect(form.userAddress.latitude).toBe(30.26)
})

test('an address in another region that replaces a place of the map is searched for', async () => {
  let response: object = regionOnly
  useBackend({ [GEOCODER]: ({ query }: Sent) => (query.location ? described : response) })
  const form = usePlacedAddress()
  await form.choosePlace({ name: '银杏花园', address: '银杏路 130 号', latitude: 30.2, longitude: 120.2 })
  await form.regionChange(['浙江省', '宁波市', '海曙区'])
  response = found
  form.typed()
  form.userAddress.detailInfo = '中山路 10 号'
  await form.settle()
  expect(form.userAddress.latitude).toBe(30.26)
})

const middle = (latitude: number, level: number) => ({
  status: 0,
  result: { location: { lat: latitude, lng: 120.9 }, level },
})

test.each([{ status: 120 }, regionOnly, middle(30.9, 7)])(
  'a place of the map keeps its position when the user has to name its region',
  async (response) => {
    useBackend(service(response, { status: 120 }))
    const form = usePlacedAddress()
    await form.choosePlace({ name: '银杏花园', address: '银杏路 130 号', latitude: 30.2, longitude: 120.2 })
    await form.regionChange(HERE)
    expect(form.userAddress.latitude).toBe(30.2)
  },
)

test('a phone that cannot be located leaves an empty form, and says so', async () => {
  vi.mocked(getLocation).mockRejectedValue(new Error('denied'))
  const form = usePlacedAddress()
  await form.getCurrentPos()
  expect(form.userAddress.detailInfo).toBe('')
  expect(showToast).toHaveBeenCalledWith('无法获取当前位置，可点击“定位”在地图上选择')
})

test.each([
  ['waits for its region', described, ['浙江省', '杭州市', '西湖区'], 0],
  ['has no region when the look-up fails', { status: 120 }, ['', '', ''], 1],
])('saving a place in another city %s, though the user types on', async (_name, response, region, toasts) => {
  useBackend({ [GEOCODER]: response })
  const form = usePlacedAddress()
  await form.regionChange(['上海市', '上海市', '黄浦区'])
  void form.choosePlace({ name: '银杏花园', address: '银杏路 130 号', latitude: 30.2, longitude: 120.2 })
  form.typed()
  await form.settle()
  expect(form.region.value).toEqual(region)
  expect(showToast).toHaveBeenCalledTimes(toasts)
})

test("a door that is added or corrected keeps the phone's position when the map only knows its street", async () => {
  useBackend(service(middle(30.9, 7)))
  const form = usePlacedAddress()
  await form.getCurrentPos()
  const { latitude, longitude } = form.userAddress
  for (const door of ['3 幢 501', '3 幢 502']) {
    form.userAddress.detailInfo = `银杏路 9 号 ${door}`
    form.typed()
    await form.handleBlur()
    expect(form.userAddress).toMatchObject({ latitude, longitude })
  }

  form.userAddress.detailInfo = '望湖路'
  form.typed()
  await form.handleBlur()
  expect(form.userAddress.latitude).toBe(30.9)
})

test('an address that begins with its number leaves the position of another quarter', async () => {
  useBackend(service(middle(30.9, 7)))
  const form = usePlacedAddress()
  const saved = { detailInfo: '3 幢 501 银杏花园', latitude: 30.1, longitude: 120.1 }
  form.edit({ ...form.userAddress, ...saved, provinceName: HERE[0], cityName: HERE[1], countyName: HERE[2] })
  form.userAddress.detailInfo = '3 幢 501 望湖花园'
  form.typed()
  await form.handleBlur()
  expect(form.userAddress.latitude).toBe(30.9)
})

test('the middle of a town gives way to that of a street', async () => {
  let response = middle(30.5, 3)
  useBackend({ [GEOCODER]: () => response })
  const form = typed('北苑镇')
  await form.regionChange(HERE)
  response = middle(30.9, 7)
  form.userAddress.detailInfo += '望湖路 5 号'
  form.typed()
  await form.handleBlur()
  expect(form.userAddress.latitude).toBe(30.9)
})
