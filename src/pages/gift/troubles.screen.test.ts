import type { Page } from 'playwright-core'
import { inDays } from '@demo/state/basics'
import type { DemoStore } from '@demo/store'
import { GIFT } from '../../../tests/gift'
import { openTab, pay, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const cardsOf = ({ state: { giftCards, members } }: DemoStore) => giftCards.of(members.first)
const frozenOf = (store: DemoStore) => cardsOf(store).filter(({ isFrozen }) => isFrozen)

/** The first member has only one card of this kind, so that no other can be given by mistake. */
async function chooseCard(page: Page, way: string) {
  await top(page).getByRole('checkbox').filter({ hasText: '童趣成长卡' }).tap()
  await tap(page, way)
  await top(page)
    .getByRole('radio', { name: /^生日快乐/ })
    .tap()
}

async function scan(page: Page) {
  await tap(page, '继续绑卡')
  const link = `${new URL(page.url()).origin}/cfshop-h5/ma/giftCardActivation?id=660001`
  await page.getByPlaceholder('输入条形码或链接').fill(link)
  await page.getByRole('button', { name: '查询' }).tap()
}

playTroubles({
  微信赠送: {
    at: `${GIFT}give/list/index`,
    prepare: (page) => chooseCard(page, '微信赠送'),
    send: (page) => tap(page, '确认'),
    endpoint: 'gifttransfer/launch',
    effects: (store) => frozenOf(store).length,
    says: /分享|收送记录/,
    keeps: ['reload', 'repeated request'],
    skips: ['late money'],
  },
  短信赠送: {
    at: `${GIFT}give/list/index`,
    async prepare(page) {
      await chooseCard(page, '短信赠送')
      await top(page).getByPlaceholder('输入赠送好友电话').fill('13800138001')
    },
    send: (page) => tap(page, /^(确认|查询结果)$/),
    correct: (page) => top(page).getByPlaceholder('输入赠送好友电话').fill('13800138002'),
    endpoint: 'gifttransfer/launch',
    effects: (store) => frozenOf(store).length,
    says: /赠送成功|收送记录/,
    keeps: ['corrected form'],
    skips: ['late money'],
  },
  取消转赠: {
    at: `${GIFT}give/record-list/index`,
    prepare: (page) => openTab(page, '送出的'),
    send: (page) => tap(page, '取消转赠'),
    endpoint: 'gifttransfer/revoke',
    effects: (store) => Number(frozenOf(store).length === 0),
    says: /^已撤销$|^来自好友/,
    skips: ['late money'],
  },
  绑定礼品卡: {
    at: `${GIFT}new-card/index`,
    send: scan,
    endpoint: 'giftCard/bind',
    effects: (store) => cardsOf(store).length,
    says: /绑定成功|已被绑定|继续绑卡/,
    skips: ['late money'],
  },
  买礼品卡: {
    at: `${GIFT}diy/select-prezzie2/index?imageUrl=${encodeURIComponent('/pictures/gift/diy/themes/7111.png')}`,
    async prepare(page) {
      await top(page).getByRole('radio', { name: '500', exact: true }).tap()
      await tap(page, '下一步')
      await top(page).getByText('柳浪小区').first().waitFor()
    },
    send: (page) => tap(page, /^(同意并支付¥513.00|查询结果)$/),
    async finish(page) {
      await tap(page, '确定')
      await pay(page)
    },
    endpoint: 'orderSubGeneral',
    effects: ({ state: { orders, members } }) => orders.of(members.first).length,
    says: /支付成功|待付款|待发货/,
    toSheet: (page) => tap(page, '确定'),
    tells: '支付成功',
    keeps: ['lost answer', 'reload'],
    // After paying, or being led to the orders, the buyer may buy the same again.
    skips: ['late money'],
  },
  拆开礼物: {
    at: `${GIFT}diy/receive/index?id=1791000000000000003`,
    send: (page) => tap(page, '拆开礼物'),
    endpoint: 'gifttransfer/receive',
    effects: (store) => cardsOf(store).length,
    says: '共1件礼物，已领取1件',
    skips: ['late money'],
  },
  送给自己: {
    at: `${GIFT}diy/gift/index?cardSendType=0&orderNo=GIFT1`,
    books({ state: { orders, members } }) {
      const order = orders.get(members.first, '9308')
      Object.assign(order, { orderNo: 'GIFT1', paymentTime: inDays(-0.1) })
    },
    send: (page) => tap(page, '送给自己'),
    endpoint: 'gifttransfer/receive',
    effects: (store) => cardsOf(store).length,
    says: /查看领取详情|领取成功|已领取1件/,
    skips: ['late money'],
  },
  退还: {
    at: `${GIFT}give/receive/index?id=1790000000000000005`,
    visit: { signedIn: 'second' },
    send: (page) => tap(page, '退还'),
    endpoint: 'gifttransfer/receive',
    effects: (store) => Number(frozenOf(store).length === 0),
    says: '已拒绝',
    skips: ['late money'],
  },
})
