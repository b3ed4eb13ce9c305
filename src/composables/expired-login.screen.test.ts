import { expect, test } from 'vitest'
import { nativeSide } from '../../tests/native'
import { useShop } from '../../tests/shop'
import {
  arrives,
  follow,
  press,
  respondOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
} from '../../tests/steps'

const shop = useShop()

const QUESTIONNAIRE = '/pages/questionnaire/answer?id=2602'
const ORDERS = '/pages/order/order-list/index'

test('what a guest has chosen goes to the user who signs in to send it, and to nobody who comes later', async () => {
  const page = await shop.open(QUESTIONNAIRE)
  const sports = top(page).getByRole('radio', { name: '运动' })
  await sports.tap()
  await respondOnce(page, '**/saveAnswer', { code: 60001, msg: 'session过期' })
  await tap(page, '提交')
  await signInAsSecond(page)
  await arrives(page, QUESTIONNAIRE)
  await expect.poll(() => sports.isChecked()).toBe(true)

  const guest = await shop.open(QUESTIONNAIRE)
  const chosen = top(guest).getByRole('radio', { name: '运动' })
  await chosen.tap()
  await follow(guest, ORDERS)
  await arrives(guest, '/pages/login/index')
  await tap(guest, '返回')
  await arrives(guest, '/pages/home/index')
  await follow(guest, `/pages/login/index?reUrl=${ORDERS}`)
  await signIn(guest)
  await arrives(guest, ORDERS)
  await follow(guest, QUESTIONNAIRE)
  await chosen.waitFor()
  expect(await chosen.isChecked()).toBe(false)
})

test('a half-written review outlasts a link to a tab, but not its own back button', async () => {
  const REVIEW = '/pages/appraises/form/index?orderId=9319'
  const page = await shop.open(REVIEW, { signedIn: true, phone: 'android' })
  const field = top(page).getByPlaceholder('说说你的使用心得吧').first()
  await field.fill('很好用')
  await nativeSide(page).openLink('yuexuan://pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await expect.poll(() => field.inputValue()).toBe('很好用')

  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await field.waitFor()
  expect(await field.inputValue()).toBe('')
})

test('after a new sign-in each form has its own text, also two of a kind', async () => {
  const page = await shop.open('/pages/questionnaire/answer?id=2601', { signedIn: true })
  const name = top(page).getByPlaceholder('例如：小禾')
  await name.fill('小禾')
  await respondOnce(page, '**/getById', { code: 60001, msg: 'session过期' })
  await follow(page, QUESTIONNAIRE)
  await signIn(page)
  await sees(page, '一句话投票')
  await top(page).getByRole('radio', { name: '运动' }).waitFor()
  expect(await name.count()).toBe(0)
  await follow(page, '/pages/questionnaire/answer?id=2601')
  await expect.poll(() => name.inputValue()).toBe('小禾')
})

test('an address that a link closed goes on as it was changed, and another one as it is', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn: true })
  const field = top(page).getByPlaceholder('请输入街道、楼牌号等')
  const edit = (place: string) =>
    press(top(page).locator('.address-card', { hasText: place }).getByRole('button', { name: '编辑' }))
  await edit('柳浪小区')
  await field.fill('柳浪街 98 号')
  await follow(page, '/pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, '/pages/user/user-address/list/index')
  await edit('梧桐里')
  await expect.poll(() => field.inputValue()).toContain('梧桐里')
  await tap(page, '返回')
  await edit('柳浪小区')
  await expect.poll(() => field.inputValue()).toBe('柳浪街 98 号')
})
