// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import type { UserPrize } from '@/api/prizes'
import Result from '@/pages/activity/audio-game/components/Result.vue'
import { reLaunch } from '@/platform/pages'
import { addReader, beginReading } from '@/store/steps'
import { targets } from '@/store/targets'
import type { Target } from '@/store/targets'
import { useBackend } from '../../../tests/backend'
import { callsTo, ok, opened, place, REFUSED, useMicroPage } from '../../../tests/blocks'
import { unmountLast } from '../../../tests/mount'
import PrizeRow from './PrizeRow.vue'
import { noteClaimed } from './prizes'
import RedResultPop from './rain/RedResultPop.vue'
import { usePrizeActions } from './user-prizes'

vi.mock('@/platform/dialogs')
useMicroPage()

const openLottery = vi.fn()
/** The list that shows the prizes. */
const reload = vi.fn((target: Target) => beginReading()([target]))
addReader({ about: () => targets.prize.all, read: reload })

async function tapPrize(prize: Partial<UserPrize>) {
  const row = await place(
    {
      components: { PrizeRow },
      props: ['prize'],
      setup: () => ({ act: usePrizeActions(openLottery) }),
      render(this: { prize: UserPrize; act: (prize: UserPrize) => void }) {
        return h(PrizeRow, { prize: this.prize, onUse: () => this.act(this.prize) })
      },
    },
    { id: 8, ...prize },
    {},
    'prize',
  )
  const [button] = row.all('button')
  if (button) await row.tap(button.textContent.trim())
  return button?.textContent.trim()
}

const CLAIMED = { status: '1' }

test.each<[Partial<UserPrize>, string | undefined, string]>([
  [{ prizeType: '1' }, '去领取', '/pages/order/order-confirm/index?prizeId=8'],
  [{ prizeType: 1, ...CLAIMED }, '去查看', '/pages/order/order-detail/index?id=8'],
  [{ prizeType: '3', prizeValue: 5, status: 1 }, '去使用', '/pages/goods/goods-list/index?couponId=5'],
  [{ prizeType: '4', ...CLAIMED }, '去使用', '/pages/signrecord/signrecord-info/index'],
  [
    { prizeType: '6', couponNo: 'C1', writeOffStatus: '0', ...CLAIMED },
    '去核销',
    '/pages/coupon/coupon-offline-detail-plus/index?id=C1',
  ],
  [
    { prizeType: 6, jumpLink: '/pages/gift/gift-card/index', ...CLAIMED },
    '去使用',
    '/pages/gift/gift-card/index',
  ],
  [{ prizeType: '6', writeOffStatus: 1, ...CLAIMED }, '已核销', '/pages/micro-page/index?id=1'],
  [{ prizeType: '7', ...CLAIMED }, '去查看', '/pages/gift/gift-card/index'],
  [{ prizeType: '12', ...CLAIMED }, undefined, '/pages/micro-page/index?id=1'],
])('%o offers %s and leads to %s', async (prize, label, url) => {
  const sent = useBackend()
  expect(await tapPrize(prize)).toBe(label)
  expect(opened()).toBe(url)
  expect(sent).toEqual([])
})

test.each<[Partial<UserPrize>, string | undefined]>([
  [{ prizeType: '3', prizeValue: 5 }, '/pages/goods/goods-list/index?couponId=5'],
  [{ prizeType: '3', prizeValue: 5, status: '0' }, undefined],
  [{ prizeType: '1', ...CLAIMED }, undefined],
])('just won, %o is used there or among all prizes', async (prize, url) => {
  useBackend()
  const payout = { state: 'ready', data: { winUserPrizes: [{ id: 9, ...prize }] } }
  const rain = await place(RedResultPop, {}, { payout })
  await rain.tap('去使用')
  expect(opened()).toBe(url ?? '/pages/myPrize/index?type=2')
  unmountLast()

  const onMyPrizes = vi.fn()
  reLaunch('/pages/micro-page/index?id=1')
  const quiz = await place(Result, payout, { quizNum: 1, activityInfo: { id: 1 }, onMyPrizes }, 'payout')
  await quiz.tap('#resultPrizeUseBtn-0')
  expect(opened()).toBe(url ?? '/pages/micro-page/index?id=1')
  expect(onMyPrizes).toHaveBeenCalledTimes(url ? 0 : 1)
})

test('goods that a lottery has given out are still to be ordered', async () => {
  useBackend()
  noteClaimed(28)
  expect(await tapPrize({ id: 28, prizeType: '1', status: '0' })).toBe('去领取')
  expect(opened()).toBe('/pages/order/order-confirm/index?prizeId=28')
})

test('a won draw opens its lottery, a blind box opens once, and other prizes are claimed', async () => {
  const sent = useBackend({ '/mallmarket/water/blindBox': ok({ name: '小熊' }) })
  await tapPrize({ prizeType: '2', relatedActivityId: 7, ...CLAIMED })
  expect(openLottery).toHaveBeenCalledWith(7)
  await tapPrize({ prizeType: 2, actId: 3, waterPrizeId: 4 })
  await tapPrize({ prizeType: 2, actId: 3, waterPrizeId: 4, blindBox: {} })
  expect(callsTo(sent, 'blindBox').map(({ query }) => query)).toEqual([{ actId: '3', prizeId: '4' }])
  await tapPrize({ prizeType: '4' })
  expect(sent.at(-1)).toMatchObject({
    method: 'PUT',
    url: { pathname: '/mallmarket/actuserprize/getPrize/8' },
  })
  expect(reload).toHaveBeenCalledTimes(2)
})

test('after a refused claim or blind box the list is asked how things stand', async () => {
  useBackend({ '/mallmarket/actuserprize/getPrize/18': REFUSED, '/mallmarket/water/blindBox': REFUSED })
  await tapPrize({ id: 18, prizeType: '4' })
  expect(reload).toHaveBeenCalledOnce()
  await tapPrize({ prizeType: '2', actId: 3, waterPrizeId: 4 })
  expect(reload).toHaveBeenCalledTimes(2)
})
