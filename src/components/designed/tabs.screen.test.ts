import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { designPage, pullDown } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { follow, tap, top } from '../../../tests/steps'

const shop = useShop()

const band = (title: string) => ({ componentName: 'headdivComponent', data: { title } })

test('the third tab shows the page that a link names, also when it is alive already', async () => {
  const page = await shop.open('/pages/third-tab/index?id=1', {
    async before(phone) {
      await designPage(phone, 1, [band('第一页')])
      await designPage(phone, 2, [band('第二页')])
    },
  })
  await page.getByText('第一页').waitFor()
  await follow(page, '/pages/third-tab/index?id=2')
  await page.getByText('第二页').waitFor()
})

test('a tab that the open-screen advert links to has its tab bar', async () => {
  const data = {
    imgUrl: '/pictures/dressing/open-screen.png',
    showMinutes: 600,
    linkUrl: '/pages/second-tab/index',
  }
  const page = await shop.open('', {
    before: (phone) =>
      phone.route('**/advertisementinfo/detail*', (route) => route.fulfill({ json: { code: 0, data } })),
  })
  await page.locator('#home-splash-ad').tap()
  await page.getByRole('navigation').waitFor()
})

test('the tabs, and a micro-page under a search, are shared from their bar', async () => {
  const page = await shop.open('/pages/home/index', {
    signedIn: true,
    phone: { system: 'android', plugins: { Share: { share: () => ({}) } } },
    before: (phone) =>
      designPage(phone, 9, [
        { componentName: 'searchComponent', data: {} },
        { componentName: 'swellComponent', data: { activityId: '2561' } },
      ]),
  })
  const shared = async () => {
    const calls = nativeSide(page).calls('Share', 'share')
    return JSON.stringify((await calls).at(-1) ?? '')
  }
  for (const [url, title] of [
    ['/pages/home/index', '青禾美妆'],
    ['/pages/second-tab/index', '青禾好物'],
    ['/pages/third-tab/index', '逛逛'],
  ]) {
    await follow(page, url)
    await tap(page, '分享')
    await expect.poll(shared).toContain(`"title":"${title}`)
    expect(await shared()).toMatch(/\?id=100\d&sharer_user_code=QH1007"/)
  }
  await follow(page, '/pages/tab-personal/index')
  await tap(page, '分享')
  await expect.poll(shared).toContain('"title":"来青禾悦选，做我们的会员"')
  // The invitation to the game takes the place of the page's own card.
  await follow(page, '/pages/micro-page/index?id=9')
  await top(page).getByText('邀请').first().waitFor()
  await tap(page, '分享')
  await expect.poll(shared).toContain('newUser=couponInflate&shareId=')
})

test.each([
  [{ leftTitleColor: '#FFFFFF' }, 'dark'],
  [{ leftTitleColor: '#fff' }, 'dark'],
  [{}, 'dark'],
  [{ background: 'rgba(255, 255, 255, 0)' }, 'dark'],
  [{ background: '#ffffff', bgImage: '/pictures/dressing/store.png' }, 'dark'],
  [{ background: '#ffffff', bgImage: '/pictures/dressing/store.png', leftTitleColor: '#fff' }, 'light'],
])('on a light page, the share button beside a search with %j is %s', async (data, expected) => {
  const page = await shop.open('/pages/micro-page/index?id=1', {
    before: (phone) => designPage(phone, 1, [{ componentName: 'searchComponent', data }]),
  })
  const shareButton = top(page).getByRole('button', { name: '分享' })
  const colour = await shareButton.evaluate((button) => getComputedStyle(button).color)
  expect(Math.max(...colour.match(/\d+/g)!.map(Number)) < 80 ? 'dark' : 'light').toBe(expected)
})

test('category tabs that fill the bar leave no room for its share button', async () => {
  const categories = (count: number) => {
    const navButtons = Array(count).fill({ navName: '分类', itemWidth: 60, isNewPage: 0 })
    return [{ componentName: 'goodsCategoryComponent', data: { background: '#f5f5f5', navButtons } }]
  }
  const page = await shop.open('/pages/micro-page/index?id=1', {
    async before(phone) {
      await designPage(phone, 1, categories(5))
      await designPage(phone, 2, categories(6))
    },
  })
  const shareButton = top(page).getByRole('button', { name: '分享' })
  await shareButton.waitFor()
  expect(await shareButton.evaluate((button) => getComputedStyle(button).color)).toBe('rgb(51, 51, 51)')
  await follow(page, '/pages/micro-page/index?id=2')
  await top(page).locator('#category-nav-5').waitFor()
  await shareButton.waitFor({ state: 'detached' })
})

test('a category swap starts the goods rows at their beginning', async () => {
  const row = (title: string) => ({
    componentName: 'goodsRowComponent',
    data: { title, titleShow: 1, goodsList: [1, 2, 3, 4, 5, 6].map((id) => ({ id, name: '商品' })) },
  })
  const page = await shop.open('')
  await page.locator('#category-nav-1').waitFor()
  await page.route('**/pagedevise/detail*', (route) =>
    route.fulfill({
      json: { code: 0, data: { id: 1, pageComponent: { componentsList: [row(route.request().url())] } } },
    }),
  )
  const title = page.locator('.goods-row h2').first()
  const goods = page.locator('.goods-row .goods')
  await page.locator('#category-nav-1').tap()
  await expect.poll(() => title.innerText()).toContain('pagedevise')
  const first = await title.innerText()
  await goods.evaluate((element) => (element.scrollLeft = 200))
  await page.locator('#category-nav-2').tap()
  await expect.poll(() => title.innerText()).not.toBe(first)
  expect(await goods.evaluate(({ scrollLeft }) => scrollLeft)).toBe(0)
})

test('a refresh tries a failed picture again', async () => {
  const imageUrl = '/pictures/dressing/store.png'
  const page = await shop.open('/pages/micro-page/index?id=1', {
    async before(phone) {
      await designPage(phone, 1, [{ componentName: 'imageComponent', data: { imageUrl, height: 170 } }])
      await phone.route('**/dressing/store.png*', (route) => route.abort())
    },
  })
  await page.locator('img.failed').waitFor()
  await page.unroute('**/dressing/store.png*')
  await pullDown(page)
  await page.locator('img.picture[src*="dressing/store"]:not(.awaited)').waitFor()
})

test('no text of a price tag is smaller than 8 px', async () => {
  const page = await shop.open('')
  const tags = page.locator('.picture .tag .line')
  await tags.first().waitFor()
  const sizes = await tags
    .locator('*')
    .evaluateAll((all) =>
      all.map((each) => parseFloat(getComputedStyle(each).fontSize) * each.currentCSSZoom),
    )
  expect(Math.min(...sizes)).toBeGreaterThanOrEqual(8)
})
