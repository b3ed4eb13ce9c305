import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { DemoStore } from '@demo/store'
import { apiIdle } from '../../tests/clock'
import { card, couponPage } from '../../tests/coupons'
import { useShop } from '../../tests/shop'
import { choose, fill, sees, tap, top } from '../../tests/steps'

/*
 * A refusal is told as a success only if the store holds what was entered here. What another phone of the member has done
 * meanwhile, or what was there before, is something else.
 */

const shop = useShop()

const PASSWORD = '202612'
const WRONG_CODE = '0000'
const MEMBER = { name: '林小禾', idCardNo: '330106199608124821' }

interface Case {
  at: string
  /** What the store knew before the page opened. */
  books?: (store: DemoStore) => unknown
  prepare: (page: Page) => Promise<unknown>
  /** What the other phone does while the request is on its way: by the store's books, or by hand on the same page. */
  meanwhile?: (store: DemoStore) => unknown
  byHand?: (page: Page) => Promise<unknown>
  send: (page: Page) => Promise<unknown>
  /** The end of its path, with the method of a middle platform's call. */
  endpoint: string
  /** The store's words. */
  words: string
  /** What must not be said. */
  success: string | RegExp
  /** The form is gone, as the other phone has closed this way. */
  isOver?: boolean
}

async function fillInvoice(page: Page) {
  await tap(page, '申请开票')
  await tap(page, '个人')
  await fill(page, '请输入抬头名称', '林小禾')
  await fill(page, '请输入手机号码', '13800138000')
}

async function sendInvoice(page: Page) {
  await tap(page, '提交申请')
  await top(page).getByRole('button', { name: '确认提交' }).tap()
}

async function tickTwo(page: Page) {
  for (const index of [0, 1]) await top(page).locator('.invoiceable').nth(index).getByRole('checkbox').tap()
  await fillInvoice(page)
}

/** Without a friend's number it goes by a link. */
async function chooseCard(page: Page, friend?: string) {
  await top(page).getByRole('checkbox').filter({ hasText: '童趣成长卡' }).tap()
  await tap(page, friend ? '短信赠送' : '微信赠送')
  await top(page)
    .getByRole('radio', { name: /^生日快乐/ })
    .tap()
  if (friend) await fill(page, '输入赠送好友电话', friend)
}

async function giveByLink(page: Page) {
  await chooseCard(page)
  const launched = page.waitForResponse(/gifttransfer\/launch/)
  await tap(page, '确认')
  const { data: id } = (await (await launched).json()) as { data: string }
  return `/pages/gift/give/receive/index?id=${id}`
}

async function packCoupons(page: Page, ...names: string[]) {
  for (const name of names) await card(page, name).tap()
  await tap(page, '立即赠送')
  await tap(page, '下一步')
}

async function raise(page: Page, by: number) {
  for (let count = 0; count < by; count++) await tap(page, '增加数量')
}

const other = { invoiceType: 1, invoiceTitle: '陈大禾', notifyPhone: '13800138000' }
const invoice = {
  prepare: tickTwo,
  send: sendInvoice,
  words: '所选订单已开票或不能开票',
  success: '提交成功',
}

const withdrawal = {
  at: '/pages/distribution/distribution-withdraw/index',
  async prepare(page: Page) {
    await fill(page, '请输入提现的姓名和卡号', '林小禾 6217000010017777')
    await fill(page, '请输入提现金额', '400')
    await fill(page, '请输入备注', '房租')
  },
  async send(page: Page) {
    await tap(page, '确认提现')
    await sees(page, '输入提现密码')
    await top(page).getByLabel('六位数字').fill(PASSWORD)
    await tap(page, '确认')
  },
  endpoint: '/mallapi/userwithdrawrecord',
  words: '申请金额不能超过可提现金额',
  success: '提现申请已提交',
  isOver: true,
}

const cases: Record<string, Case> = {
  'an invoice for one of two orders, in another name': {
    ...invoice,
    at: '/pages/invoice/invoiceCenter/onlineOrder',
    meanwhile({
      state: {
        invoices,
        members: { first },
      },
    }) {
      const [order] = invoices.openOrders(first, '1')
      invoices.file(first, other, { scene: 1, covers: [order.id], invoiceAmount: 1 })
    },
    endpoint: 'onlineOrderInvoice',
  },
  'an invoice for one of two orders, in the same name': {
    ...invoice,
    at: '/pages/invoice/invoiceCenter/onlineOrder',
    meanwhile({
      state: {
        invoices,
        members: { first },
      },
    }) {
      const [order] = invoices.openOrders(first, '1')
      const same = { ...other, invoiceTitle: '林小禾', email: '' }
      invoices.file(first, same, { scene: 1, covers: [order.id], invoiceAmount: 1 })
    },
    endpoint: 'onlineOrderInvoice',
  },
  'an invoice for a receipt, in another name': {
    ...invoice,
    at: '/pages/invoice/invoiceCenter/offlineOrder',
    async prepare(page) {
      await top(page).locator('.invoiceable').first().getByRole('checkbox').tap()
      await fillInvoice(page)
    },
    meanwhile({
      state: {
        invoices,
        members: { first },
      },
    }) {
      const [receipt] = invoices.openReceipts(first)
      invoices.file(first, other, { scene: 2, covers: [invoices.receiptKey(receipt)], invoiceAmount: 1 })
    },
    endpoint: 'offlineOrderInvoice',
  },
  'a failed invoice that is asked for again in another name': {
    ...invoice,
    at: '/pages/invoice/parkApply/invoiceDetail?id=1876000000000000018',
    prepare: fillInvoice,
    meanwhile({
      state: {
        invoices,
        members: { first },
      },
    }) {
      const failed = invoices.get(first, '1876000000000000018')
      Object.assign(failed, other, { status: 0 })
    },
    endpoint: 'onlineOrderInvoice',
    words: '发票申请中，请勿重复申请！',
  },
  'as much commission to another account': {
    ...withdrawal,
    meanwhile: ({ state: { commissions, members } }) =>
      commissions.withdraw(members.first, 400, { paymentDetail: '林小禾 6217000010018888', remarks: '房租' }),
  },
  'as much commission for something else': {
    ...withdrawal,
    meanwhile: ({ state: { commissions, members } }) =>
      commissions.withdraw(members.first, 400, { paymentDetail: '林小禾 6217000010017777', remarks: '学费' }),
  },
  'another card for commission, and a wrong code': {
    at: '/pages/distribution/bank-card/index?type=true',
    async prepare(page) {
      await fill(page, '请输入中文姓名', MEMBER.name)
      await fill(page, '请输入身份证号', MEMBER.idCardNo)
      await fill(page, '请输入银行卡号', '6217000010015678')
      await fill(page, '请输入手机号', '13800138000')
      await fill(page, '请输入验证码', WRONG_CODE)
    },
    send: (page) => tap(page, '下一步'),
    meanwhile: ({ state: { commissions, members } }) =>
      commissions.bind(members.first, {
        userName: MEMBER.name,
        cardId: MEMBER.idCardNo,
        phone: '13800138000',
        bankCardNo: '6217000010019999',
        bankName: '岚城银行',
      }),
    endpoint: 'saveOrUpdateWithdrawBankAccount',
    words: '验证码错误',
    success: '银行审核中',
  },
  'a card with the same last four digits, and a wrong code': {
    at: '/pages/bankpay/add-bank/add-bank',
    books: ({ state: { members, wallet } }) =>
      wallet
        .of(members.first)
        .quickPayCards.push({ id: '1', bankName: '', accountNo: '6217000010015678', bankLogo: '' }),
    async prepare(page) {
      await fill(page, '请输入本人银行卡号', '6226220012345678')
      await fill(page, '请输入本人银行卡姓名', MEMBER.name)
      await fill(page, '请输入本人证件号', MEMBER.idCardNo)
      await fill(page, '银行卡预留手机号', '13800138000')
      await tap(page, '下一步')
      await sees(page, '发送验证码至')
    },
    async send(page) {
      const cells = top(page).getByLabel('六位数字')
      await cells.fill('')
      await cells.fill('000000')
    },
    endpoint: 'authorizeBankCard',
    words: '验证码错误',
    success: '银行卡添加成功',
  },
  'the real name of somebody else, and a wrong code': {
    at: '/pages/user/user-authentication/index',
    async prepare(page) {
      await fill(page, '请输入验证码', WRONG_CODE)
      await fill(page, '请输入本人姓名', '陈大禾')
      await fill(page, '请输入身份证号', '330106199608124839')
    },
    send: (page) => tap(page, '立即认证'),
    meanwhile: ({ state: { members } }) =>
      void (members.first.userCertified = { country: '中国', cardType: '居民身份证', ...MEMBER }),
    endpoint: '/mallapi/usercertified',
    words: '验证码错误',
    success: '认证成功',
    isOver: true,
  },
  'the phone number that is bound already, and a wrong code': {
    at: '/pages/user/user-info/index',
    async prepare(page) {
      await top(page).locator('#showPhoneModal').tap()
      await page.getByPlaceholder('请输入手机号').fill('13800138000')
      await page.getByPlaceholder('请输入验证码').fill(WRONG_CODE)
    },
    send: (page) => top(page).locator('#phoneSub').tap(),
    endpoint: '/mallapi/userinfo/phone',
    words: '验证码错误',
    success: '手机号已修改',
  },
  'another appraisal of the activity': {
    at: '/pages/memberactivity/my-application-list/index',
    async prepare(page) {
      await tap(page, '去评价')
      await tap(page, '5 分')
      await fill(page, '说说您的活动使用心得吧', '桂花很香')
    },
    async send(page) {
      await tap(page, '确认并提交')
      await choose(page, '确认提交评价吗？', '确定')
    },
    meanwhile({ state: { memberActivities, members } }) {
      const { activity } = memberActivities
        .ordersOf(members.first)
        .find((order) => order.status === 2 && !memberActivities.appraisalBy(members.first, order.activity))!
      memberActivities.appraise(members.first, { activityId: activity.id, goodsScore: 2, content: '太挤了' })
    },
    endpoint: '/mallapi/memberactivityappraises',
    words: '您已评价过该活动',
    success: '评价已提交',
    isOver: true,
  },
  'the same gift cards for somebody else': {
    at: '/pages/gift/give/list/index',
    prepare: (page) => chooseCard(page, '13800138001'),
    send: (page) => tap(page, '确认'),
    async byHand(other) {
      await chooseCard(other, '13800138002')
      await tap(other, '确认')
      await sees(other, '赠送成功')
    },
    endpoint: 'gifttransfer/launch',
    words: '该礼品卡不可赠送',
    success: '赠送成功',
  },
  'the same gift cards by a link': {
    at: '/pages/gift/give/list/index',
    prepare: (page) => chooseCard(page, '13800138002'),
    send: (page) => tap(page, '确认'),
    byHand: giveByLink,
    endpoint: 'gifttransfer/launch',
    words: '该礼品卡不可赠送',
    success: '赠送成功',
  },
  'the same gift cards by a link that somebody has opened': {
    at: '/pages/gift/give/list/index',
    prepare: (page) => chooseCard(page, '13800138002'),
    send: (page) => tap(page, '确认'),
    async byHand(other) {
      const friend = await shop.open(await giveByLink(other), { signedIn: 'second' })
      await friend.getByText('拆开', { exact: true }).tap()
      await sees(friend, '礼品卡已放入')
    },
    endpoint: 'gifttransfer/launch',
    words: '该礼品卡不可赠送',
    success: '赠送成功',
  },
  'coupons in another present': {
    at: couponPage('give'),
    prepare: (page) => packCoupons(page, '运费券', '体验券'),
    send: (page) => page.getByText('普通送').tap(),
    async byHand(other) {
      await packCoupons(other, '运费券', '会员专享')
      await other.getByText('普通送').tap()
      await sees(other, '暂无人领取')
    },
    endpoint: 'createpresentbill',
    words: '所选礼券已在赠送中或不可转赠',
    success: '暂无人领取',
    isOver: true,
  },
  'another number of the same coupon': {
    at: couponPage('centre-details', 'id=7804'),
    prepare: (page) => raise(page, 2),
    send: (page) => tap(page, '立即兑换'),
    async byHand(other) {
      await raise(other, 3)
      await tap(other, '立即兑换')
      await other.getByText('领取成功').waitFor()
    },
    endpoint: 'exec.submit',
    words: '超出可领取的数量',
    success: '领取成功',
    isOver: true,
  },
}

test.each(Object.entries(cases))('%s is not this step', async (_name, step) => {
  const { at, books, prepare, meanwhile, byHand, send, endpoint, words, success, isOver } = step
  const { store } = shop
  await books?.(store)
  const page = await shop.open(at, { signedIn: true })
  await prepare(page)
  let calls = 0
  await page.route(
    ({ pathname, searchParams }) => `${pathname}?method=${searchParams.get('method')}`.includes(endpoint),
    async (route) => {
      if (route.request().method() === 'GET') return route.fallback()
      if (!calls++) {
        await meanwhile?.(store)
        if (byHand) await byHand(await shop.open(at, { signedIn: true }))
      }
      return route.fallback()
    },
  )
  await send(page)
  // A plain refusal is read at once.
  await page.getByText(words).waitFor({ timeout: byHand ? 20_000 : 2500 })
  await choose(page, words, '确定')
  await apiIdle(page)
  expect(await page.getByText(success).filter({ visible: true }).count()).toBe(0)
  if (isOver) return
  await send(page)
  await page.getByText(words).waitFor()
  expect(calls).toBe(2)
})

test('a box that another phone has rented since a refusal opens no door here', async () => {
  const { lockers, members } = shop.store.state
  const page = await shop.open('/pages/storagelocker/choice?equipmentNo=XL-A05', { signedIn: true })
  const rent = () => top(page).locator('.size', { hasText: '中柜' }).getByRole('button').tap()
  await page.route(
    ({ pathname }) => pathname.endsWith('/mallapi/lockerorder'),
    (route) => route.fulfill({ json: { code: 1, msg: '柜组繁忙，请稍后再试', data: null } }),
  )
  for (let tries = 0; tries < 2; tries++) {
    await rent()
    await choose(page, '柜组繁忙', '确定')
    await apiIdle(page)
    lockers.rent(members.first, { equipmentNo: 'XL-A05', cabinetType: '2' })
  }
  expect(await page.getByText('柜门已开').count()).toBe(0)
})
