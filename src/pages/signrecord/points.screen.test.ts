import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { timeText } from '@demo/state/basics'
import { apiIdle, withClock } from '../../../tests/clock'
import { respond } from '../../../tests/gift'
import { nativeSide } from '../../../tests/native'
import { dismiss, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, refuseOnce, sees, tap, top, watchBodies } from '../../../tests/steps'

const shop = useShop()

const SIGN_IN = '/pages/signrecord/signrecord-info/index'

test('the member signs in once a day, also after a refusal, and finds the points', async () => {
  const page = await shop.open(SIGN_IN, { signedIn: true })
  const signedDays = () => page.getByText('已签到').count()
  await expect.poll(signedDays).toBe(3)
  await refuseOnce(page, '**/signrecord/user')
  await tap(page, '立即签到')
  await dismiss(page)
  await tap(page, '立即签到')
  await sees(page, '获得10积分')
  await tap(page, '知道了')
  await expect.poll(signedDays).toBe(4)
  const sent = watchQueries(page, '/signrecord/user')
  await tap(page, '立即签到')
  await page.getByText('今天签到已完成,请明天再来').waitFor()
  expect(sent).toEqual([])

  await tap(page, '明细')
  await expect.poll(() => top(page).locator('.points-row').count()).toBe(15)
  await scrollTo(page, 9999)
  await sees(page, '门店消费赠送')

  const records = await shop.open('/pages/signrecord/signrecord-list/index', { signedIn: true })
  expect(await records.locator('.points-row').first().innerText()).toContain('+10')
})

test('a sign-in without a line leaves the signed days in sight', async () => {
  const page = await shop.open(SIGN_IN, { signedIn: true })
  const signedDays = () => page.getByText('已签到').count()
  await expect.poll(signedDays).toBe(3)
  await page.route('**/signrecord/user', (route) => route.abort())
  await tap(page, '立即签到')
  await dismiss(page)
  await apiIdle(page)
  expect(await signedDays()).toBe(3)
})

test('of more days than fit, the last signed one is in sight', async () => {
  const records = Array.from({ length: 15 }, (_, index) => ({ name: `第${index + 1}天`, posts: 5 }))
  const page = await shop.open(SIGN_IN, {
    signedIn: true,
    async before(phone) {
      await respond(phone, '/signrecord/user', { code: 0, data: { continuDays: 12 } })
      await respond(phone, '/signconfig/page', { code: 0, data: { records } })
    },
  })
  const lastSigned = page.getByText('已签到').nth(11)
  await expect.poll(async () => (await lastSigned.boundingBox())?.x).toBeLessThan(350)
})

/** Responds in the store's place with a sign-in record. `answer` responds to the sign-in. */
const keepRecord = (page: Page, record: { updateTime: string }, answer: (route: Route) => unknown) =>
  page.route('**/signrecord/user', (route) =>
    route.request().method() === 'GET' ? route.fulfill({ json: { code: 0, data: record } }) : answer(route),
  )

test('abroad, too, a day is that of the stores', async () => {
  const isBeforeEvening = storeTime().hour() < 18
  let sent = 0
  const page = await shop.open(SIGN_IN, {
    signedIn: true,
    async before(visit) {
      const phone = await visit.context().newCDPSession(visit)
      // By the phone's time zone, this is another day.
      await phone.send('Emulation.setTimezoneOverride', {
        timezoneId: isBeforeEvening ? 'Etc/GMT+12' : 'Etc/GMT-14',
      })
      await keepRecord(visit, { updateTime: timeText() }, (route) => (sent++, route.abort()))
    },
  })
  await sees(page, '第1天')
  await apiIdle(page)
  await tap(page, '立即签到')
  await page.getByText('今天签到已完成,请明天再来').waitFor()
  expect(sent).toBe(0)
})

test("yesterday's sign-in, whose response got lost, is not taken for today's", async () => {
  const record = { updateTime: '2026-01-04 09:00:00' }
  const page = await shop.open(SIGN_IN, {
    signedIn: true,
    async before(visit) {
      await withClock(visit)
      await keepRecord(visit, record, (route) => {
        record.updateTime = timeText()
        return route.abort()
      })
    },
  })
  await sees(page, '第1天')
  await page.route('**/signrecord/user', (route) => route.abort())
  await tap(page, '立即签到')
  await dismiss(page)
  await page.unroute('**/signrecord/user')
  await keepRecord(page, record, (route) => route.fulfill({ json: { code: 0, data: { posts: 15 } } }))
  // The stores' next midnight.
  await page.clock.setSystemTime(storeTime().startOf('day').add(1, 'day').add(1, 'second').time)
  await tap(page, /立即签到|查询结果/)
  await sees(page, '获得15积分')
})

test('the exchange area opens once on the tab of the theme, and filters goods and coupons', async () => {
  let goods: Record<string, string>[] = []
  const page = await shop.open(`${SIGN_IN}?tabindex=0`, {
    signedIn: true,
    before: (visit) => (goods = watchQueries(visit, '/pointsShoppingMallPage')),
  })
  const select = (name: string) => page.getByRole('tab', { name, exact: true }).tap()
  const names = () => page.locator('.points-goods h2').allInnerTexts()
  await sees(page, '2D 电影通兑券')
  expect(goods).toEqual([
    { current: '1', size: '10', searchCount: 'false', descs: 'create_time', spuType: '5' },
  ])

  await select('积分兑礼')
  await select('钻石专享')
  await expect.poll(names).toEqual(['素织 羊毛围巾', '北岸 羽毛球拍'])
  await tap(page, '2000')
  await expect.poll(names).toEqual(['北岸 羽毛球拍'])

  const coupons = watchBodies(page, '/vrm-activity-api/rest')
  await select('积分兑券')
  await select('澄枫东门店劵')
  await tap(page, '400')
  await expect
    .poll(() => coupons.at(-1))
    .toMatchObject({ pageNo: 1, mktid: 203, minPoint: 400, maxPoint: 400 })
  await select('澄枫西林店劵')
  await top(page).locator('.event', { hasText: '会员免费停车券' }).getByRole('button').tap()
  await page.getByRole('button', { name: '继续领券' }).tap()
  await select('美妆')
  await expect.poll(() => coupons.at(-1)).toMatchObject({ mktid: 201, category: '02' })
  await top(page).locator('.event', { hasText: '香水' }).getByRole('button').tap()
  await arrives(page, '/pages/coupon/coupon-centre-details/index?id=7407')
})

test('the points mall pages on to the recommendations, and opens goods', async () => {
  const page = await shop.open('/pages/user/user-integral-shop/index', { signedIn: true })
  const recommendations = watchQueries(page, '/getRecommendList')
  await expect.poll(() => scrollTo(page, 99999).then(() => recommendations.length)).toBe(1)
  await page.getByText('青禾晴雨伞').tap()
  await arrives(page, 'id=5051&source_module=积分商城')
})

test('nothing is requested for a guest', async () => {
  const requests: string[] = []
  const page = await shop.open(SIGN_IN, {
    before: (visit) => visit.on('request', (each) => requests.push(each.url())),
  })
  await arrives(page, `/pages/login/index?reUrl=${SIGN_IN}`)
  expect(requests.filter((url) => /mallapi\/sign|pointsGrading|vrm-/.test(url))).toEqual([])
})

test('the goods still load when there are no levels', async () => {
  const page = await shop.open(SIGN_IN, {
    signedIn: true,
    before: (visit) =>
      visit.route('**/pointsGrading*', (route) => route.fulfill({ json: { code: 0, data: null } })),
  })
  await sees(page, '2D 电影通兑券')
  expect(await top(page).locator('.chips button').allInnerTexts()).toEqual(['全部'])
})

test('the sign-in page is shared with its advert and the member’s code', async () => {
  const page = await shop.open('/pages/signrecord/signrecord-info/index', {
    signedIn: true,
    phone: { system: 'android', plugins: { Share: { share: () => ({}) } } },
  })
  const { id, userCode } = shop.store.state.members.first
  // The card is empty until the advert has arrived.
  await expect
    .poll(() => tap(page, '分享').then(() => nativeSide(page).calls('Share', 'share').at(-1)))
    .toEqual({
      title: '每天签到，积分兑好礼',
      url: expect.stringContaining(`signrecord-info/index?userId=${id}&type=1&sharer_user_code=${userCode}`),
    })
  await page.getByText('分享成功').waitFor()
})
