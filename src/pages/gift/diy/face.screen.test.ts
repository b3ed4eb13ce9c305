import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { facesIn, look, photoFile, touch } from '../../../../tests/faces'
import { giftUser, respond, watchSent } from '../../../../tests/gift'
import { dismiss, smallControls } from '../../../../tests/phone'
import { useShop, type Visit } from '../../../../tests/shop'
import { arrives, confirm, hold, REFUSED, refuseOnce, tap } from '../../../../tests/steps'

const shop = useShop()

const DIY = '/pages/gift/diy/'
const CANVAS = '#giftCardCanvas'
const WHITE = 240

/** Until the canvas stands, the editor turns stickers and its buttons away. */
const canvasStands = ({ top }: ReturnType<typeof giftUser>) => top.locator('.face[aria-busy=false]').waitFor()

const PAPER = '/pictures/gift/diy/backgrounds/paper.png'

/** Opens the editor, usually on the plain background, which is light everywhere. */
async function decorate(background = PAPER, visit: Visit = {}) {
  const image = encodeURIComponent(background)
  const address = `${DIY}create-gift-card/add-widget?cardImage=${image}&id=7006&diyCardType=2`
  const user = giftUser(await shop.open(address, { signedIn: true, ...visit }))
  await user.top.getByLabel('贴纸 1', { exact: true }).waitFor()
  await canvasStands(user)
  return {
    ...user,
    async addSticker(index: number) {
      await user.top.getByLabel(`贴纸 ${index}`, { exact: true }).tap()
      await user.isTold('贴纸已添加')
    },
    async write(text: string) {
      await tap(user.page, '新建文本')
      await user.top.getByLabel('祝福语', { exact: true }).fill(text)
      await tap(user.page, '完成')
    },
    /** Saves the face, and returns its colours at places in hundredths of its sides. */
    async save(places: [number, number][]) {
      const before = facesIn(shop.store).length
      await tap(user.page, '收藏卡面')
      await expect.poll(() => facesIn(shop.store).length).toBe(before + 1)
      await user.isTold('收藏成功')
      return look(user.page, facesIn(shop.store).at(-1)!, places)
    },
  }
}

/** Stickers and fonts come from another origin, which lets no browser read them. */
const fromImageHost = (page: Page) =>
  page.route('**/card-paster?*', async (route) => {
    const response = await route.fetch()
    const host = new URL(route.request().url()).origin.replace('localhost', '127.0.0.1')
    const body = (await response.text()).replaceAll('"/pictures/', `"${host}/pictures/`)
    await route.fulfill({ response, body })
  })

const loadedFonts = (page: Page) =>
  page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'loaded').length)

const isGreen = ([red, green, blue]: number[]) => green > red + 30 && green > blue + 30
const isBlue = ([red, green, blue]: number[]) => blue > red + 60 && blue > green + 60
const isLight = (colour: number[]) => Math.min(...colour) > 200

test('a face is decorated by touch, printed as it was seen, and saved once', async () => {
  const user = await decorate()
  const collected = watchSent(user.page, '/cardFaceDiy/collect')
  expect(await smallControls(user.page)).toEqual([])

  // The clover is green all over. It comes at (100, 100), goes right by a finger, and grows between two.
  await tap(user.page, '花草')
  await user.addSticker(7)
  await touch(user.page, CANVAS, [{ from: [150, 130], by: [60, -60] }])
  await touch(user.page, CANVAS, [
    { from: [200, 90], by: [-15, 0] },
    { from: [220, 90], by: [15, 0] },
  ])
  const first = await user.save([
    [0, 0],
    [5, 50],
    [40, 45],
    [90, 45],
  ])
  expect(first).toMatchObject({ width: 2012, height: 1280 })
  const [corner, beside, leaf, far] = first.colours
  expect(Math.min(...corner)).toBeGreaterThan(WHITE)
  expect([isLight(beside), isGreen(leaf), isLight(far)]).toEqual([true, true, true])

  // Also when the saved faces can't be read.
  await respond(user.page, '/collect-list', { code: 1, msg: '繁忙' }, { times: 1 })
  await tap(user.page, '收藏卡面')
  await user.isTold('该卡面已收藏')
  await dismiss(user.page)
  expect(collected.map(({ body }) => body)).toEqual([
    { content: facesIn(shop.store).at(-1), cardType: 2, cardFaceId: '7006' },
  ])

  // The heart of the next page takes it out again.
  await tap(user.page, '去选礼物送TA')
  await user.top.getByLabel('取消收藏').tap()
  await user.isTold('取消成功')
  await user.page.goBack()
  await arrives(user.page, 'add-widget')
  await canvasStands(user)
  await tap(user.page, '收藏卡面')
  await user.isTold('收藏成功')

  await user.follows(`${DIY}my-cardface/index`)
  await user.top.locator('.face').nth(9).waitFor()
  expect(await user.top.locator('.face img').first().getAttribute('src')).toContain('/pictures/mall/')
})

test('a background of another host is printed, also when a page has shown it before', async () => {
  const create = { width: 750, height: 477, channels: 3, background: '#1030e0' } as const
  const picture = await sharp({ create }).png().toBuffer()
  // As object storages do, it tells only scripts that they may read the picture, and browsers keep what they got first.
  const host = createServer(({ headers: { origin } }, response) => {
    if (origin) response.setHeader('Access-Control-Allow-Origin', origin)
    response.writeHead(200, { 'Content-Type': 'image/png', 'Cache-Control': 'max-age=600' }).end(picture)
  })
  await new Promise<void>((listening) => host.listen(0, '127.0.0.1', listening))
  const url = `http://127.0.0.1:${(host.address() as AddressInfo).port}/blue.png`
  const show = (page: Page) => page.evaluate((src) => Object.assign(new Image(), { src }).decode(), url)
  try {
    const user = await decorate(url, { before: show })
    const { colours } = await user.save([[50, 50]])
    expect(colours.every(isBlue)).toBe(true)
  } finally {
    host.close()
  }
})

test('in the installed app, stickers and fonts come from any host, and the face outlasts reloads', async () => {
  const user = await decorate(PAPER, { phone: 'android', before: fromImageHost })
  await tap(user.page, '花草')
  await user.addSticker(7)
  await user.top.getByRole('tab', { name: '写祝福语' }).tap()
  await expect.poll(() => loadedFonts(user.page)).toBeGreaterThan(0)

  // The phone ends the app again before the face is back.
  const release = await hold(user.page, '**/backgrounds/paper.png')
  await user.page.reload()
  await user.top.locator('.face[aria-busy=true]').waitFor()
  await user.page.reload()
  release()
  await canvasStands(user)
  const middle = await user.top.locator(CANVAS).evaluate((canvas: HTMLCanvasElement) => {
    const { data } = canvas.getContext('2d')!.getImageData(canvas.width * 0.42, canvas.height * 0.66, 1, 1)
    return [...data]
  })
  expect(isGreen(middle)).toBe(true)
})

test('each new text is one of its own, and colours reach the one that is selected', async () => {
  const user = await decorate()
  await user.top.getByRole('tab', { name: '写祝福语' }).tap()
  await tap(user.page, '新建文本')
  await user.top.getByLabel('祝福语', { exact: true }).fill('   ')
  await tap(user.page, '完成')
  await user.isTold('请输入文字内容')
  await user.top.getByLabel('祝福语', { exact: true }).fill('█████')
  await tap(user.page, '完成')
  await user.top.getByRole('radio', { name: '绿色', exact: true }).tap()
  await user.isTold('文字颜色已更新')
  // The text's middle is at (140, 115): it goes up to the edge to make room for the next, and stays there.
  await touch(user.page, CANVAS, [{ from: [140, 115], by: [0, -100] }])
  await tap(user.page, '完成')
  await user.write('█████')
  await user.top.getByRole('radio', { name: '蓝色', exact: true }).tap()
  const { colours } = await user.save([
    [39, 6.5],
    [39, 50.5],
    [39, 80],
  ])
  expect([isGreen(colours[0]), isBlue(colours[1]), isLight(colours[2])]).toEqual([true, true, true])

  // Deleted by its icon while its words are being changed: they become a new text.
  await touch(user.page, CANVAS, [{ from: [140, 115], by: [0, 0] }])
  await touch(user.page, CANVAS, [{ from: [95, 90], by: [0, 0] }])
  await user.top.getByLabel('祝福语', { exact: true }).fill('█████')
  await tap(user.page, '完成')
  expect(isBlue((await user.save([[39, 50.5]])).colours[0])).toBe(true)
})

test('a face waits for the font that was chosen for its wish', async () => {
  const user = await decorate()
  const release = await hold(user.page, '**/fonts/ma-shan-zheng.ttf')
  const releaseOther = await hold(user.page, '**/fonts/zcool-kuaile.ttf')
  await user.top.getByRole('tab', { name: '写祝福语' }).tap()
  await expect.poll(() => loadedFonts(user.page)).toBe(1)
  await user.write('生日快乐')
  const choose = (font: string) => user.top.getByRole('button', { name: font }).tap()
  const indicator = user.page.locator('.van-toast--loading')
  await choose('马善政楷书')
  await indicator.waitFor()
  await choose('站酷小薇体')
  await indicator.waitFor({ state: 'hidden' })
  await choose('马善政楷书')
  await tap(user.page, '收藏卡面')
  release()
  await user.isTold('收藏成功')
  // Nothing has come since that would change the picture.
  releaseOther()
  await expect.poll(() => loadedFonts(user.page)).toBe(3)
  await tap(user.page, '收藏卡面')
  await user.isTold('该卡面已收藏')

  // A reload drops the fonts. Their list is asked for again if it did not come.
  await user.top.getByRole('tab', { name: '装饰贴纸' }).tap()
  await refuseOnce(user.page, '**/card-paster?pasterType=2')
  await user.page.reload()
  await canvasStands(user)
  await confirm(user.page, REFUSED.msg)
  await tap(user.page, '收藏卡面')
  await user.isTold('收藏成功')
  expect(await loadedFonts(user.page)).toBeGreaterThan(0)
})

test('a guest goes on to the gifts, and from the same face once more', async () => {
  const user = await decorate(PAPER, { signedIn: false })
  for (let visit = 0; visit < 2; visit++) {
    await tap(user.page, '去选礼物送TA')
    await arrives(user.page, 'select-prezzie/index')
    await user.page.goBack()
    await arrives(user.page, 'add-widget')
  }
})

test('a sticker without its picture is told, and not printed before that is there', async () => {
  const LANTERN = '**/stickers/red-paper-lantern.png'
  const user = await decorate()
  await user.page.route(LANTERN, (route) => route.fulfill({ status: 404 }))
  await user.top.getByLabel('贴纸 2', { exact: true }).tap()
  await user.isTold('贴纸加载失败，请删除后重试')
  const { colours } = await user.save([
    [28, 46],
    [42, 66],
  ])
  expect(colours.every(isLight)).toBe(true)
  await user.page.unroute(LANTERN)
  expect((await user.save([[42, 66]])).colours.every(isLight)).toBe(false)
})

test('a photo is uploaded again after a refusal, cropped, decorated and sent on as a new face', async () => {
  const user = giftUser(await shop.open(`${DIY}create-gift-card/index?diyCardType=2`, { signedIn: true }))
  await user.top.getByLabel('背景 6').waitFor()
  const photo = await photoFile(user.page, 2025, 3600, '#1a9e4b')
  const refuseUpload = () =>
    user.page.route('**/demo/storage', (route) => route.fulfill({ status: 403 }), { times: 1 })

  async function pick() {
    await tap(user.page, '点击上传图片')
    const [chooser] = await Promise.all([
      user.page.waitForEvent('filechooser'),
      user.page.getByText('从相册选择').tap(),
    ])
    await chooser.setFiles(photo)
  }
  await refuseUpload()
  await pick()
  await user.isTold('图片上传失败，请重试')
  await pick()
  await arrives(user.page, 'cropper-image')
  // A part of it may fill the printed face.
  expect(await look(user.page, facesIn(shop.store).at(-1)!)).toMatchObject({ width: 2025, height: 3600 })
  const confirm = user.top.getByRole('button', { name: '确认裁剪' })
  await expect.poll(() => confirm.isEnabled()).toBe(true)

  // Dragged out of the frame there is nothing to crop. Half in it, the rest is white.
  await touch(user.page, '#cropperCanvas', [{ from: [200, 100], by: [0, 600] }])
  await confirm.tap()
  await user.isTold('裁剪框里没有图片，请移动后再确认')
  await touch(user.page, '#cropperCanvas', [{ from: [200, 650], by: [0, -235] }])
  await refuseUpload()
  await confirm.tap()
  await arrives(user.page, 'create-gift-card/index')
  await user.isTold('图片上传失败，请重试')

  // The cropped photo stays in the preview, and the way on uploads it.
  await tap(user.page, '确认，去添加元素')
  await arrives(user.page, 'add-widget')
  const face = await look(user.page, facesIn(shop.store).at(-1)!, [
    [50, 3],
    [50, 97],
  ])
  expect(face).toMatchObject({ width: 2012, height: 1280 })
  expect([isLight(face.colours[0]), isGreen(face.colours[1])]).toEqual([true, true])

  await canvasStands(user)
  await tap(user.page, '去选礼物送TA')
  await arrives(user.page, 'select-prezzie/index')
  const query = new URLSearchParams(new URL(user.page.url()).hash.split('?')[1])
  expect(query.get('imageUrl')).toBe(facesIn(shop.store).at(-1))
  expect(query.get('collected')).toBe('0')
  expect(query.get('diyCardType')).toBe('2')
})

test('backgrounds that come late leave a chosen photo alone, and themes lead past the editor', async () => {
  const user = giftUser(await shop.open(`${DIY}select-theme/index?diyCardType=1`, { signedIn: true }))
  await user.top.getByLabel('主题 12').waitFor()
  await tap(user.page, '展开全部')
  const release = await hold(user.page, /categoryId=2/)
  await tap(user.page, '生日')
  await tap(user.page, '感谢')
  await user.top.getByLabel('主题 2', { exact: true }).waitFor()
  release()
  await expect.poll(() => user.top.getByLabel(/^主题 /).count()).toBe(2)
  await user.top.getByLabel('主题 1', { exact: true }).tap()
  await arrives(user.page, 'select-prezzie2/index?imageUrl=/pictures/gift/diy/themes/7131.png')
})

test('half a screen has room for the face and for stickers', async () => {
  const user = await decorate()
  await user.page.setViewportSize({ width: 390, height: 422 })
  const heightOf = async (part: string) => (await user.top.locator(part).boundingBox())!.height
  await expect.poll(() => heightOf('.pictures')).toBeGreaterThan(80)
  expect(await heightOf(CANVAS)).toBeGreaterThan(100)
  await user.addSticker(1)
})

test('with the keyboard up, the field stands under the face, and a long wish comes whole', async () => {
  const user = await decorate()
  await user.page.setViewportSize({ width: 360, height: 640 })
  await user.top.getByRole('tab', { name: '写祝福语' }).tap()
  await tap(user.page, '新建文本')
  // The phone makes the app lower by its keyboard.
  await user.page.setViewportSize({ width: 360, height: 380 })
  const field = user.top.getByLabel('祝福语', { exact: true })
  const [face, row] = [(await user.top.locator(CANVAS).boundingBox())!, (await field.boundingBox())!]
  expect(face.y + face.height).toBeLessThan(row.y)
  expect(row.y + row.height).toBeLessThan(380)

  await field.fill('█'.repeat(40))
  await tap(user.page, '完成')
  await user.page.setViewportSize({ width: 360, height: 640 })
  const { colours } = await user.save([
    [3, 50.5],
    [50, 50.5],
    [97, 50.5],
  ])
  expect(colours.map(isLight)).toEqual([true, false, true])
})

test('a face whose background did not load is not printed before it is there, with its logo', async () => {
  const LOGO = '**/diy/logo.png'
  const user = giftUser(
    await shop.open(`${DIY}create-gift-card/add-widget?cardImage=/pictures/late.png&diyCardType=2`, {
      signedIn: true,
      before: (page) => page.route(LOGO, (route) => route.abort()),
    }),
  )
  await user.sees('背景加载失败')
  await tap(user.page, '去选礼物送TA')
  await user.isTold('请先点击“重试”加载背景')
  await user.page.route('**/pictures/late.png', (route) =>
    route.continue({ url: route.request().url().replace('late', 'gift/diy/backgrounds/paper') }),
  )
  await tap(user.page, '重试')
  await user.top.getByText('背景加载失败').waitFor({ state: 'detached' })
  await user.top.getByText('加载中...').waitFor({ state: 'detached' })
  // A face that was saved without the logo is not used again once that is there.
  await tap(user.page, '收藏卡面')
  await user.isTold('收藏成功')
  await user.page.unroute(LOGO)
  await tap(user.page, '去选礼物送TA')
  await arrives(user.page, 'select-prezzie/index')
  const acrossLogo = Array.from({ length: 50 }, (_, index): [number, number] => [5 + index / 2, 11])
  const { colours } = await look(user.page, facesIn(shop.store).at(-1)!, acrossLogo)
  expect(colours.every(isLight)).toBe(false)
})
