import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { card, couponPage, held } from '../../../tests/coupons'
import { nativeSide } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  byMethod,
  choose,
  confirm,
  hold,
  REFUSED,
  sees,
  tap,
  top,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

/** A promise that the test settles, for a response that takes as long as it likes. */
function pending<Value = void>() {
  let resolve!: (value: Value) => void
  const promise = new Promise<Value>((settle) => (resolve = settle))
  return { promise, resolve }
}

test('the back key during a slow order leaves the centre usable, and the late response opens nothing', async () => {
  const page = await shop.open(couponPage('centre'), { signedIn, phone: 'android' })
  const response = pending()
  await page.route(byMethod('exec.submit'), (route) => response.promise.then(() => route.continue()))
  await card(page, '30 元代金券').getByText('立即购买').tap()
  await sees(page, '实际应付')
  await tap(page, '立即购买')
  await page.getByText('领取中.....').waitFor()
  await nativeSide(page).pressBack()
  await tap(page, '订单')
  await arrives(page, 'nopay-list')

  response.resolve()
  await page.getByText('券订单已提交，请到“券订单”查看').waitFor()
  expect(await page.getByText('确认支付').filter({ visible: true }).count()).toBe(0)
})

test('a busy store leaves the payment open, and whoever comes back from it learns that it is paid', async () => {
  const paid = pending<object>()
  const plugins = { Alipay: { pay: () => paid.promise } }
  const page = await shop.open(couponPage('centre'), {
    signedIn: 'second',
    phone: { system: 'android', plugins },
  })
  await card(page, '30 元代金券').getByText('立即购买').tap()
  await sees(page, '实际应付')
  await page.route(byMethod('info.getinfo'), (route) => route.fulfill({ json: REFUSED }))
  await tap(page, '立即购买')
  await sees(page, '加载失败')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, '确定')
  await expect.poll(() => nativeSide(page).calls('Alipay', 'pay').length).toBe(1)
  await nativeSide(page).toBackground()
  const reading = page.waitForResponse((response) => byMethod('info.getinfo')(new URL(response.url())))
  await nativeSide(page).toFront()
  await reading
  await apiIdle(page)
  await sees(page, '确认支付')
  paid.resolve({ resultStatus: 9000 })
  await choose(page, '支付成功', '去使用')
  await arrives(page, 'user-list')
})

test("a payment cancelled in the provider's app keeps the panel for another try", async () => {
  const statuses = [6001, 9000]
  const Alipay = { pay: () => ({ resultStatus: statuses.shift() }) }
  const page = await shop.open(couponPage('nopay-list'), {
    signedIn,
    phone: { system: 'android', plugins: { Alipay } },
  })
  await tap(page, '去支付')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, '确定')
  await page.getByText('支付失败').waitFor()
  await tap(page, '确定')
  await choose(page, '支付成功', '去使用')
  await arrives(page, 'user-list')
})

test('Android is told why the position and the camera are wanted, for as long as it asks', async () => {
  const [position, camera] = [pending<object>(), pending<object>()]
  const plugins = {
    Geolocation: {
      checkPermissions: () => ({ location: 'prompt' }),
      requestPermissions: () => position.promise,
    },
    Camera: { checkPermissions: () => ({ camera: 'prompt' }), requestPermissions: () => camera.promise },
  }
  const page = await shop.open(couponPage('tiktok'), { signedIn, phone: { system: 'android', plugins } })
  await page.getByText('获取最近的门店需要位置权限').waitFor()
  position.resolve({ location: 'denied' })
  await page.getByText('获取最近的门店需要位置权限').waitFor({ state: 'hidden' })
  await sees(page, '请选择门店')

  const activation = await shop.open(couponPage('activation'), {
    signedIn,
    phone: { system: 'android', plugins },
  })
  await tap(activation, '扫一扫')
  await activation.getByText('扫描券码需要授权相机权限').waitFor()
  camera.resolve({ camera: 'prompt' })
  await activation.getByText('扫描券码需要授权相机权限').waitFor({ state: 'hidden' })
})

test('a user whom the silent login gives no member id is told so and led to the login page', async () => {
  const user = { id: '1', thirdSession: 'session' }
  const page = await shop.open(couponPage('give-receive', 'id=7905'), {
    async before(page) {
      await page.addInitScript((text) => localStorage.setItem('shop.user_info', text), JSON.stringify(user))
      await page.route('**/mallapi/userinfo{,?*}', (route) =>
        route.fulfill({ json: { code: 0, data: user } }),
      )
    },
  })
  await confirm(page, '登录错误')
  await arrives(page, `reUrl=${couponPage('give-receive', 'id=7905')}`)
})

test('a write-off code stays until another has come, which the enlarged one follows', async () => {
  const { couponNo } = held(shop.store, '观影券')[0]
  const page = await shop.open(couponPage('offline-detail-plus', `id=${couponNo}`), {
    signedIn,
    phone: 'android',
  })
  const shown = () => top(page).getByLabel('放大核销码').locator('img').getAttribute('src')
  const enlarged = () => page.getByRole('dialog', { name: '图片预览' }).locator('img').getAttribute('src')
  await top(page).getByRole('button', { name: '放大核销码' }).tap()
  const old = await enlarged()
  expect(await shown()).toBe(old)

  const release = await hold(page, byMethod('coupon.getinfo'))
  const asking = page.waitForRequest((request) => byMethod('coupon.getinfo')(new URL(request.url())))
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await asking
  expect([await shown(), await enlarged()]).toEqual([old, old])
  release()
  await expect.poll(enlarged).not.toBe(old)
  expect(await shown()).toBe(await enlarged())

  // On a bad line nothing covers it either.
  const current = await enlarged()
  await page.route(byMethod('coupon.getinfo'), (route) => route.abort())
  const failing = page.waitForEvent('requestfailed')
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await failing
  await apiIdle(page)
  expect(await enlarged()).toBe(current)
  expect(await page.locator('#overlays .van-dialog').count()).toBe(0)
})

test('two taps ask for one new write-off code', async () => {
  const { couponNo } = held(shop.store, '观影券')[0]
  const page = await shop.open(couponPage('offline-detail-plus', `id=${couponNo}`), { signedIn })
  await sees(page, '刷新核销码')
  const reads = watchMethod(page, 'coupon.getinfo')
  const responded = page.waitForResponse((response) => byMethod('coupon.getinfo')(new URL(response.url())))
  await top(page)
    .getByText('刷新核销码')
    .evaluate((link: HTMLElement) => [link.click(), link.click()])
  await responded
  expect(reads).toHaveLength(1)
})
