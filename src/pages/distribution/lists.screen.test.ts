import { expect, test } from 'vitest'
import { dismiss, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, follow, hold, refuseOnce, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

const AREA = '/pages/distribution/'
const CENTRE = `${AREA}distribution-center/index`
const LINES = `${AREA}distribution-commission-month/distribution-commission-month`
const GOODS = `${AREA}distribution-commodity-center/distribution-commodity-center`

test('the centre drops the figures of an earlier period, and leads to a goods item and back', async () => {
  const page = await shop.open('/pages/tab-personal/index', { signedIn: true })
  await top(page).getByText('我的分销').tap()
  await arrives(page, CENTRE)
  await sees(page, '较昨日')
  const release = await hold(page, /distributionData\?type=2/)
  await top(page).getByRole('tab', { name: '近7日' }).tap()
  expect(
    await top(page)
      .getByText(/^(升高|下降|持平)$/)
      .count(),
  ).toBe(0)
  await top(page).getByRole('tab', { name: '近30日' }).tap()
  await sees(page, '较前30日')
  release()
  const goods = top(page).locator('.recommended [role=link]').first()
  await goods.tap()
  await arrives(page, '/pages/goods/goods-detail/index?id=')
  await tap(page, '返回')
  await sees(page, '较前30日')
})

test('commission lines page on over a page that failed', async () => {
  let queries: Record<string, string>[] = []
  const page = await shop.open(`${LINES}?type=1`, {
    signedIn: true,
    before(phone) {
      queries = watchQueries(phone, '/getCommissionNoSettlementList')
      return refuseOnce(phone, '**/getCommissionNoSettlementList?*current=2*')
    },
  })
  await sees(page, /^订单编号/)
  await scrollTo(page, 1e6)
  await dismiss(page)
  await tap(page, '加载失败，点击重试')
  await top(page).getByText('没有更多了').scrollIntoViewIfNeeded()
  expect(queries.map(({ current }) => current).slice(-2)).toEqual(['2', '2'])

  await follow(page, LINES)
  await sees(page, '链接不完整，请从分销首页进入')
})

test('customers are sorted, and an order is found by its number without changing the total', async () => {
  const page = await shop.open(`${AREA}distribution-my-client/distribution-my-client`, { signedIn: true })
  const first = top(page).getByRole('link').first()
  await expect.poll(() => first.innerText()).toContain('阿木')
  const queries = watchQueries(page, '/distributionCustom')
  await tap(page, '消费金额')
  await expect.poll(() => first.innerText()).not.toContain('阿木')
  await tap(page, '佣金金额')
  await expect.poll(() => first.innerText()).toContain('阿木')
  const firstPages = queries.filter(({ current }) => current === '1')
  expect(firstPages.map(({ ascs, descs }) => [ascs, descs])).toEqual([
    ['sumSalePrice', undefined],
    [undefined, 'sumCommission'],
  ])
  await first.tap()
  await arrives(page, `${AREA}distribution-order-list/index?customerId=`)
  await sees(page, '冻结')
  expect(await top(page).getByPlaceholder('订单号').count()).toBe(0)

  const { commissions, members } = shop.store.state
  const { orderNo } = commissions.of(members.first).lines.at(-1)!
  await follow(page, `${AREA}distribution-order-list/index`)
  await top(page).getByPlaceholder('订单号').fill(orderNo)
  await tap(page, '搜索')
  await sees(page, orderNo)
  await expect
    .poll(() =>
      top(page)
        .getByText(/^订单编号/)
        .count(),
    )
    .toBe(1)
  await sees(page, /您当前累计推广订单\s*25\s*笔订单/)
})

test('goods come without their categories, and keep the chosen one when sorted', async () => {
  const page = await shop.open(GOODS, {
    signedIn: true,
    before: (phone) => refuseOnce(phone, '**/redesCategorySecond'),
  })
  await dismiss(page)
  await sees(page, /^分享最高可赚/)
  await follow(page, `${GOODS}?type=my`)
  const queries = watchQueries(page, '/distributionorderitem/page')
  await top(page).getByRole('tab', { name: '食品' }).tap()
  await tap(page, '返佣金额')
  await sees(page, /^累计返佣/)
  await tap(page, '默认')
  await expect.poll(() => queries.length).toBe(4)
  expect(queries.map(({ categorySecond, descs }) => [categorySecond, descs])).toEqual([
    [undefined, 'goods_spu.update_time'],
    ['30611', 'goods_spu.update_time'],
    ['30611', 'distributionCommissionNum'],
    [undefined, 'goods_spu.update_time'],
  ])
})

test('another specification of goods that were listed before has its own row', async () => {
  const page = await shop.open(`${GOODS}?type=my`, {
    signedIn: true,
    before: (phone) =>
      phone.route('**/distributionorderitem/page?*', (route) => {
        const isFirst = route.request().url().includes('current=1')
        const row = (sku: number) => ({
          id: '5001',
          name: '口红',
          skus: [{ id: sku, distributionSaleNum: sku }],
        })
        const records = isFirst ? [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map(row) : [row(11)]
        return route.fulfill({ json: { code: 0, data: { records, total: 11 } } })
      }),
  })
  await sees(page, '销量：1件')
  await scrollTo(page, 1e6)
  await sees(page, '销量：11件')
})

test('a user who is no affiliate reads how to become one, and who leads the ranking', async () => {
  const page = await shop.open(CENTRE, { signedIn: 'second' })
  await sees(page, '您当前还未获得分销权限')
  await sees(page, /^当消费满￥5000元/)
  await follow(page, `${AREA}distribution-promotion-ranking/index`)
  await sees(page, '第1名: 云上集市')
})

test('the button under the promotion cards saves the poster of the card in view', async () => {
  const page = await shop.open(`${AREA}distribution-card/index`, { signedIn: true })
  const saved = page.waitForEvent('download')
  await tap(page, '保存到相册')
  expect((await saved).suggestedFilename()).toBe('青禾悦选.png')
  await page.getByText('海报已保存').waitFor()
})
