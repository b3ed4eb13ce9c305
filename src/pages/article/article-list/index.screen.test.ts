import { expect, test } from 'vitest'
import { useShop } from '../../../../tests/shop'

const shop = useShop()
const LIST = '/pages/article/article-list/index'

test('the list pages on, survives a failed page, and leads to an article and its goods', async () => {
  let failing = true
  const page = await shop.open(LIST, {
    before: (phone) =>
      phone.route('**/articleinfo/page*', (route) =>
        failing && route.request().url().includes('current=2')
          ? route.fulfill({ status: 502 })
          : route.continue(),
      ),
  })
  const cards = page.locator('.card[role=link]')
  await expect.poll(() => cards.count()).toBe(10)

  await cards.last().scrollIntoViewIfNeeded()
  await page.getByText('服务器维护中，请稍后再来').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
  failing = false
  await page.getByRole('button', { name: '加载失败，点击重试' }).tap()
  await page.getByText('没有更多了').waitFor()
  expect(await cards.count()).toBe(12)

  await page.getByRole('tab', { name: '风味' }).tap()
  await expect.poll(() => cards.count()).toBe(3)
  await cards.first().tap()
  await page.getByRole('heading', { name: '明前龙井，三分钟泡出豆香', level: 1 }).waitFor()
  await page.getByText('烧开后掀盖晾三分钟').waitFor()
  await expect
    .poll(() => page.locator('#toPage .name').allInnerTexts())
    .toEqual(['明前龙井 礼盒装 250g', '紫砂茶壶 一壶四杯'])
})

test('an article for larger screens fits, and only pictures to swipe through are wider', async () => {
  const pixel = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'
  const articleContent = `
    <img src="${pixel}" style="max-width: 100%; width: 750px; height: 500px; min-height: 1px">
    <div style="background: none repeat scroll 0 0 #fff"><p style="width: 750px; line-height: 150%">正文</p></div>
    <img src="${pixel}" style="width: 100%; height: 1px">
    <div style="overflow-x: auto"><p style="width: 300%">图片</p><img src="${pixel}" style="width: 750px"></div>
    <table style="table-layout: fixed" width="900"><tr><td width="600">尺码</td><td width="300">身高</td></tr></table>
    <table style="width: 432pt"><tr><td nowrap>${'适合身高'.repeat(20)}</td></tr></table>
    <table style="table-layout: fixed; width: 100%"><tr><td style="padding: 0">${'x'.repeat(99)}</td><td>价格</td></tr></table>
    <div style="overflow: auto"><table><tr><td style="white-space: nowrap">${'适合身高'.repeat(20)}</td></tr></table></div>
    <p><img src="file:///C:/clip_image002.png" style="max-width: 100%"></p>`
  const page = await shop.open('/pages/article/article-info/index?id=1', {
    before: (phone) =>
      phone.route('**/articleinfo/1', (route) =>
        route.fulfill({ json: { code: 0, data: { id: 1, articleTitle: '标题', articleContent } } }),
      ),
  })
  await page.getByText('正文').waitFor()
  const shapes = await page.locator('.rich').evaluate((text) =>
    [...text.querySelectorAll<HTMLElement>('[style]')].map(({ offsetWidth, offsetHeight, tagName }) => {
      const width = Math.round((offsetWidth / text.clientWidth) * 10) / 10
      return tagName === 'IMG' ? [width, offsetHeight === offsetWidth ? 'square' : offsetHeight] : [width]
    }),
  )
  expect(shapes).toEqual([
    ...[[1, 'square'], [1], [1], [1, 1], [1], [3], [1, 'square'], [1], [1], [1], [0.5]],
    ...[[1], [3.5], [0, 'square']],
  ])
})

test.each([
  ['without a size', ''],
  ['as editors write them', 'style="max-width: 100%; height: auto"'],
])('pictures %s load when the reader of an article comes near them', async (_kind, style) => {
  const articleContent = Array.from(
    { length: 20 },
    (_, index) => `<p>第${index}张<img src="/pictures/goods/5001-1.png?${index}" ${style}></p>`,
  ).join('')
  const asked: string[] = []
  const page = await shop.open('/pages/article/article-info/index?id=1', {
    before: (phone) => {
      phone.on('request', (request) => asked.push(new URL(request.url()).search))
      return phone.route('**/articleinfo/1', (route) =>
        route.fulfill({ json: { code: 0, data: { id: 1, articleTitle: '标题', articleContent } } }),
      )
    },
  })
  const isLoaded = (picture: Element) => (picture as HTMLImageElement).naturalWidth > 0
  const pictures = page.locator('.rich img')
  await expect.poll(() => pictures.first().evaluate(isLoaded)).toBe(true)
  expect(asked).not.toContain('?19')

  await pictures.last().scrollIntoViewIfNeeded()
  await expect.poll(() => pictures.last().evaluate(isLoaded)).toBe(true)
})

test('small pictures of an article stand in their line, and those without a scheme are found', async () => {
  const articleContent = `<p style="text-align: center">
    <img src="//pictures.example/1.png" width="100"><strong><img src="/pictures/goods/5001-1.png" width="100"></strong></p>
    <p style="padding: 0 10px; text-indent: 2em"><img src="/pictures/goods/5001-1.png"></p>`
  const page = await shop.open('/pages/article/article-info/index?id=1', {
    async before(phone) {
      await phone.route('https://pictures.example/1.png', (route) =>
        route.fulfill({ path: 'public/static/public/img/logo.svg', contentType: 'image/svg+xml' }),
      )
      await phone.route('**/articleinfo/1', (route) =>
        route.fulfill({ json: { code: 0, data: { id: 1, articleTitle: '标题', articleContent } } }),
      )
    },
  })
  const places = () =>
    page
      .locator('.rich img')
      .evaluateAll((pictures) => pictures.map((picture) => Math.round(picture.getBoundingClientRect().x)))
  await expect.poll(places).toEqual([95, 195, 27])
})

test('the flat pieces of a picture that was cut up stay together', async () => {
  const piece = '<svg xmlns="http://www.w3.org/2000/svg" width="750" height="12"/>'
  const pieces = '<img src="/pictures/piece.svg">'.repeat(3)
  const articleContent = `<p>${pieces}</p><p style="padding: 0 10px">${pieces}</p>`
  const page = await shop.open('/pages/article/article-info/index?id=1', {
    async before(phone) {
      await phone.route('**/pictures/piece.svg', (route) =>
        route.fulfill({ body: piece, contentType: 'image/svg+xml' }),
      )
      await phone.route('**/articleinfo/1', (route) =>
        route.fulfill({ json: { code: 0, data: { id: 1, articleTitle: '标题', articleContent } } }),
      )
    },
  })
  const heights = () =>
    page.locator('.rich p').evaluateAll((lines) => lines.map((line) => Math.round(line.clientHeight)))
  await expect.poll(heights).toEqual([17, 16])
})

test('an article keeps its pictures and formatting, and nothing in it runs or leaves its place', async () => {
  const articleContent = `
    <p style="color: rgb(1, 2, 3)">正文<img src="/pictures/goods/5001-1.png" width="800" onload="window.ran = 1"></p>
    <img src="nowhere" onerror="window.ran = 2"><script>window.ran = 3</script>
    <style>.card { display: none }</style>
    <iframe src="javascript:parent.ran = 4"></iframe><a href="javascript:window.ran = 5">坏链接</a>
    <map name="m"><area shape="default" href="https://other.example/"></map>
    <a href="/pages/article/article-list/index">更多文章</a>
    <div id="overlays" style="position: fixed; inset: 0; background: red">盖住</div>
    <label for="toPage" data-scroller>按钮</label>
    <form action="https://other.example/"><input type="password"><button>登录</button></form>`
  const page = await shop.open('/pages/article/article-info/index?id=1', {
    before: (phone) =>
      phone.route('**/articleinfo/1', (route) =>
        route.fulfill({ json: { code: 0, data: { id: 1, articleTitle: '标题', articleContent } } }),
      ),
  })
  const text = page.locator('.rich p')
  await text.waitFor()
  expect(await text.evaluate((element) => getComputedStyle(element).color)).toBe('rgb(1, 2, 3)')
  const { width } = (await text.locator('img').boundingBox())!
  expect(width).toBeLessThan(390)

  // A label could press the app's own buttons, a marked element pass for a part of the page, and a form ask for a password.
  expect(await page.locator('.rich :is([id], [for], [data-scroller], form, input, button)').count()).toBe(0)

  await page.getByText('坏链接').dispatchEvent('click')
  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
  const bar = (await page.locator('header').boundingBox())!
  expect((await page.getByText('盖住').boundingBox())!.y).toBeGreaterThan(bar.height)

  await page.locator('area').dispatchEvent('click')
  await page.locator('iframe[src="https://other.example/"]').waitFor()
  await page.goBack()

  await page.getByText('更多文章').dispatchEvent('click')
  await page.locator('.card[role=link]').first().waitFor()
})

test('an article that did not come is asked for again', async () => {
  let online = false
  const page = await shop.open('/pages/article/article-info/index?id=701', {
    before: (phone) =>
      phone.route('**/articleinfo/701', (route) => (online ? route.continue() : route.abort())),
  })
  await page.getByRole('button', { name: '确定' }).tap()
  online = true
  await page.getByRole('button', { name: '重试' }).tap()
  await page.getByRole('heading', { name: '冬天嘴唇总起皮？先把这三步做对', level: 1 }).waitFor()
})
