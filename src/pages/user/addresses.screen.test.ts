import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { compose } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, follow, hold, tap, top } from '../../../tests/steps'

const shop = useShop()

const LIST = '/pages/user/user-address/list/index'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The phone is somewhere in the demo city. */
const located = async (page: Page) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.2595, longitude: 120.153 })
}

test('a new address begins where the phone is, moves to a chosen place and is kept', async () => {
  const page = await shop.open(LIST, { signedIn: true, before: located })
  await button(page, '新建收货地址').tap()
  const detail = page.getByPlaceholder('请输入街道、楼牌号等')
  await expect.poll(() => detail.inputValue()).toMatch(/^青禾路/)
  await page.getByText('浙江省，杭州市，上城区').waitFor()

  await button(page, '定位').tap()
  await expect.poll(() => button(page, '确定').isEnabled()).toBe(true)
  const search = page.getByPlaceholder('搜索小区、写字楼、街道')
  await search.focus()
  await compose(page, 'beiyuan')
  await page.waitForTimeout(1000) // A pause in the typing.
  // It would take the place where the phone is.
  expect(await button(page, '确定').isEnabled()).toBe(false)
  await search.fill('北苑菜场')
  expect(await button(page, '确定').isEnabled()).toBe(false)
  await page.getByRole('button', { name: /^北苑菜场/ }).tap()
  await button(page, '确定').tap()
  await page.getByText('浙江省，杭州市，拱墅区').waitFor()
  expect(await detail.inputValue()).toBe('北苑菜场')

  await button(page, '立即保存').tap()
  await page.getByText('请填写收货人姓名').waitFor()
  await button(page, '从通讯录导入').tap()
  await page.getByText('周远').tap()
  await button(page, '立即保存').tap()
  await page.getByText('周远 13900139002').waitFor()
  expect(new URL(page.url()).hash).toBe(`#${LIST}`)
})

test('a form edits the address that it was opened for, whichever was edited since', async () => {
  const page = await shop.open(LIST, { signedIn: true })
  const detail = top(page).getByPlaceholder('请输入街道、楼牌号等')
  async function edit(index: number) {
    await top(page).getByRole('button', { name: /编辑/ }).nth(index).tap()
    await arrives(page, '/user-address/form/')
    return detail.inputValue()
  }
  const first = await edit(0)
  await follow(page, LIST)
  await arrives(page, LIST)
  expect(await edit(1)).not.toBe(first)
  for (const url of [LIST, '/user-address/form/']) {
    await tap(page, '返回')
    await arrives(page, url)
  }
  await page.reload()
  await expect.poll(() => detail.inputValue()).toBe(first)
})

test('back closes the map before the form; without a position the address is typed', async () => {
  const page = await shop.open(LIST, {
    signedIn: true,
    before: (phone) => phone.route(/geocoder.*location=/, (route) => route.abort()),
  })
  await button(page, '新建收货地址').tap()
  await page.getByText('无法获取当前位置').waitFor()
  await page.getByPlaceholder('请输入姓名').fill('林小满')
  await button(page, '定位').tap()
  await page.getByText('附近地址加载失败').waitFor()
  await page.goBack()
  await page.getByText('附近地址加载失败').waitFor({ state: 'hidden' })
  expect(await page.getByPlaceholder('请输入姓名').inputValue()).toBe('林小满')

  await page.getByPlaceholder('请输入电话').fill('13900139003')
  await page.getByPlaceholder('请输入街道、楼牌号等').fill('中山路 10 号')
  await button(page, '立即保存').tap()
  await page.getByText('请选择所在地区').waitFor()
  await page.getByText('选择省，选择市，选择区').tap()
  await page.getByText('浙江省', { exact: true }).tap()
  await button(page, '确认').tap()
  await button(page, '立即保存').tap()
  await page.getByText('林小满 13900139003').waitFor()
})

test('pickup points are sorted by where the phone is, then by a chosen address', async () => {
  const page = await shop.open('/pages/user/user-hold-address/index?shopId=301', {
    signedIn: true,
    before: located,
  })
  const nearest = () => page.getByRole('button', { name: /^距离最近/ }).innerText()
  await expect.poll(nearest).toContain('青禾百货总店')
  const chosen = page.getByRole('button', { pressed: true })
  await chosen.waitFor()

  await page.getByText('青禾路').first().tap()
  await page.getByText('柳浪小区').tap()
  await expect.poll(nearest).toContain('青禾百货北苑店')

  await button(page, '重新定位').tap()
  await expect.poll(nearest).toContain('青禾百货总店')
  expect(await chosen.count()).toBe(0)

  // From an address without a position, another one would be the nearest.
  const { addresses, members } = shop.store.state
  Object.assign(addresses.of(members.first)[1], { latitude: null, longitude: null })
  await page.getByText('青禾路').first().tap()
  await page.getByText('梧桐里').tap()
  await page.getByText('请先完善当前收货地址的经纬度').waitFor()
  expect(await nearest()).toContain('青禾百货总店')
})

test('the map opens on the nearest pick-up point, however slow the map service is', async () => {
  const page = await shop.open('/pages/user/user-hold-address/index?shopId=301', {
    signedIn: true,
    async before(phone) {
      await phone.context().grantPermissions(['geolocation'])
      await phone.context().setGeolocation({ latitude: 30.2455, longitude: 120.153 })
      await hold(phone, '**/map/ws/geocoder/**')
    },
  })
  const distance = await page.getByRole('button', { name: /^距离最近/ }).innerText()
  expect(Number(/[\d.]+/.exec(distance)![0])).toBeGreaterThan(1.2)
  const map = (await page.locator('.points-map').boundingBox())!
  const pointsAt = async () => {
    const marker = (await page.locator('.leaflet-marker-icon[style*="40px"]').boundingBox())!
    return [marker.x + marker.width / 2 - map.x, marker.y + marker.height - map.y].map(Math.round)
  }
  await expect.poll(pointsAt).toEqual([map.width / 2, map.height / 2])
})

test('an edit outlives a reload and a refusal, and its save leads on to the list', async () => {
  const page = await shop.open(LIST, { signedIn: true })
  await button(page, '编辑').first().waitFor()
  const count = await button(page, '编辑').count()
  await button(page, '编辑').first().tap()
  await page.getByText('编辑收货地址').waitFor()
  await page.reload()
  await page.getByText('编辑收货地址').waitFor()
  await page.getByPlaceholder('请输入姓名').fill('改名')

  const refusal = { json: { code: 90002, msg: '暂不能保存' } }
  await page.route('**/mallapi/useraddress', (route) => route.fulfill(refusal), { times: 1 })
  await button(page, '立即保存').tap()
  await page.getByText('暂不能保存').waitFor()
  await button(page, '确定').tap()

  await button(page, '立即保存').tap()
  await page.getByText(/^改名 1/).waitFor()
  expect(await button(page, '编辑').count()).toBe(count)
})
