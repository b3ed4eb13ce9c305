import type { Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { at } from '../../tests/phone'
import { useShop } from '../../tests/shop'
import { follow } from '../../tests/steps'

const shop = useShop()

const SERVICES = '/workshop/services'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Opens the page over another one, so that the back key has somewhere to go. */
async function openServices() {
  const page = await shop.open('/workshop/index', { signedIn: true })
  await button(page, 'services').tap()
  await button(page, 'preview').waitFor()
  return page
}

async function screenshotOf(picture: Locator) {
  await picture.evaluate((image: HTMLImageElement) => image.decode())
  // On black, so that only the code's own margin serves as its quiet zone.
  return sharp(await picture.screenshot())
    .extend({ top: 40, right: 40, bottom: 40, left: 40, background: '#000' })
    .toBuffer()
}

test.each([
  ['条形码', '6900000050019', '/pages/goods/goods-detail/index?id=5001'],
  ['二维码', 'https://qinghe.example/p/2003', '/pages/micro-page/index?id=2003'],
])("the app's scanner reads the %s from a small screen", async (name, text, target) => {
  const page = await shop.open(SERVICES, { width: 320 })
  await page.getByLabel('code').fill(text)
  const buffer = await screenshotOf(page.getByAltText(name))

  const scanner = await shop.open('')
  await scanner.locator('#search-scan-top').tap()
  const chooser = scanner.waitForEvent('filechooser')
  await button(scanner, '相册').tap()
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
  await expect.poll(() => at(scanner)).toContain(target)
})

test('the preview closes by the back key before its page does, and when another page opens', async () => {
  const page = await openServices()
  const preview = page.getByRole('dialog', { name: '图片预览' })
  await button(page, 'preview').tap()
  await preview.getByText('2 / 3').waitFor()
  await page.goBack()
  await preview.waitFor({ state: 'detached' })
  await expect.poll(() => at(page)).toBe(SERVICES)

  await page.getByAltText('二维码').tap()
  await preview.locator('img').tap()
  await preview.waitFor({ state: 'detached' })

  await page.getByAltText('条形码').tap()
  await preview.waitFor()
  await follow(page, '/workshop/prices')
  await preview.waitFor({ state: 'detached' })
})

test('a place opens on the map by its position or by its address', async () => {
  const page = await openServices()
  const map = page.getByRole('dialog', { name: '青禾百货总店' })
  for (const name of ['map by position', 'map by address']) {
    await button(page, name).tap()
    await map.locator('.leaflet-marker-icon').waitFor()
    await expect.poll(() => map.evaluate((view) => view.contains(document.activeElement))).toBe(true)
    await map.getByRole('button', { name: '返回' }).tap()
    await map.waitFor({ state: 'detached' })
  }
})

test('a pick uploads as many pictures as are free, under file names, and reports the one that failed', async () => {
  const page = await openServices()
  const names: string[] = []
  await page.exposeFunction('sent', (name: string) => names.push(name))
  await page.evaluate(`{
    const send = fetch
    fetch = (url, call) => (call?.body instanceof FormData && sent(call.body.get('file').name), send(url, call))
  }`)
  let count = 0
  await page.route('**/mallapi/file/upload', (route) =>
    ++count === 2 ? route.fulfill({ json: { msg: '太大' } }) : route.continue(),
  )
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'upload').tap()
  await page.getByText('从相册选择').tap()
  const buffer = await sharp({ create: { width: 8, height: 8, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  const file = { name: 'photo.png', mimeType: 'image/png', buffer }
  await (await chooser).setFiles([file, file, file, file])

  await page.getByText('上传失败：{"msg":"太大"}').waitFor()
  expect(await page.getByAltText('uploaded').count()).toBe(2)
  await page
    .getByAltText('uploaded')
    .first()
    .evaluate((image: HTMLImageElement) => image.decode())
  expect(names).toEqual(Array(3).fill(expect.stringMatching(/^[\d-]+\.png$/)))
})
