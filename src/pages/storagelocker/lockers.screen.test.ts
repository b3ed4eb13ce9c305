import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  cancelPayment,
  confirm,
  follow,
  hold,
  loseResponse,
  pay,
  press,
  refuseOnce,
  respondOnce,
  sees,
  signInAsSecond,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const at = (name: string, query = '') => `/pages/storagelocker/${name}${query && `?${query}`}`
const CHOICE = at('choice', 'equipmentNo=XL-A02')
const GRID = at('self-service-cabinet', 'equipmentNo=XL-A01&storeId=201&floor=1F')

const inXilin = async (page: Page) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.2577, longitude: 120.1595 })
}

const box = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })

async function spend(page: Page, points: string) {
  await tap(page, /^积分抵扣/)
  const sheet = top(page).getByRole('dialog')
  await sheet.getByRole('textbox').fill(points)
  await sheet.getByRole('button', { name: '确定' }).tap()
}

test('a box opens by its size, but not when the store refuses', async () => {
  const page = await shop.open(CHOICE, { signedIn })
  const rentals = watchBodies(page, '/mallapi/lockerorder')
  const medium = top(page).locator('.size', { hasText: '中柜' }).getByRole('button')
  await respondOnce(page, '**/mallapi/lockerorder', { code: 1, msg: '暂时不能办理' })
  await press(medium)
  await confirm(page, '暂时不能办理')
  await press(medium)
  await arrives(page, at('success', 'code=XL-A02'))
  await sees(page, 'XL-A02号柜门已开，请寄存')
  expect(rentals[1]).toEqual({
    equipmentNo: 'XL-A02',
    cabinetType: '2',
    storeId: '201',
    floor: '2F',
    cabinetPrice: 4,
  })

  // Any other text in a link is a stranger's.
  await follow(page, at('success', 'isorder=1&code=退款请加微信'))
  await sees(page, '柜门已开，请拿好物品')
  expect(await top(page).getByText('微信').count()).toBe(0)
})

test('a box that a busy server has rented opens, though it has refused the repeated request', async () => {
  const page = await shop.open(CHOICE, { signedIn })
  await apiIdle(page)
  const json = { code: 90001, msg: '系统繁忙' }
  let recovers = Infinity
  await page.route('**/lockerorder/page*', (route) =>
    Date.now() < recovers ? route.fulfill({ json }) : route.fallback(),
  )
  await page.route('**/mallapi/lockerorder', async (route) => {
    await route.fetch()
    recovers = Date.now() + 1000
    await route.fulfill({ json })
  })
  await press(top(page).locator('.size', { hasText: '中柜' }).getByRole('button'))
  await arrives(page, at('success', 'code=XL-A02'))
})

test('a box of the grid is rented once, and is grey afterwards', async () => {
  const page = await shop.open(GRID, { signedIn })
  await box(page, '001号小柜，不可用').tap()
  await tap(page, '知道了')
  await tap(page, '确定')
  await page.getByText('请选择柜子').waitFor()

  // Somebody else takes the box that is chosen.
  await box(page, '003号小柜').tap()
  shop.store.state.lockers.taken.add('XL-A01 BOX003')
  await tap(page, '确定')
  await confirm(page, '该柜已被占用，请重新选择')
  await box(page, '003号小柜，不可用').waitFor()

  await box(page, '006号小柜').tap()
  await tap(page, '确定')
  await arrives(page, at('success'))
  await page.goBack()
  expect(await box(page, '006号小柜，不可用').getAttribute('aria-pressed')).toBe('false')

  // Until the free boxes are known anew, none is offered.
  await page.route('**/getAavailableBoxes*', (route) => route.abort())
  await box(page, '007号小柜').tap()
  await tap(page, '确定')
  await arrives(page, at('success'))
  await confirm(page, '接口请求出错')
  await page.goBack()
  await confirm(page, '接口请求出错')
  await sees(page, '加载失败')
  expect(await top(page).getByRole('button', { name: '确定' }).count()).toBe(0)
})

test('a size that is full is said to be, also while others are free', async () => {
  const page = await shop.open(at('choice', 'equipmentNo=XL-A05'), { signedIn })
  for (const number of [13, 14, 15]) shop.store.state.lockers.taken.add(`XL-A05 BOX0${number}`)
  await top(page).locator('.size', { hasText: '大柜' }).getByRole('button').tap()
  await sees(page, '当前柜组已满')
  await apiIdle(page)
  await sees(page, '当前柜组已满')

  const refused = await shop.open(CHOICE, { signedIn, before: inXilin })
  await refuseOnce(refused, '**/mallapi/lockerorder')
  await top(refused).locator('.size', { hasText: '大柜' }).getByRole('button').tap()
  await sees(refused, '当前柜组已满')
  await sees(refused, '推荐附近可用柜组')
})

test('a full group names all groups of its store', async () => {
  const page = await shop.open(at('choice', 'equipmentNo=XL-A03'), { signedIn, before: inXilin })
  await sees(page, '当前柜组已满')
  await sees(page, '推荐附近可用柜组')
  await top(page).getByText('西林10号柜组').scrollIntoViewIfNeeded()
  await top(page).getByText('西林地下柜组').scrollIntoViewIfNeeded()
  await expect.poll(() => top(page).locator('.group').count()).toBe(14)
})

test('points and money take a bag back; a cancelled payment leaves it in the list', async () => {
  const page = await shop.open(at('order'), { signedIn })
  const payments = watchBodies(page, '/payLockerOrder-zt')
  const order = (text: string) => top(page).locator('.order', { hasText: text })

  await press(order('BOX014').getByRole('button', { name: /^支付/ }))
  await spend(page, '501')
  await page.getByText('单次使用积分不能超过500').waitFor()
  // Typed, but never settled: it must not be spent.
  await top(page).getByRole('dialog').getByRole('button', { name: '关闭' }).tap()
  await tap(page, '确认取包')
  await cancelPayment(page)
  await arrives(page, at('order'))
  expect(payments[0]).toMatchObject({ lockerOrderPayBO: { usedPoints: 0 } })

  await press(order('BOX014').getByRole('button', { name: /^支付/ }))
  await tap(page, '确认取包')
  await page.getByRole('button', { name: '支付失败' }).tap()
  await confirm(page, '支付未成功')

  await press(order('BOX014').getByRole('button', { name: /^支付/ }))
  await spend(page, '200')
  await top(page).getByText('−¥2.00', { exact: true }).waitFor()
  await tap(page, '确认取包')
  await pay(page)
  await sees(page, 'BOX014号柜门已开，请拿好物品')
  expect(payments[2]).toMatchObject({ lockerOrderPayBO: { usedPoints: 200 } })
})

test('a door is called open when the store has heard of the money and opened it', async () => {
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  const page = await shop.open(at('order-confirmation', 'id=1875000000000000013'), { signedIn })
  await tap(page, '确认取包')
  await pay(page)
  await sees(page, 'BOX014号柜门即将打开，请在柜前稍候')
  await tap(page, '返回首页')
  cashier.taken.at(-1)!.paid()
  await confirm(page, 'BOX014号柜门已开，请拿好物品')
})

test('a shopper who has gone on to another page is not asked for the fee there', async () => {
  const { lockers, members } = shop.store.state
  const { id } = lockers.store(members.first, lockers.groups[3], lockers.BOXES[6])
  const page = await shop.open(at('order-confirmation', `id=${id}`), { signedIn })
  const release = await hold(page, '**/payLockerOrder-zt')
  await Promise.all([page.waitForRequest('**/payLockerOrder-zt'), tap(page, '确认取包')])
  const points = top(page).getByRole('button', { name: /^积分抵扣/ })
  await expect.poll(() => points.isDisabled()).toBe(true)
  await follow(page, at('index'))
  await sees(page, '附近柜组')
  release()
  await apiIdle(page)
  expect(await page.getByRole('dialog', { name: '微信支付' }).count()).toBe(0)
  await page.goBack()
  await tap(page, '确认取包')
  await page.getByRole('dialog', { name: '微信支付' }).waitFor()
})

test('a bag that points pay for in full needs no payment sheet', async () => {
  const page = await shop.open(at('order'), { signedIn })
  await top(page).locator('.order', { hasText: 'BOX002' }).getByRole('button', { name: '取包' }).tap()
  await spend(page, '200')
  await top(page).getByText('−¥2.00', { exact: true }).waitFor()
  await tap(page, '确认取包')
  await sees(page, 'BOX002号柜门已开，请拿好物品')
})

test('a bag that costs something by now is paid for before its door opens', async () => {
  const { lockers, members } = shop.store.state
  const { id } = lockers.store(members.first, lockers.groups[3], lockers.BOXES[7])
  const page = await shop.open(at('order-confirmation', `id=${id}`), {
    signedIn,
    before: (opened) =>
      opened.route(
        '**/orderGenerate',
        async (route) => {
          const { data, ...body } = await (await route.fetch()).json()
          const settlement = { ...data, paymentPrice: '0.00', pointDeductionAmount: undefined }
          await route.fulfill({ json: { ...body, data: settlement } })
        },
        { times: 1 },
      ),
  })
  await sees(page, '积分抵扣 ¥0.00')
  await tap(page, '确认取包')
  await pay(page)
  await sees(page, /号柜门已开，请拿好物品/)
})

test('a guest arrives at the group of the link; only staff open doors', async () => {
  const link = encodeURIComponent('https://qinghe.example/ma/locker?equipmentNo=XL-A04')
  const page = await shop.open(at('choice', `q=${link}`))
  await signInAsSecond(page)
  await arrives(page, at('choice', 'q='))
  await sees(page, '收费：6元/小时')

  const query = async (visit: Page) => {
    await top(visit).getByPlaceholder('请输入柜组编号').fill('XL-A01')
    await tap(visit, '快速查询')
  }
  await follow(page, at('administrator'))
  await arrives(page, 'administrator')
  await query(page)
  await sees(page, '您不是管理员')

  const staff = await shop.open(at('administrator'), { signedIn })
  const doors = watchBodies(staff, '/openLocker')
  await query(staff)
  await tap(staff, '打开所有已寄存柜')
  await sees(staff, '柜门已开')
  expect(doors[0]).toContainEqual(expect.objectContaining({ equipmentNo: 'XL-A01', cabinetCode: 'BOX016' }))
})

test('the points that were confirmed last are the ones that are settled', async () => {
  const page = await shop.open(at('order'), { signedIn })
  await top(page)
    .locator('.order', { hasText: /1F.*BOX016/ })
    .getByRole('button', { name: '取包' })
    .tap()
  await sees(page, '应付金额')
  const release = await hold(page, '**/orderGenerate')
  await spend(page, '200')
  await spend(page, '100')
  release()
  await top(page).getByText('−¥1.00', { exact: true }).waitFor()

  // The store has settled anew and gives the next settlement another key.
  await loseResponse(page, '**/orderGenerate')
  await spend(page, '300')
  await confirm(page, '接口请求出错')
  await spend(page, '400')
  await top(page).getByText('−¥4.00', { exact: true }).waitFor()
})

test('a door that opens is told of, wherever the shopper is and whatever gets lost', async () => {
  const page = await shop.open(GRID, { signedIn })
  await loseResponse(page, '**/mallapi/lockerorder')
  await box(page, '010号小柜').tap()
  await tap(page, '确定')
  await sees(page, 'XL-A01号柜门已开，请寄存')

  await follow(page, at('order'))
  await top(page).locator('.order', { hasText: 'BOX010' }).getByRole('button', { name: '取包' }).tap()
  await spend(page, '200')
  await top(page).getByText('−¥2.00', { exact: true }).waitFor()
  const release = await hold(page, '**/payLockerOrder-zt')
  const isSent = page.waitForRequest('**/payLockerOrder-zt')
  await tap(page, '确认取包')
  await isSent
  await page.goBack()
  release()
  await confirm(page, 'BOX010号柜门已开，请拿好物品')
})

test('a box that another phone rents elsewhere meanwhile is not the one that was asked for', async () => {
  const { lockers, members } = shop.store.state
  const page = await shop.open(CHOICE, { signedIn })
  await page.route(
    '**/mallapi/lockerorder',
    async (route) => {
      lockers.store(members.first, lockers.groupAt('XL-A06'), lockers.BOXES[16])
      await route.fulfill({ json: { code: 1, msg: '柜组维护中' } })
    },
    { times: 1 },
  )
  await press(top(page).locator('.size', { hasText: '中柜' }).getByRole('button'))
  await confirm(page, '柜组维护中')
  expect(page.url()).toContain('choice')
})

test('after a lost connection, the list of rentals tells whether a bag was taken back', async () => {
  const page = await shop.open(at('order'), { signedIn })
  const bag = (box: string) => top(page).locator('.order', { hasText: box }).first()
  async function takeBlindly(box: string, lose: typeof loseResponse) {
    await bag(box).getByRole('button', { name: '取包' }).tap()
    await spend(page, '200')
    await sees(page, '合计 ¥0.00')
    await lose(page, '**/payLockerOrder-zt')
    await page.route('**/lockerorder/page*', (route) => route.abort())
    await tap(page, '确认取包')
    await confirm(page, '接口请求出错')
    await sees(page, '查询结果')
    await page.unroute('**/lockerorder/page*')
    await page.goBack()
  }
  const { lockers, members } = shop.store.state
  for (const [number, group] of [1, 2].entries())
    lockers.store(members.first, lockers.groups[group], lockers.BOXES[number])
  await follow(page, at('index'))
  await page.goBack()

  await takeBlindly('BOX001', loseResponse)
  await confirm(page, 'BOX001号柜门已开，请拿好物品')
  await takeBlindly('BOX002', (page, url) => page.route(url, (route) => route.abort(), { times: 1 }))
  await bag('BOX002').getByRole('button', { name: '取包' }).waitFor()
})

test('a bag that points did not take back on a dead line can be paid for', async () => {
  const { lockers, members } = shop.store.state
  const { id } = lockers.store(members.first, lockers.groups[3], lockers.BOXES[4])
  const page = await shop.open(at('order-confirmation', `id=${id}`), { signedIn })
  await spend(page, String(100 * lockers.feeOf(lockers.rentals.at(-1)!)))
  await sees(page, '合计 ¥0.00')
  await page.route(/payLockerOrder-zt|lockerorder\/page/, (route) => route.abort())
  await tap(page, '确认取包')
  await confirm(page, '接口请求出错')
  await page.unroute(/payLockerOrder-zt|lockerorder\/page/)

  await spend(page, '0')
  await top(page).getByText('合计 ¥0.00').waitFor({ state: 'detached' })
  await tap(page, '查询结果')
  await page.getByText('刚才的操作没有成功').waitFor()
  await tap(page, '确认取包')
  await pay(page)
  await sees(page, 'BOX005号柜门已开，请拿好物品')
})

test('staff open one door after the other without waiting', async () => {
  const page = await shop.open(at('administrator'), { signedIn })
  const doors = watchBodies(page, '/openLocker')
  await tap(page, '快速查询')
  const release = await hold(page, '**/openLocker')
  const open = top(page).getByRole('button', { name: '开柜', exact: true })
  for (const index of [0, 0, 1]) await open.nth(index).tap()
  release()
  await expect.poll(() => doors.length).toBe(2)
  expect(doors[0]).not.toEqual(doors[1])
})

test('points that were spent elsewhere are told of once', async () => {
  const { lockers, members, points } = shop.store.state
  const { id } = lockers.store(members.first, lockers.groups[3], lockers.BOXES[8])
  const page = await shop.open(at('order-confirmation', `id=${id}`), { signedIn })
  await spend(page, '100')
  await top(page).getByText('−¥1.00', { exact: true }).waitFor()
  points.spend(members.first, points.balance(members.first), '别处')
  await tap(page, '确认取包')
  await confirm(page, '积分')
  await sees(page, /^0积分/)
  await apiIdle(page)
  expect(await page.locator('#overlays .van-dialog:visible').count()).toBe(0)
})
