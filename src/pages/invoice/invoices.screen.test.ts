import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, passTime, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { at, dismiss, scrollTo } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  follow,
  hold,
  loseResponse,
  respondOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const centre = (name: string) => `/pages/invoice/invoiceCenter/${name}`
const parking = (name: string) => `/pages/invoice/parkApply/${name}`

const cards = (page: Page) => top(page).locator('.invoiceable')
const check = (page: Page, index: number) => cards(page).nth(index).getByRole('checkbox').tap()

async function fillIn(page: Page, title: string) {
  await tap(page, '个人')
  await top(page).getByPlaceholder('请输入抬头名称').fill(title)
  await top(page).getByPlaceholder('请输入手机号码').fill('13800138000')
}

async function send(page: Page) {
  await tap(page, '提交申请')
  await top(page).getByRole('button', { name: '确认提交' }).tap()
}

test('two online orders are invoiced once, to a company of the register', async () => {
  const page = await shop.open(centre('index'), { signedIn, before: withClock })
  const requests = watchBodies(page, '/onlineOrderInvoice')
  await tap(page, '线上订单')
  await cards(page).first().waitFor()
  const count = await cards(page).count()
  await cards(page)
    .first()
    .getByRole('button', { name: /件商品/ })
    .tap()
  await sees(page, '可开票金额：')
  await check(page, 0)
  await check(page, 1)
  await tap(page, '申请开票')

  const name = top(page).getByPlaceholder('请输入3个以上汉字')
  await name.fill('岚城青禾')
  await passTime(page, 1000)
  await top(page).getByText('岚城青禾文化传媒有限公司').tap()
  await expect.poll(() => top(page).getByPlaceholder('请输入发票单位税号').inputValue()).toMatch(/^9133/)
  // After further typing, the text is no longer a valid title.
  await name.press('End')
  await name.pressSequentially('X')
  await top(page).getByPlaceholder('请输入手机号码').fill('13800138000')
  await tap(page, '提交申请')
  await page.getByText('抬头名称不能为空哦~').waitFor()
  await name.fill('岚城青禾')
  await passTime(page, 1000)
  await top(page).getByText('岚城青禾文化传媒有限公司').tap()
  await send(page)
  await arrives(page, centre('applyFinish'))
  expect(requests).toEqual([
    expect.objectContaining({ invoiceTitle: '岚城青禾文化传媒有限公司', invoiceClassification: 1, scene: 1 }),
  ])

  await page.goBack()
  await arrives(page, centre('onlineOrder'))
  await expect.poll(() => cards(page).count()).toBeGreaterThan(0)
  expect(await cards(page).count()).toBeLessThanOrEqual(count)
  await follow(page, parking('history'))
  await top(page).getByText('开票中').first().waitFor()
})

test('the form still knows its orders after signing in again', async () => {
  const page = await shop.open(centre('onlineOrder'), { signedIn })
  const requests = watchBodies(page, '/onlineOrderInvoice')
  await cards(page).first().waitFor()
  await check(page, 0)
  await tap(page, '申请开票')
  await fillIn(page, '林小禾')
  await expireNext(page, '**/onlineOrderInvoice')
  await send(page)
  await signIn(page)
  await expect.poll(() => top(page).getByPlaceholder('请输入抬头名称').inputValue()).toBe('林小禾')
  await send(page)
  await arrives(page, centre('applyFinish'))
  expect(requests).toHaveLength(2)
  expect(requests[1]).toEqual(requests[0])
  expect(requests[1]).toMatchObject({ listOrderInfo: [{ id: expect.any(String) }] })
})

test('another invoice of the same minute is not taken for the one whose request got lost', async () => {
  const { invoices, members } = shop.store.state
  const page = await shop.open(centre('onlineOrder'), { signedIn })
  await check(page, 0)
  await tap(page, '申请开票')
  await fillIn(page, '林小禾')
  shop.store.setLine(({ path }) => {
    if (!path.endsWith('/onlineOrderInvoice')) return {}
    const other = invoices.openOrders(members.first, '1').at(-1)!
    invoices.file(members.first, {}, { scene: 1, covers: [other.id], invoiceAmount: 1 })
    return { fault: 'failed' }
  })
  await send(page)
  await dismiss(page)
  shop.store.setLine()
  await apiIdle(page)
  await send(page)
  await arrives(page, centre('applyFinish'))
})

test('receipts are told apart by their store, and only the store knows what they are worth', async () => {
  const page = await shop.open(centre('offlineOrder'), { signedIn })
  const requests = watchBodies(page, '/offlineOrderInvoice')
  await cards(page).nth(9).scrollIntoViewIfNeeded()
  await expect.poll(() => cards(page).count()).toBe(12)

  await check(page, 2)
  await page.getByText('订单可开金额为0，不能开取发票').waitFor()
  await check(page, 2)
  // The last two receipts carry the same number.
  await check(page, 11)
  expect(await top(page).getByRole('checkbox', { checked: true }).count()).toBe(1)
  await check(page, 0)
  await top(page).getByText('可开票').first().waitFor()
  await tap(page, '申请开票')
  await fillIn(page, '拒绝')
  await send(page)
  await confirm(page, '该抬头无法开具发票，请更换抬头')
  await top(page).getByPlaceholder('请输入抬头名称').fill('林小禾')
  await send(page)
  await arrives(page, centre('applyFinish'))
  expect(requests[1]).toMatchObject({
    scene: 2,
    callbackParameter: '201-60260110,203-60260100',
    invoiceTitle: '林小禾',
  })
})

test('a worth that could not be fetched is asked for again by the button', async () => {
  const page = await shop.open(centre('offlineOrder'), { signedIn })
  await page.route('**/offline/getBills*', (route) => route.abort(), { times: 1 })
  await check(page, 0)
  await dismiss(page)
  await tap(page, '申请开票')
  await arrives(page, centre('writeInvoice'))
  await sees(page, /￥\d/)
})

test('an invoice to a company waits for its tax number, and keeps what was typed meanwhile', async () => {
  const page = await shop.open(centre('offlineOrder'), { signedIn, before: withClock })
  const requests = watchBodies(page, '/offlineOrderInvoice')
  await check(page, 0)
  await tap(page, '申请开票')
  await top(page).getByPlaceholder('请输入手机号码').fill('13800138000')
  const release = await hold(page, '**/getInvoiceTitleInfo')
  await top(page).getByPlaceholder('请输入3个以上汉字').fill('岚城青禾')
  await passTime(page, 1000)
  await top(page).getByText('岚城青禾文化传媒有限公司').tap()
  await tap(page, /更多信息/)
  await top(page).getByPlaceholder('选填').first().fill('湖滨路 1 号')
  await tap(page, '提交申请')
  release()
  await top(page).getByRole('button', { name: '确认提交' }).tap()
  await arrives(page, centre('applyFinish'))
  expect(requests).toMatchObject([{ invoiceTaxNo: '91330100MA2DEM0001', vatCompanyAddress: '湖滨路 1 号' }])
})

test('a tax number that was typed needs no look-up', async () => {
  const page = await shop.open(centre('onlineOrder'), { signedIn, before: withClock })
  await check(page, 0)
  await tap(page, '申请开票')
  await top(page).getByPlaceholder('请输入手机号码').fill('13800138000')
  await hold(page, '**/getInvoiceTitleInfo')
  await top(page).getByPlaceholder('请输入3个以上汉字').fill('岚城青禾')
  await passTime(page, 1000)
  await top(page).getByText('岚城青禾文化传媒有限公司').tap()
  await tap(page, '提交申请')
  await top(page).getByPlaceholder('请输入发票单位税号').pressSequentially('91330100ma2abcde1x')
  // The text that is being typed is not sent by the earlier tap.
  expect(await top(page).getByText('确认提交').count()).toBe(0)
  await tap(page, '提交申请')
  await sees(page, '91330100MA2ABCDE1X')
  await top(page).getByText('确认提交').waitFor()
})

test('a form knows its content after signing in again, but nobody else’s purchases', async () => {
  const page = await shop.open(centre('offlineOrder'), { signedIn })
  const requests = watchBodies(page, '/offlineOrderInvoice')
  await check(page, 1)
  await tap(page, '申请开票')
  await fillIn(page, '林小禾')
  await tap(page, '商品类别')
  const form = at(page)
  const expire = () => expireNext(page, '**/offlineOrderInvoice')
  await expire()
  await send(page)
  await signIn(page)
  await expire()
  await send(page)
  await signInAsSecond(page)
  await arrives(page, '/pages/home/index')
  await follow(page, form)
  await sees(page, '没有可开发票的订单')
  expect(requests).toMatchObject([{ invoiceClassification: 2 }, { invoiceClassification: 2 }])
})

test('what was asked for again is not offered once more', async () => {
  const { invoices, members } = shop.store.state
  const failedOf = (wanted: number) =>
    invoices.of(members.first).find(({ scene, status }) => scene === wanted && status === 2)!
  const again = async (id: string) => {
    await follow(page, `${parking('invoiceDetail')}?id=${id}`)
    await tap(page, '申请开票')
  }
  const page = await shop.open(parking('history'), { signedIn })
  const requests = watchBodies(page, '/onlineOrderInvoice')
  await sees(page, '开票失败')

  // Until the new state can be read, the old one is gone.
  const online = failedOf(1)
  await again(online.id)
  await fillIn(page, '林小禾')
  await send(page)
  await arrives(page, centre('applyFinish'))
  // The form knows the record by its id, not by whatever was ticked before.
  expect(requests).toMatchObject([{ id: online.id, listOrderInfo: [] }])
  const record = `**/orderinvoice/${online.id}`
  await page.route(record, (route) => route.fulfill({ status: 502 }))
  await page.goBack()
  await dismiss(page)
  await sees(page, '加载失败')
  await page.unroute(record)
  await tap(page, '重试')
  await sees(page, '开票中')

  // The record of the receipts stays "failed" while they are invoiced again.
  const { id, covers } = failedOf(2)
  invoices.file(members.first, { invoiceTitle: '林小禾' }, { scene: 2, covers, invoiceAmount: 1 })
  await again(id)
  await page.getByText('订单可开金额为0，不能开取发票').waitFor()
})

test('the history keeps its place, and an invoice without a file opens no tab', async () => {
  const page = await shop.open(parking('history'), { signedIn })
  const rows = top(page).locator('.kit-card')
  await expect.poll(() => rows.count()).toBe(10)
  await scrollTo(page, 1e6)
  await expect.poll(() => rows.count()).toBeGreaterThan(10)
  await scrollTo(page, 1e6)
  await sees(page, '没有更多了')
  const place = () =>
    top(page)
      .locator('.scroller')
      .evaluate(({ scrollTop }) => scrollTop)
  const last = top(page).getByRole('button', { name: '开票详情' }).last()
  await last.scrollIntoViewIfNeeded()
  const before = await place()
  await respondOnce(page, /orderinvoice\/\d+$/, {
    code: 0,
    data: { id: 1, scene: 3, status: 1, callbackParameter: 77, invoicePdfUrl: '' },
  })
  await last.tap()
  await sees(page, '1张发票，含1个订单')
  await tap(page, '下载发票')
  await page.getByText('发票暂时无法打开').waitFor()
  expect(page.context().pages()).toHaveLength(1)
  await tap(page, '返回')
  await apiIdle(page)
  expect(await place()).toBe(before)
})

test('a phone opens an invoice without encryption in its browser, as the app may not load it', async () => {
  const invoicePdfUrl = 'http://tax.example/77.pdf'
  const page = await shop.open(`${parking('invoiceDetail')}?id=1`, {
    signedIn,
    phone: { system: 'android', plugins: { FileViewer: {} } },
    before: (visit) =>
      respondOnce(visit, /orderinvoice\/\d+$/, {
        code: 0,
        data: { id: 1, scene: 3, status: 1, invoicePdfUrl },
      }),
  })
  await tap(page, '下载发票')
  await expect.poll(() => nativeSide(page).calls('AppLauncher', 'openUrl')).toEqual([{ url: invoicePdfUrl }])
})

test('parking charges are invoiced together, and the history says which', async () => {
  const page = await shop.open(parking('index'), { signedIn })
  await tap(page, '立即开票')
  await top(page).getByRole('radio', { name: '全部全选' }).tap()
  await sees(page, /^23$/)
  await tap(page, '下一步')
  await confirm(page, '您本次选择的待开票记录23个')
  await fillIn(page, '林小禾')
  await send(page)
  await arrives(page, parking('applyRes'))
  await tap(page, '继续开票')
  await sees(page, '暂无可开发票的支付记录')

  await follow(page, parking('history'))
  await top(page).getByRole('button', { name: '开票详情' }).first().tap()
  await top(page)
    .getByRole('button', { name: /含23个订单/ })
    .tap()
  await arrives(page, parking('orderDetail'))
  await top(page).locator('.charge').first().waitFor()
})

test('titles are added, mended and deleted, each the one that was tapped', async () => {
  const page = await shop.open('/pages/invoice/userInvoice/index', { signedIn })
  await tap(page, '添加发票抬头')
  await tap(page, '个人')
  await top(page).getByPlaceholder('请输入发票抬头').fill('林小青')
  // After signing in, the name and its type are still there.
  await expireNext(page, '**/mallapi/userinvoice/')
  await tap(page, '提交')
  await signIn(page)
  await tap(page, '添加发票抬头')
  await tap(page, '提交')
  await page.getByText('添加成功！').waitFor()

  await top(page).getByRole('button', { name: '林小青' }).tap()
  await top(page).getByPlaceholder('请输入发票抬头').fill('林小乔')
  await tap(page, '提交')
  await sees(page, '林小乔')

  await top(page).getByRole('button', { name: '林小乔' }).tap()
  await tap(page, '删除')
  await page.getByText('删除成功！').waitFor()
  await top(page).getByText('林小乔').waitFor({ state: 'detached' })
  await sees(page, '林小禾')

  // A unit that the register doesn't know is saved as it was typed.
  await tap(page, '添加发票抬头')
  await top(page).getByPlaceholder('请输入3个以上汉字').fill('小禾手作工作室')
  await top(page).getByPlaceholder('请输入单位税号').fill('91330100ma2abcde1x')
  await tap(page, '提交')
  await sees(page, '小禾手作工作室')
  expect(at(page)).toBe('/pages/invoice/userInvoice/index')
})

test('a title that is gone leaves the list, whether or not the deletion had a response', async () => {
  const page = await shop.open('/pages/invoice/userInvoice/index', { signedIn })
  const { invoices, members } = shop.store.state
  const titles = invoices.titles(members.first)
  titles.push(
    { id: '1', invoiceType: '1', invoiceTitle: '甲' },
    { id: '2', invoiceType: '1', invoiceTitle: '乙' },
  )
  await page.reload()
  await top(page).getByRole('button', { name: '甲' }).tap()
  await loseResponse(page, '**/userinvoice/1')
  await tap(page, '删除')
  await page.getByText('删除成功！').waitFor()
  await top(page).getByText('甲', { exact: true }).waitFor({ state: 'detached' })
  // The next one goes only once the list has been read again.
  await apiIdle(page)
  titles.pop()
  await top(page).getByRole('button', { name: '乙' }).tap()
  await page.getByText('该抬头已不存在').waitFor()
  await top(page).getByText('乙', { exact: true }).waitFor({ state: 'detached' })
})

test('a title whose response got lost is there once', async () => {
  const page = await shop.open('/pages/invoice/userInvoice/index', { signedIn })
  const saved = watchBodies(page, '/mallapi/userinvoice/')
  await loseResponse(page, '**/mallapi/userinvoice/')
  await tap(page, '添加发票抬头')
  await tap(page, '个人')
  await top(page).getByPlaceholder('请输入发票抬头').fill('林小青')
  await tap(page, '提交')
  await top(page).getByRole('button', { name: '林小青' }).waitFor()
  expect(saved).toHaveLength(1)

  // The server refuses another one like it by confirming nothing.
  await respondOnce(page, '**/mallapi/userinvoice/', { code: 0, data: false })
  await tap(page, '添加发票抬头')
  await tap(page, '个人')
  await top(page).getByPlaceholder('请输入发票抬头').fill('林小青')
  await tap(page, '提交')
  await page.getByText('操作失败，请稍后再试').waitFor()
  await apiIdle(page)
  await top(page).getByPlaceholder('请输入发票抬头').waitFor()
})

test('after a refund, a failed invoice is asked for with the new amount', async () => {
  const { invoices, members } = shop.store.state
  const [order] = invoices.openOrders(members.first, '1')
  const { id } = invoices.file(
    members.first,
    {},
    { scene: 1, covers: [order.id], invoiceAmount: 1, status: 2 },
  )
  const page = await shop.open(`${parking('invoiceDetail')}?id=${id}`, { signedIn })
  await tap(page, '申请开票')
  await fillIn(page, '林小禾')
  await send(page)
  await confirm(page, '可开票金额已变动')
  await tap(page, /按最新金额开票/)
  await arrives(page, centre('onlineOrder'))
  await check(page, 0)
  await tap(page, '申请开票')
  await fillIn(page, '林小禾')
  await send(page)
  await arrives(page, centre('applyFinish'))
  expect(invoices.openOrders(members.first, '1')).not.toContain(order)
})
