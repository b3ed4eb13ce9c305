import { expect, test } from 'vitest'
import { card, couponPage, held } from '../../../tests/coupons'
import { drag } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  byMethod,
  confirm,
  expireNext,
  follow,
  REFUSED,
  refuseOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

test('three coupons are given, a guest takes one, and the giver takes the rest back', async () => {
  const giver = await shop.open(couponPage('user-list', 'navTabCur=1'), {
    signedIn,
    before: (page) => page.context().grantPermissions(['clipboard-read', 'clipboard-write']),
  })
  const bills = watchMethod(giver, 'createpresentbill')
  const names = ['全馆通用券', '会员专享', '满 200 减 30']
  await tap(giver, '更多')
  await tap(giver, '转赠')
  await sees(giver, '请选择需要转赠的礼券')
  for (const name of names) await card(giver, name).tap()
  await sees(giver, '已选择: ￥150.00 (共3张)')
  await tap(giver, '立即赠送')

  await giver.getByRole('radio', { name: '自定义祝福语' }).tap()
  await tap(giver, '下一步')
  await giver.getByText('拼手气').tap()
  await giver.getByText('自定义祝福语不能为空').waitFor()
  await tap(giver, '取消')
  const field = giver.getByPlaceholder('点击此处输入')
  await field.fill('新年快乐')
  await field.fill('长'.repeat(31))
  await expect.poll(() => field.inputValue()).toBe('新年快乐')
  await tap(giver, '下一步')
  await giver.getByText('拼手气').tap()
  await tap(giver, '立即分享')
  await giver.getByText('链接已复制').waitFor()
  const details = names.map((name) => ({ accntNo: held(shop.store, name)[0].couponNo }))
  expect(bills).toMatchObject([
    { presentMode: '1', presentDesc: '新年快乐', presentNickName: '小禾', details },
  ])

  const link = (await giver.evaluate(() => navigator.clipboard.readText())).split('#')[1]
  await giver.goBack()
  await sees(giver, '(共0张)')
  const taker = await shop.open(link)
  await signInAsSecond(taker)
  await refuseOnce(taker, byMethod('receivepresentcoupon'))
  await tap(taker, '拆开看看')
  await confirm(taker, REFUSED.msg)
  await tap(taker, '拆开看看')
  await sees(taker, '礼券已领取')
  await taker.reload()
  await sees(taker, '礼品券1/3')
  // The rate of a discount is no money.
  await sees(taker, '150.00')
  expect(await taker.getByText('取消转赠').count()).toBe(0)

  const later = await shop.open(couponPage('user-list', 'navTabCur=1'), { signedIn })
  await top(later).getByRole('button', { name: '更多' }).locator('.dot').waitFor()
  await tap(later, '更多')
  await tap(later, '转赠')
  await tap(later, '历史记录')
  await top(later).getByText('已领取 1/3').tap()
  await sees(later, '阿澄')
  await tap(later, '取消转赠')
  await confirm(later, '取消成功')
  await arrives(later, 'give-history')
  expect(names.flatMap((name) => held(shop.store, name)).map(({ status }) => status)).toEqual(['01', '01'])
})

test('a coupon is given from its own page, once for two taps, and taken back there', async () => {
  const page = await shop.open(
    couponPage('offline-detail-plus', `id=${held(shop.store, '观影券')[0].couponNo}`),
    { signedIn },
  )
  const bills = watchMethod(page, 'createpresentbill')
  await tap(page, '更多')
  await tap(page, '转赠好友')
  await page
    .getByRole('button', { name: '下一步' })
    .evaluate((button: HTMLElement) => [button.click(), button.click()])
  await sees(page, '暂无人领取~')
  expect(bills).toMatchObject([{ presentMode: '2', presentDesc: '送一份心意只想和你分享' }])

  await page.goBack()
  await sees(page, '该券赠送中无法核销')
  await tap(page, '更多')
  await tap(page, '取消转赠')
  await confirm(page, '确认取消转赠?')
  await confirm(page, '取消成功')
  await sees(page, '刷新核销码')

  await tap(page, '转赠好友')
  await page.getByRole('button', { name: '下一步' }).tap()
  await sees(page, '暂无人领取~')
  await tap(page, '取消转赠')
  await confirm(page, '取消成功')
  await sees(page, '刷新核销码')
})

test('after signing in again, the giver finds the chosen coupons and the greeting, and nobody else does', async () => {
  const page = await shop.open(couponPage('give'), { signedIn })
  const bills = watchMethod(page, 'createpresentbill')
  async function give() {
    await tap(page, '下一步')
    await page.getByText('普通送').tap()
  }
  const expire = () => expireNext(page, byMethod('createpresentbill'))
  for (const name of ['运费券', '体验券']) await card(page, name).tap()
  await tap(page, '立即赠送')
  await page.getByRole('radio', { name: '自定义祝福语' }).tap()
  await page.getByPlaceholder('点击此处输入').fill('一路平安')
  await expire()
  await give()
  await signIn(page)
  await expire()
  await give()
  await signInAsSecond(page)
  await arrives(page, '/pages/home/index')
  await follow(page, couponPage('give-info-load'))
  await sees(page, '(共0张)')
  expect(bills).toMatchObject([{ presentDesc: '一路平安', details: { length: 2 } }, bills[0]])
})

test('a pull keeps the marks, and the info page alone is replaced by the choice', async () => {
  const page = await shop.open(couponPage('give-info-load'), { signedIn })
  await card(page, '现金红包').tap()
  const sent = watchMethod(page, 'getcanpresentlist')
  await top(page)
    .locator('.scroller')
    .evaluate((scroller) => scroller.scrollTo(0, 0))
  await drag(page, [160, 200], [0, 160])
  await expect.poll(() => sent.at(-1)).toMatchObject({ pageNo: 1, canPresent: 'Y' })
  await page.locator('.pull').waitFor({ state: 'detached' })
  await sees(page, '￥80.00 (共1张)')
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(1)
})

test('the receive page keeps its bar and a way on for a guest who comes back', async () => {
  const page = await shop.open(couponPage('give-receive', 'id=7905'))
  await page.getByText('账号登录').waitFor()
  await page.goBack()
  await sees(page, '领取礼券')
  await tap(page, '去登录')
  await arrives(page, '/pages/login/index')
})

test('a giver who comes back to the app sees who has taken the coupon', async () => {
  const giver = await shop.open(couponPage('give-history'), { signedIn })
  await top(giver).getByText('已领取 0/1').tap()
  await sees(giver, '暂无人领取')
  const taker = await shop.open(couponPage('give-receive', 'id=7904'), { signedIn: 'second' })
  await tap(taker, '拆开看看')
  await sees(taker, '礼券已领取')
  await giver.evaluate(() => {
    for (const value of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await sees(giver, '阿澄')
  await giver.goBack()
  await arrives(giver, 'give-history')
  await top(giver).getByText('已领取 0/1').waitFor({ state: 'detached' })
})
