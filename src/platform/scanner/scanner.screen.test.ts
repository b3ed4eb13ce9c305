import sharp from 'sharp'
import { renderSVG } from 'uqr'
import { expect, test } from 'vitest'
import { at } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'

const shop = useShop()

/** The bars of 6900000050019. */
const BARS = '10100010110100111010011101001110001101000110101010111001010011101110010111001011001101110100101'
const barCode = `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="200">${[...BARS]
  .map((bar, index) => (bar === '1' ? `<rect x="${50 + 4 * index}" y="30" width="4" height="140"/>` : ''))
  .join('')}</svg>`

const png = (drawing: string) => sharp(Buffer.from(drawing)).png().toBuffer()

async function scanner(before?: Parameters<typeof shop.open>[1]) {
  const page = await shop.open('', before)
  await page.locator('#search-scan-top').tap()
  return page
}

test('a bar code is read from a picture, after one that holds none', async () => {
  const page = await scanner()
  async function pick(drawing: string) {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '相册' }).tap()
    await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: await png(drawing) })
  }
  await pick('<svg xmlns="http://www.w3.org/2000/svg" width="90" height="90"/>')
  await page.getByText('图片中没有找到二维码或条形码').waitFor()
  await pick(barCode)
  await expect
    .poll(() => at(page))
    .toBe('/pages/goods/goods-detail/index?id=5001&source_module=%E6%90%9C%E7%B4%A2')
})

test('a QR code is read from the camera, which is then switched off', async () => {
  const code = (await png(renderSVG('https://qinghe.example/p/2003', { border: 4 }))).toString('base64')
  const page = await scanner({
    before: (phone) =>
      phone.addInitScript((data) => {
        navigator.mediaDevices.getUserMedia = async () => {
          const picture = Object.assign(new Image(), { src: `data:image/png;base64,${data}` })
          await picture.decode()
          const canvas = Object.assign(document.createElement('canvas'), { width: 480, height: 480 })
          setInterval(() => canvas.getContext('2d')!.drawImage(picture, 60, 60, 360, 360), 50)
          return Object.assign(window, { camera: canvas.captureStream() }).camera
        }
      }, code),
  })
  await expect.poll(() => at(page)).toBe('/pages/micro-page/index?id=2003')
  expect(await page.evaluate('camera.active')).toBe(false)
})

test('without a camera a code is typed; closing the scanner says nothing', async () => {
  const page = await scanner()
  await page.getByText('无法使用相机').waitFor()
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.locator('#search-scan-top').tap()
  await page.getByPlaceholder('输入条形码或链接').fill('12345')
  await page.getByRole('button', { name: '查询' }).tap()
  await page.getByText('该商品不存在').waitFor()
})
