import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, passUntil, renderIdle, withClock } from '../../../../tests/clock'
import { nativeSide } from '../../../../tests/native'
import { watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, confirm, sees, tap, top } from '../../../../tests/steps'

const shop = useShop()

const MEMBER_CODE = '/pages/user/user-qrcode/index'

test('the page listens only while it shows, and shows a payment at a till', async () => {
  const { members, notices } = shop.store.state
  const isListening = () => notices.isListening(members.first)
  const page = await shop.open(MEMBER_CODE, {
    signedIn: true,
    before: (visit) => visit.route('**/listener', (route) => route.fulfill({ status: 304 }), { times: 2 }),
  })
  await sees(page, /\*+ ?4821/)
  await expect.poll(isListening).toBe(true)

  await tap(page, '预览条码')
  await expect.poll(isListening).toBe(false)
  await top(page).getByAltText('条形码').waitFor()
  await page.touchscreen.tap(195, 420)
  await arrives(page, MEMBER_CODE)
  await expect.poll(isListening).toBe(true)

  const codes = watchQueries(page, '/getCardList')
  await page.request.get(new URL('/mallapi/demo/member-till?amount=12.8', page.url()).href)
  await arrives(page, '/pages/qrcodepay/success/index')
  await sees(page, '12.80')
  // The next till may refuse a code that has been charged.
  expect(codes).toEqual([])
  await page.goBack()
  await expect.poll(() => codes.length).toBe(1)
})

test('a member who has not signed is offered one-code pay, and a damaged card shows no code', async () => {
  let polls: unknown[] = []
  const page = await shop.open(MEMBER_CODE, {
    signedIn: 'second',
    before: (visit) => (polls = watchQueries(visit, '/listener')),
  })
  await sees(page, '去开通')
  await page.getByAltText('条形码').waitFor()

  await page.route('**/getCardList', (route) => route.fulfill({ json: { code: 0, data: '{"vip' } }), {
    times: 1,
  })
  await tap(page, '刷新二维码')
  await sees(page, '会员码加载失败')
  expect(await page.getByAltText('条形码').count()).toBe(0)
  await tap(page, '刷新二维码')
  await page.getByAltText('二维码').waitFor()
  expect(polls).toEqual([])
})

test('a sign state that arrives after the page was covered starts no poll', async () => {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  const page = await shop.open(MEMBER_CODE, {
    signedIn: true,
    before: (visit) => visit.route('**/querySign', (route) => held.then(() => route.continue())),
  })
  const polls = watchQueries(page, '/listener')
  await tap(page, '预览条码')
  await sees(page, '刷新会员二维码')
  release()
  await page.getByText('已绑定卡：').waitFor({ state: 'attached' })
  await top(page).getByAltText('条形码').waitFor()
  expect(polls).toEqual([])
})

test('on a bad line the page goes on listening, and no failure covers the code', async () => {
  const { members, notices } = shop.store.state
  const isListening = () => notices.isListening(members.first)
  const page = await shop.open(MEMBER_CODE, {
    signedIn: true,
    before: (visit) => visit.route('**/querySign', (route) => route.abort(), { times: 1 }),
  })
  await confirm(page, '网络连接失败')
  await expect.poll(isListening).toBe(true)

  await tap(page, '预览条码')
  await expect.poll(isListening).toBe(false)
  const questions: Route[] = []
  await page.route('**/querySign', (route) => void questions.push(route))
  await page.route('**/couponNum*', (route) => route.abort())
  const failure = page.waitForEvent('requestfailed', (request) => request.url().includes('couponNum'))
  await page.goBack()
  await failure
  await expect.poll(isListening).toBe(true)
  await expect.poll(() => questions.length).toBe(3)
  const outdated = page.waitForResponse('**/querySign')
  await questions[0].continue()
  await outdated
  await renderIdle(page)
  expect(isListening()).toBe(true)
  expect(await page.locator('#overlays .van-dialog').filter({ visible: true }).count()).toBe(0)
})

test('the enlarged code comes in its time, whatever is tapped, and is a new one at the next till', async () => {
  let codes: unknown[] = []
  const page = await shop.open('/pages/customImage-preview/index', {
    signedIn: true,
    phone: 'android',
    before(visit) {
      codes = watchQueries(visit, '/getCardList')
      return withClock(visit)
    },
  })
  await tap(page, '刷新会员二维码')
  await passUntil(top(page).getByAltText('条形码'))
  expect(codes).toHaveLength(1)

  const phone = nativeSide(page)
  for (const minutes of [0, 2]) {
    await phone.toBackground()
    await passTime(page, minutes * 60_000)
    await phone.toFront()
  }
  await expect.poll(() => codes.length).toBe(2)
  await passTime(page, 3000)

  await page.route('**/getCardList*', (route) => route.abort(), { times: 1 })
  await tap(page, '刷新会员二维码')
  await confirm(page, '网络')
  await phone.toBackground()
  await passTime(page, 2 * 60_000)
  await phone.toFront()
  await expect.poll(() => codes.length).toBe(4)
})
