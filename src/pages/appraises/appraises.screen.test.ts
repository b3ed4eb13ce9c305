import type { Route } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  choose,
  confirm,
  expireNext,
  loseResponse,
  refuseOnce,
  sees,
  signIn,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const TEXT = '说说你的使用心得吧'
const open = (url: string) => shop.open(`/pages/appraises/${url}`, { signedIn: true })

test('an order is appraised with scores, text and at most nine pictures, once they are uploaded', async () => {
  const page = await open('form/index?orderId=9314')
  const posts = watchBodies(page, '/goodsappraises')
  await page.getByPlaceholder(TEXT).first().fill('颜色很正')
  await page.locator('[data-name=商品评分0]').getByRole('button', { name: '5 分' }).tap()

  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/file/upload', (route) => released.then(() => route.continue()))
  const chooser = page.waitForEvent('filechooser')
  await page.locator('#chooseImage0').tap()
  await page.getByText('从相册选择').tap()
  const buffer = await sharp({ create: { width: 8, height: 8, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  await (await chooser).setFiles(Array(10).fill({ name: 'photo.png', mimeType: 'image/png', buffer }))
  await page.getByText('上传中').waitFor()
  await page.locator('#subAppraises').dispatchEvent('click')
  release()
  await page.locator('#chooseImage0').waitFor({ state: 'detached' })
  expect(await page.getByText('确认提交评价吗？').count()).toBe(0)
  await page.locator('#delImg0').tap()
  await page.locator('#chooseImage0').waitFor()

  await refuseOnce(page, '**/goodsappraises')
  await tap(page, '确认并提交')
  await page.getByText('有商品还没有打分').waitFor()
  await confirm(page, '确认提交评价吗？')
  await confirm(page, '暂时不能办理')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await arrives(page, '/pages/order/order-list/index')
  expect(posts[1]).toMatchObject([
    { orderItemId: '931401', goodsScore: 5, content: '颜色很正', picUrls: { length: 8 } },
    { orderItemId: '931402', goodsScore: 0 },
  ])
  expect(posts[1]).not.toHaveProperty('1.content')
})

test('a photo in a review does not tell where it was taken', async () => {
  const page = await open('form/index?orderId=9315')
  const buffer = await sharp({ create: { width: 8, height: 8, channels: 3, background: 'red' } })
    .jpeg()
    .withExif({ IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 36/1' } })
    .toBuffer()
  const uploaded = page.waitForResponse('**/file/upload')
  const chooser = page.waitForEvent('filechooser')
  await page.locator('#chooseImage0').tap()
  await page.getByText('从相册选择').tap()
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
  const { link } = await (await uploaded).json()
  const picture = await page.request.get(new URL(link, page.url()).href)
  expect(await sharp(await picture.body()).metadata()).not.toHaveProperty('exif')
})

test('a follow-up is written for its own item, and shows in the list on return', async () => {
  const page = await open('list/index?spuId=5001')
  const posts = watchBodies(page, '/goodsappraises')
  await tap(page, '查看图片')
  await page.getByRole('dialog', { name: '图片预览' }).locator('img').first().tap()

  const own = top(page).locator('.appraisal', { hasText: '很喜欢，和描述的一样。' })
  await own.getByText('写追评').tap()
  await page.getByPlaceholder(TEXT).fill('一个月了还很好用')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await own.getByText('一个月了还很好用').waitFor()
  expect(await own.getByText('写追评').count()).toBe(0)
  expect(posts).toMatchObject([[{ orderItemId: '931801', parentId: expect.any(String) }]])
})

test('a follow-up without a response is looked up before it is posted again', async () => {
  const page = await open('form/index?orderId=9318&parentId=1&orderItemId=931801')
  await page.getByPlaceholder(TEXT).fill('还是很好用')
  await loseResponse(page, '**/goodsappraises')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await confirm(page, '接口请求出错')
  await choose(page, '追评可能已提交', '去查看')
  await arrives(page, '/pages/user/user-appraises/index')
})

test('a sign-in that runs out during an upload leads back to what was written', async () => {
  const page = await open('form/index?orderId=9315')
  await page.getByPlaceholder(TEXT).first().fill('颜色很正')
  await expireNext(page, '**/file/upload')
  const chooser = page.waitForEvent('filechooser')
  await page.locator('#chooseImage0').tap()
  await page.getByText('从相册选择').tap()
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await signIn(page)
  await arrives(page, 'form/index?orderId=9315')
  await expect.poll(() => page.getByPlaceholder(TEXT).first().inputValue()).toBe('颜色很正')
  expect(await page.getByText('上传失败').count()).toBe(0)
})

test('a follow-up whose link names no item posts only the items that were written about', async () => {
  const page = await open('form/index?orderId=9318&parentId=1')
  const posts = watchBodies(page, '/goodsappraises')
  await tap(page, '确认并提交')
  await page.locator('.van-toast', { hasText: TEXT }).waitFor()
  await page.getByPlaceholder(TEXT).last().fill('不掉色')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await expect.poll(() => posts).toMatchObject([[{ orderItemId: '931802' }]])
})

test('an unknown order can not be appraised, and a guest can follow nothing up', async () => {
  const form = await open('form/index?orderId=404')
  await sees(form, '无效订单')
  expect(await form.locator('#subAppraises').count()).toBe(0)

  const list = await shop.open('/pages/appraises/list/index?spuId=5002')
  await sees(list, '此用户未填写评价内容')
  expect(await list.getByText('写追评').count()).toBe(0)
})

test('the appraisals of a goods item page to their end', async () => {
  const page = await open('list/index?spuId=5001')
  await sees(page, '规格：')
  const queries = watchQueries(page, '/goodsappraises/page')
  await expect.poll(() => scrollTo(page, 1e6).then(() => page.getByText('没有更多了').count())).toBe(1)
  expect(queries).toMatchObject([{ current: '2', descs: 'goods_score', spuId: '5001' }])
})

test('Android says why it asks for the photos, and a picked one is uploaded', async () => {
  let allow = () => {}
  const Camera = {
    checkPermissions: () => ({ photos: 'prompt' }),
    requestPermissions: () => new Promise((resolve) => (allow = () => resolve({ photos: 'granted' }))),
    pickImages: () => ({ photos: [{ webPath: '/pictures/orders/member-group.png' }] }),
  }
  const page = await shop.open('/pages/appraises/form/index?orderId=9315', {
    signedIn: true,
    phone: { system: 'android', plugins: { Camera } },
  })
  const phone = nativeSide(page)
  await page.locator('#chooseImage0').tap()
  await sees(page, '从相册选图需要授权')
  await expect.poll(() => phone.calls('Camera', 'requestPermissions')).toEqual([{ permissions: ['photos'] }])
  allow()
  await page.getByText('从相册选择').tap()
  await page.locator('#delImg0').waitFor()
  expect(phone.calls('Camera', 'pickImages')).toEqual([{ limit: 9 }])
  expect(await page.getByText('从相册选图需要授权').count()).toBe(0)
})

test('a form waits for photos that the phone still fetches, and they are sent one after another', async () => {
  const photo = { webPath: '/pictures/orders/member-group.png' }
  let end = { resolve: (_picked: object) => {}, reject: (_reason: Error) => {} }
  const Camera = { pickImages: () => new Promise((resolve, reject) => (end = { resolve, reject })) }
  const page = await shop.open('/pages/appraises/form/index?orderId=9318&parentId=1', {
    signedIn: true,
    phone: { system: 'ios', plugins: { Camera } },
  })
  const uploads: Route[] = []
  await page.route('**/file/upload', (route) => void uploads.push(route))
  const pick = async () => {
    await page.locator('#chooseImage0').tap()
    await page.getByText('从相册选择').tap()
  }
  await pick()
  await page.getByText('上传中').waitFor()
  await page.locator('#chooseImage1').tap()
  await page.locator('#subAppraises').dispatchEvent('click')
  end.resolve({ photos: [photo, photo] })
  await expect.poll(() => uploads.length).toBe(1)
  await page.waitForTimeout(300)
  expect(uploads).toHaveLength(1)
  await uploads[0].continue()
  await expect.poll(() => uploads.length).toBe(2)
  await uploads[1].continue()
  await page.locator('#delImg1').waitFor()
  expect(await page.getByText(/确认提交评价吗？|从相册选择/).count()).toBe(0)

  await pick()
  await page.getByText('上传中').waitFor()
  end.reject(new Error('Error loading image'))
  await page.getByText('选择图片失败').waitFor()
})
