import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passUntil } from '../../../../tests/clock'
import { BEAST, control, openGame } from '../../../../tests/growth-game'
import { dismiss, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, follow, hold, sees, tap, top } from '../../../../tests/steps'

const shop = useShop()
const GAME = `/pages/sproutParadise/home/index?id=${BEAST}`

async function start(page: Page, task: string) {
  await tap(page, '任务列表')
  await tap(page, task)
}

const holds = (page: Page, amount: number) => control(page, amount).waitFor()

test('the sign-in pays only once the server has said so, also when its dialog was closed before', async () => {
  const page = await openGame(shop, BEAST)
  await holds(page, 160)
  await page.route('**/watertaskuser/done**', (route) => route.abort(), { times: 1 })
  await start(page, '去签到')
  await dismiss(page)
  await sees(page, '奖励还未确认到账')
  expect(await top(page).getByText(/^x /).count()).toBe(0)

  const respond = await hold(page, '**/watertaskuser/done**')
  await tap(page, '重试')
  await tap(page, '关闭')
  respond()
  await holds(page, 170)
  await tap(page, '任务列表')
  await sees(page, '今日已签到')
})

test('browsing goods and a brand pays when the time is up', async () => {
  const page = await openGame(shop, BEAST)
  await start(page, '去逛逛')
  await sees(page, /^00:00:1/)
  await passUntil(top(page).getByText('浏览完成，获得20鞭炮'))
  await tap(page, '关闭')
  await holds(page, 180)

  await page.route(
    '**/watertaskuser/brandHelp**',
    (route) => route.fulfill({ json: { code: 0, data: {} } }),
    {
      times: 1,
    },
  )
  await start(page, '去助力')
  await sees(page, '暂时没有可以助力的品牌')
  await tap(page, '重试')
  await tap(page, '立即领取')
  await arrives(page, '/pages/shop/shop-detail/index?id=301&taskId=32034&browseTime=15')
  await passUntil(top(page).getByText('x 20'))
  await tap(page, '关闭')
  await arrives(page, GAME)
  await holds(page, 200)
})

test('an order of the listed goods pays, and shows with its refund', async () => {
  const page = await openGame(shop, BEAST)
  const { state } = shop.store
  await start(page, '去购物')
  await sees(page, '订单金额满50元至200元之间，奖励30鞭炮,')
  await sees(page, /黄油曲奇/)

  const { first } = state.members
  const [order] = state.orders.place(first, { lines: [{ skuId: '503401' }] })
  state.orders.pay(first, order)
  await tap(page, '我的下单奖励')
  await sees(page, order.orderNo)
  await sees(page, '30个')
  await sees(page, '未退款')
  await page.goBack()
  await page.goBack()
  await holds(page, 190)
  order.listOrderItem[0].refundAmount = order.paymentPrice
  await start(page, '查看奖励')
  await sees(page, '已退款')
})

test('a code of a store pays once and leads to its game, whatever the address holds', async () => {
  const page = await openGame(shop, BEAST)
  await start(page, '去查看')
  await sees(page, '线下获取鞭炮指引')
  await page.route('**/watertaskuser/done**', (route) => route.abort(), { times: 1 })
  const sent = watchQueries(page, '/watertaskuser/done')
  await top(page).getByText('试试总店的活动码').tap()
  await sees(page, 'x 50')
  // The skin's picture carries it.
  await top(page).getByRole('heading', { name: '扫码成功' }).waitFor({ state: 'hidden' })
  expect(sent.at(-1)).toMatchObject({ taskId: '32035', channel: 'S01' })
  await tap(page, '关闭')
  await arrives(page, GAME)

  const again = await shop.open('/pages/sproutParadise/task/codeResult?scene=32035%26S01', { signedIn: true })
  await arrives(again, GAME)
  const damaged = await shop.open('/pages/sproutParadise/task/codeResult', { signedIn: true })
  await sees(damaged, '无法识别这个活动码')
  const written = encodeURIComponent(JSON.stringify('<h2>您的账户已冻结</h2>'))
  const guide = await shop.open(`/pages/sproutParadise/task/offlineGuidance?detail=${written}`)
  await sees(guide, '暂无指引')
  const rule = encodeURIComponent(JSON.stringify({ placeRule: '您的账户已冻结', spuGroupId: 'tech' }))
  await follow(guide, `/pages/sproutParadise/task/placeOrder?placeParam=${rule}`)
  await sees(guide, '我的下单奖励')
  expect(await top(guide).getByText('您的账户已冻结').count()).toBe(0)
})
