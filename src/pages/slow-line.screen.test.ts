import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop, type Visit } from '../../tests/shop'
import { confirm, fill, follow, hold, sees, tap, tapText, top, watchBodies } from '../../tests/steps'

/* What a member does while a response is awaited. */

const shop = useShop()
const signedIn = true

interface Form {
  at: string
  visit?: Visit
  fill: (page: Page) => Promise<unknown>
  send: string
  endpoint: string
  /** A text of what could be changed. */
  holds: string
}

const FORMS: Record<string, Form> = {
  'a registration': {
    at: '/pages/login/register',
    async fill(page) {
      await fill(page, '请输入手机号', '13700000009')
      await fill(page, '请输入验证码', '1234')
      await fill(page, '请输入密码', 'new')
    },
    send: '立即注册',
    endpoint: '**/userinfo/register',
    holds: '新密码',
  },
  'a questionnaire': {
    at: '/pages/questionnaire/answer?id=2602',
    visit: { signedIn },
    fill: (page) => tapText(page, '亲子'),
    send: '提交',
    endpoint: '**/saveAnswer',
    holds: '亲子',
  },
  'a winter sign-up': {
    at: '/pages/activity/iceWorld/index',
    visit: { signedIn },
    async fill(page) {
      await fill(page, '请输入姓名', '林小禾')
      await tapText(page, '女')
      await fill(page, '请输入邮寄地址', '柳浪小区 3 幢')
    },
    send: '提交',
    endpoint: '**/ice/register*',
    holds: '邮寄地址',
  },
  'the choice of a prize': {
    at: '/pages/sproutParadise/home/index?id=3201',
    visit: { signedIn: 'second' },
    fill: (page) => tapText(page, '明前龙井礼盒'),
    send: '开始游戏',
    endpoint: '**/selectPrize',
    holds: '明前龙井礼盒',
  },
}

test.each(Object.entries(FORMS))('%s rests while it is sent, but only on its page', async (_name, form) => {
  const page = await shop.open(form.at, form.visit)
  await form.fill(page)
  const release = await hold(page, form.endpoint)
  await tap(page, form.send)
  await top(page).locator('[inert]', { hasText: form.holds }).first().waitFor()
  await follow(page, `${form.at}${form.at.includes('?') ? '&' : '?'}again=1`)
  await form.fill(page)
  await top(page).getByRole('button', { name: form.send }).tap()
  await page.getByText('上一次操作还在处理中').waitFor()
  release()
})

test("a friend's bargain for the same goods is not taken for the one that is being helped", async () => {
  const { bargains, members } = shop.store.state
  const [one, other] = [members.first, members.third].map((friend, index) =>
    bargains.record(friend, bargains.item('95004')!, { id: `950${index}` }),
  )
  const page = await shop.open(`/pages/bargain/bargain-detail/index?bargainUserId=${one.id}`, {
    signedIn: 'second',
  })
  const release = await hold(page, '**/bargaincut')
  await tap(page, '帮他砍一刀')
  await follow(page, `/pages/bargain/bargain-detail/index?bargainUserId=${other.id}`)
  await tap(page, '帮他砍一刀')
  await page.getByText('上一次操作还在处理中').waitFor()
  release()
  await page.getByText('已帮好友砍价').waitFor()
  await tap(page, '帮他砍一刀')
  await sees(page, '更多好物低价抢')
  expect([one, other].map(({ cuts }) => cuts.length)).toEqual([1, 1])
})

test('an invoice title is not called added because another one was', async () => {
  const page = await shop.open('/pages/invoice/userInvoice/index', { signedIn })
  const saved = watchBodies(page, '/mallapi/userinvoice/')
  const release = await hold(page, '**/mallapi/userinvoice/')
  const add = async (title: string) => {
    await tap(page, '添加发票抬头')
    await tap(page, '个人')
    await fill(page, '请输入发票抬头', title)
    await top(page).getByRole('button', { name: '提交' }).tap()
  }
  await add('林小青')
  await expect.poll(() => saved).toHaveLength(1)
  await tap(page, '返回')
  await add('林小乔')
  await page.getByText('上一次操作还在处理中').waitFor()
  release()
  await confirm(page, '之后的修改没有提交')
  await top(page).getByRole('button', { name: '林小青' }).waitFor()
})
