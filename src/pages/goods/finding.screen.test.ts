import type { Page, Route } from 'playwright-core'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { at, compose, dismiss, drag, scrollTo, smallControls, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { signIn, top, watchBodies } from '../../../tests/steps'

const shop = useShop()

const LIST = '/pages/goods/goods-list/index'

const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })
const searchBox = (page: Page) => top(page).locator('[data-name=进入搜索页]')
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true })

async function scrollUntil(page: Page, text: string, scroll = () => scrollTo(page, 1e6)) {
  await expect.poll(async () => (await scroll(), top(page).getByText(text).count())).toBeGreaterThan(0)
}

test('from the home page to sorted results, a new search, and the history', async () => {
  const page = await shop.open()
  const sent = watchQueries(page, 'getSearchList')
  await page.locator('#search-input-area').tap()
  await top(page).locator('input').fill('礼')
  await page.getByRole('group', { name: '搜索建议' }).getByRole('button', { name: '礼盒', exact: true }).tap()
  await button(page, '价格').tap()
  await expect
    .poll(() => sent.at(-1))
    .toMatchObject({ keyWord: '礼盒', 'sortList[0].columns': 'price_down', 'sortList[0].sortType': '1' })
  await button(page, '仅看有货').tap()
  await button(page, '切换视图').tap()
  await scrollUntil(page, '没有更多了')
  expect(sent.at(-1)).toMatchObject({ start: '20', inventoryState: '0' })

  await searchBox(page).tap()
  await top(page).locator('input').fill(' 跑鞋 ')
  await button(page, '搜索').tap()
  await top(page).getByText('轻量缓震跑鞋').waitFor()
  expect(sent.at(-1)).toMatchObject({ keyWord: '跑鞋', start: '0', searchType: '自定义' })

  const field = top(page).locator('input')
  await searchBox(page).locator('.clear').tap()
  await expect.poll(() => field.inputValue()).toBe('跑鞋')
  await page.keyboard.type('围巾')
  expect(await field.inputValue()).toBe('围巾')
  await compose(page, 'wa')
  await button(page, '清空').tap()
  expect(await field.evaluate((box) => box === document.activeElement)).toBe(true)
  await page.keyboard.type('袜')
  expect(await field.inputValue()).toBe('袜')
  await button(page, '清空').tap()
  const history = top(page).getByRole('region', { name: '历史搜索' })
  expect(await history.locator('[data-type]').allInnerTexts()).toEqual(['跑鞋', '礼盒'])
  expect(await smallControls(page)).toEqual([])
  await button(page, '清空历史搜索').tap()
  await dismiss(page)
  expect(await history.count()).toBe(0)
})

test('a suggestion that fails leaves the last ones, and the typing alone', async () => {
  const page = await shop.open('/pages/base/search/index')
  const input = top(page).locator('input')
  const suggestions = page.getByRole('group', { name: '搜索建议' })
  await input.fill('礼')
  await suggestions.waitFor()
  const failed = page.waitForEvent('requestfailed')
  await page.route(/礼盒|%E7%A4%BC%E7%9B%92/, (route) => route.abort())
  await input.pressSequentially('盒')
  await failed
  await input.pressSequentially('装')
  expect(await input.inputValue()).toBe('礼盒装')
  expect(await page.locator('#overlays .van-dialog').count()).toBe(0)
  await suggestions.waitFor()
})

test('a guest who signs in from the results comes back to the search on screen', async () => {
  const page = await shop.open(`${LIST}?name=礼盒&title=礼盒`)
  await searchBox(page).tap()
  await top(page).locator('input').fill('口红')
  await button(page, '搜索').tap()
  await expect.poll(() => searchBox(page).innerText()).toContain('口红')
  await page.reload()
  await expect.poll(() => searchBox(page).innerText()).toContain('口红')
  const sent = watchQueries(page, 'getSearchList')
  const sorted = { keyWord: '口红', 'sortList[0].columns': 'price_down' }
  await button(page, '价格').tap()
  await expect.poll(() => sent.at(-1)).toMatchObject(sorted)
  await button(page, '加入购物车').first().tap()
  await expect.poll(() => at(page)).toContain('/pages/login/')
  const way = decodeURIComponent(decodeURIComponent(at(page)))
  expect(way).toMatch(/name=口红&.*title=口红/)
  expect(way).not.toContain('礼盒')
  await signIn(page)
  await expect.poll(() => sent).toHaveLength(2)
  expect(sent[1]).toMatchObject(sorted)
})

test('far down a list the floating cart still shows its count', async () => {
  const page = await shop.open(`${LIST}?name=礼盒`, { signedIn: true })
  await button(page, '加入购物车').first().waitFor()
  await scrollTo(page, 600)
  await top(page).locator('[data-aside=true]').getByText('7').tap({ trial: true })
})

test("a shop's name brings its header and chips, and a new keyword takes them away", async () => {
  const page = await shop.open(`${LIST}?name=青禾美妆馆`)
  const sent = watchQueries(page, 'getSearchList')
  await button(page, '进店').waitFor()
  // The store may answer a category with those below it. Only a tap on the chosen one takes it off again.
  await page.route(/getSearchList.*brandCategoryShopFirst=3/, async (route) => {
    const json = await (await route.fetch()).json()
    json.data.result.brandCategoryShopList = [{ id: '7', name: '香水礼盒', level: '2' }]
    await route.fulfill({ json })
  })
  await button(page, '精选礼盒').tap()
  await button(page, '香水礼盒').waitFor()
  await top(page).getByRole('button', { name: '精选礼盒', pressed: true }).waitFor()
  await button(page, '口红').tap()
  await top(page).getByText('迷你口红礼盒').waitFor()
  await expect
    .poll(() => sent.at(-1))
    .toMatchObject({ brandCategoryShopFirst: '301112', goodsCategoryParameterOptionId: 'lipstick' })

  await searchBox(page).tap()
  await top(page).locator('input').fill('zzz')
  await button(page, '搜索').tap()
  await button(page, '反馈意见').tap()
  expect(await button(page, '进店').count()).toBe(0)
  expect(sent.at(-1)).toMatchObject({ keyWord: 'zzz', brandCategoryShopFirst: '' })
  expect(sent.at(-1)?.goodsCategoryParameterOptionId).toBeFalsy()

  expect(await button(page, '提交').isDisabled()).toBe(true)
  await page.getByRole('checkbox', { name: '其他' }).tap()
  await page.locator('textarea').fill('想要雨靴')
  const feedback = page.waitForRequest('**/searchfeedback')
  await button(page, '提交').tap()
  expect((await feedback).postDataJSON()).toEqual({ words: 'zzz', content: '[\n"其他";\n"想要雨靴";\n]' })
  await page.getByText('提交成功').waitFor()
})

test('the shop between the goods stays the first one, whatever later pages bring', async () => {
  const page = await shop.open(`${LIST}?name=青禾美妆馆`)
  const others = page.locator('#goods-row-shop-link')
  await page.route(/getSearchList\?.*start=(?!0&)/, async (route) => {
    const json = await (await route.fetch()).json()
    json.data.result.otherShopInfos = [{ id: '302', name: '北岸运动', goodsList: [] }]
    await route.fulfill({ json })
  })
  await scrollUntil(page, '没有更多了')
  await expect.poll(async () => (await scrollTo(page, 1200), others.allInnerTexts())).toHaveLength(1)
  expect(await others.innerText()).toContain('素织女装')

  await scrollTo(page, 0)
  await button(page, '切换视图').tap()
  await expect.poll(() => others.innerText()).toContain('北岸运动')
})

test('a late response to an older sort is dropped, with its extras', async () => {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  const late = { result: { tip: '旧的提示', items: [{ goodsInfo: { id: '1', name: '旧的商品' } }] } }
  const holdFirst = vi.fn((route: Route) => held.then(() => route.fulfill({ json: { code: 0, data: late } })))
  const page = await shop.open(`${LIST}?name=跑鞋`)
  await page.getByText('轻量缓震跑鞋').waitFor()
  await page.route('**/getSearchList?*', holdFirst, { times: 1 })
  await button(page, '销量').tap()
  await expect.poll(() => holdFirst).toHaveBeenCalled()
  await button(page, '价格').tap()
  await page.getByText('轻量缓震跑鞋').waitFor()
  const arrived = page.waitForEvent('requestfinished', (request) => request.url().includes('getSearchList'))
  release()
  await arrived
  await button(page, '切换视图').tap()
  expect(await page.getByText('旧的').count()).toBe(0)
})

test('a long category scrolls, and only a pull past its ends switches', async () => {
  const page = await shop.open('/pages/goods/goods-category/index')
  const pane = page.locator('.pane .scroller')
  const selected = () => page.locator('[role=tab][aria-selected=true]').innerText()
  await button(page, '口红').first().waitFor()

  await drag(page, [240, 600], [0, -200])
  expect(await selected()).toBe('美妆个护')
  await expect
    .poll(
      async () => (
        await pane.evaluate((box) => box.scrollTo(0, 1e6)),
        page.locator('.chip-bar [aria-pressed=true]').innerText()
      ),
    )
    .toBe('推荐品牌')
  await drag(page, [240, 600], [0, -200])
  await expect.poll(selected).toBe('运动户外')

  const swipe = (...way: number[]) =>
    pane.evaluate((box, way) => {
      const touch = (type: string, pageY: number) => {
        const touches = [new Touch({ identifier: 0, target: box, pageY })]
        box.dispatchEvent(new TouchEvent(type, { touches, changedTouches: touches, bubbles: true }))
      }
      touch('touchstart', way[0])
      for (const y of way) touch('touchmove', y)
      touch('touchend', way.at(-1)!)
      return box.scrollTop
    }, way)
  // A pull is taken from the browser at its first px, and may turn out to be a swipe.
  expect(await swipe(400, 401, 400, 350)).toBe(50)
  await pane.evaluate((box) => box.scrollTo(0, 0))
  // An iPhone reports the first px of a pull too, which may go the other way.
  await swipe(300, 299, 420, 540)
  await expect.poll(selected).toBe('美妆个护')

  await button(page, '初绽').tap()
  await top(page).getByText('丝绒哑光口红').waitFor()
})

test('a photo is uploaded, found in the history, searched by its URL, and deleted', async () => {
  const page = await shop.open('/pages/goods/goods-category/index', { signedIn: true })
  await button(page, '拍照搜索').tap()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '从相册选择').tap()
  const buffer = await sharp({ create: { width: 8, height: 8, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
  await page.getByText('件相似商品').waitFor()

  await button(page, '返回').tap()
  await button(page, '拍照搜索').tap()
  await button(page, '从历史记录中选取').tap()
  await tab(page, '我拍过的').tap()
  const photos = page.locator('[data-content=点击预览拍摄过的图片]')
  await expect.poll(() => photos.count()).toBe(4)

  await photos.first().dispatchEvent('pointerdown')
  await page.getByText('确定删除该图片记录?').waitFor()
  await dismiss(page)
  await expect.poll(() => photos.count()).toBe(3)

  await photos.first().tap()
  const search = page.waitForRequest('**/searchImageByUrl')
  await button(page, '确定').tap()
  expect((await search).postDataJSON()).toEqual({ picUrl: '/pictures/goods/5027-2.png' })
  await top(page).getByText('件相似商品').waitFor()
})

test('lifting the finger after a long press on a photo does not confirm its deletion', async () => {
  const photo = { picUrl: '/pictures/goods/5027-2.png', createTime: '2026-01-02 10:00:00' }
  const records = Array.from({ length: 9 }, (_, id) => ({ ...photo, id: String(id) }))
  const before = (phone: Page) =>
    phone.route('**/photoRecord?*', (route) => route.fulfill({ json: { code: 0, data: { records } } }))
  const page = await shop.open('/pages/camera/select-list', { signedIn: true, before })
  const removed = watchBodies(page, '/imageSearch/remove')
  await tab(page, '我拍过的').tap()
  await page.locator('[data-content=点击预览拍摄过的图片]').last().tap({ trial: true })
  // The finger rests where "确定" comes, for longer than a new dialog takes no taps.
  await drag(page, [320, 440], [0, 0], async () => {
    await page.getByText('确定删除该图片记录?').waitFor()
    await page.waitForTimeout(600)
  })
  await page.getByRole('button', { name: '我再想想' }).tap()
  expect(removed).toEqual([])
})

test("a failed tab of the sales ranking never shows another category's goods", async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001', { signedIn: true })
  await button(page, /品类销量排行榜/).tap()
  await page.getByText('榜首12天').waitFor()
  await page.route('**/rankByCateId?*', (route) => route.fulfill({ status: 502 }), { times: 1 })
  await tab(page, '精选礼盒').tap()
  await dismiss(page)
  expect(await top(page).getByText('榜首').count()).toBe(0)
  await button(page, '重试').tap()
  await top(page).getByText('迷你口红礼盒').waitFor()
  await page.getByText('精选礼盒品类排行榜').waitFor()
})

test('groups page to their end, and a scanned code wins over the ids', async () => {
  shop.store.state.content.themeStyles = { goodsgroupBackgroundColor: '#fff4e8' }
  const page = await shop.open(
    `/pages/goods/goods-bygroup/index?groupIds=tech&scene=${encodeURIComponent('gifts,food&x')}`,
  )
  const sent = watchQueries(page, 'pageByGroupId')
  await scrollUntil(page, '没有更多了', () =>
    page.locator('.goods [data-scroller]').evaluate((box) => box.scrollTo(0, 1e6)),
  )
  expect(sent.at(-1)).toMatchObject({ goodsGroupIds: 'gifts', current: '2', size: '20' })
  await tab(page, '食集').tap()
  await page.getByText('赣南脐橙').waitFor()
  // The selected name is as pale as the bar.
  const ground = await tab(page, '食集').evaluate((chosen) => getComputedStyle(chosen).backgroundColor)
  expect(ground).not.toBe('rgb(255, 255, 255)')
})

test('a bar code that two goods share lists both', async () => {
  const page = await shop.open()
  await page.locator('#search-scan-top').tap()
  await page.locator('#overlays input').fill('6900000000007')
  await page.keyboard.press('Enter')
  await expect.poll(() => at(page)).toContain('/pages/goods/goods-code-list/index')
  await expect.poll(() => top(page).locator('.kit-card #toPage').count()).toBe(2)
  await page.reload()
  await expect.poll(() => top(page).locator('.kit-card #toPage').count()).toBe(2)
})

test('another order begins with its first goods, right under the sort bar', async () => {
  const page = await shop.open(`${LIST}?couponId=763`, { signedIn: true })
  const first = top(page).locator('.results #toPage').first()
  await first.waitFor()
  await Promise.all([page.waitForResponse('**/getGoodsInfoByCouponId?*current=2*'), scrollTo(page, 1e6)])
  await scrollTo(page, 1e6)
  const sent = watchQueries(page, 'getGoodsInfoByCouponId')
  await button(page, '价格').tap()
  await expect.poll(() => sent.length).toBe(1)
  await first.waitFor()
  const bar = (await button(page, '价格').boundingBox())!
  const { y } = (await first.boundingBox())!
  expect(y - bar.y - bar.height).toBeGreaterThanOrEqual(0)
  expect(y - bar.y - bar.height).toBeLessThan(40)
  expect(sent.map(({ current }) => current)).toEqual(['1'])
})
