import { afterAll, beforeAll, test } from 'vitest'
import { hasWebKit } from '../scripts/webkit.js'
import { serveApp } from '../tests/app'
import { sawAdvert } from '../tests/phone'
import { openWebKit } from '../tests/webkit'

let shop: Awaited<ReturnType<typeof serveApp>>
beforeAll(async () => void (shop = await serveApp()))
afterAll(() => shop.close())

test.skipIf(!hasWebKit())("a shopper's way through the engine of the iPhone", async () => {
  const phone = await openWebKit()
  const goTo = (url: string) => phone.run('location.hash = arguments[0]', url)
  const isAt = (path: string) => phone.until(`location.hash.startsWith('#/pages/${path}')`)
  await phone.open(`${shop.address}/#/pages/login/index`)
  await phone.run(`(${sawAdvert})()`)
  await phone.tap('账号登录', '[role=tab]')
  await phone.type('请输入手机号', '13800138000')
  await phone.type('请输入密码', 'qinghe2026')
  await phone.tap('', '[role=checkbox]')
  await phone.tap('立即登录')
  await isAt('home/index')

  await goTo('/pages/goods/goods-detail/index?id=5016')
  await phone.tap('分享')
  await phone.sees('分享海报', 'img')
  await phone.run('history.back()')

  await phone.tap('立即购买')
  await phone.sees('实付')
  await phone.tap('立即支付')
  await phone.tap('确认支付')
  await phone.until("document.querySelector('.page-view.on-top').innerText.includes('支付成功')")

  // The account stands in a sheet that another sheet opened.
  await goTo('/pages/order/order-detail/index?id=9302&callPay=1')
  await phone.sees('澄枫西林百货', 'h2')

  // The event says that the chooser was open; the driver cancels it.
  await goTo('/pages/user/user-info/index')
  await phone.run(`addEventListener('cancel', ({ target }) => (window.chooser = target.type), true)`)
  await phone.tap('更换头像')
  await phone.tap('从相册选择')
  await phone.until(`window.chooser === 'file'`)

  await phone.run('history.back()')
  await isAt('order/order-detail')
  await phone.run('history.forward()')
  await isAt('user/user-info')
  await phone.run('location.reload()')
  await phone.until('!window.chooser')
  await phone.sees('编号:QH1007')
})
