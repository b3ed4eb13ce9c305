import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'
import { arrives, follow, sees, signIn, tap, top } from '../../../tests/steps'

const shop = useShop()

test('a member signs up for one-code pay, pays at a till, and signs off at the bank', async () => {
  const page = await shop.open('/pages/user/user-qrcode/index', { signedIn: 'second' })
  const bank = top(page).frameLocator('iframe')
  await tap(page, '去开通')
  await tap(page, '下一步')
  await page.getByText('请先同意协议').waitFor()
  await top(page).getByRole('checkbox').tap()
  await top(page).getByPlaceholder('请输入姓名').fill('陈阿澄')
  await top(page).getByPlaceholder('请输入身份证号').fill('330106199913031234')
  await tap(page, '下一步')
  await page.getByText('身份证号不正确').waitFor()
  await top(page).getByPlaceholder('请输入身份证号').fill('330106199903031234')
  await tap(page, '下一步')
  await bank.getByLabel('银行卡号').fill('6217000099991234')
  await bank.getByRole('button', { name: '同意并开通' }).tap()
  await bank.getByText('一码付已开通').waitFor()
  // The URL holds the member's ticket.
  expect(await top(page).getByRole('button', { name: '分享' }).count()).toBe(0)
  // The line breaks off while the member stands at the till.
  await page.route('**/listener', (route) => route.abort(), { times: 1 })
  await tap(page, '返回')
  await sees(page, /\*+ ?1234/)

  const { members, notices } = shop.store.state
  await expect.poll(() => notices.isListening(members.second)).toBe(true)
  await page.request.get(new URL('/mallapi/demo/member-till?amount=9.9&discount=1', page.url()).href)
  await arrives(page, '/pages/qrcodepay/success/index')
  await sees(page, '支付成功')
  await sees(page, '￥9.90')
  await sees(page, '会员一码付')
  await tap(page, '完成')

  await follow(page, '/pages/qrcodepay/manage/index')
  await tap(page, '确认解除')
  await bank.getByRole('button', { name: '解除签约' }).tap()
  await bank.getByText('已解除签约').waitFor()
  expect(shop.store.state.wallet.of(members.second).signing).toBeUndefined()
})

test('no sign-in leads another member to the bank page of the one before', async () => {
  const page = await shop.open('/pages/qrcodepay/identification/identification', { signedIn: 'second' })
  await top(page).getByRole('checkbox').tap()
  await top(page).getByPlaceholder('请输入姓名').fill('陈阿澄')
  await top(page).getByPlaceholder('请输入身份证号').fill('330106199903031234')
  await tap(page, '下一步')
  await top(page).frameLocator('iframe').getByLabel('银行卡号').waitFor()
  const bankPage = new URL(page.url()).hash.slice(1)

  shop.store.setLine(() => ({ fault: 'expired' }))
  await page.reload()
  await arrives(page, '/pages/login/index')
  shop.store.setLine()
  expect(page.url()).not.toContain('ticket')
  await signIn(page)
  await arrives(page, '/pages/qrcodepay/identification/identification')
  expect(await top(page).getByPlaceholder('请输入姓名').inputValue()).toBe('')
  // It still stands in the browser's history.
  await follow(page, bankPage)
  await arrives(page, '/pages/qrcodepay/identification/identification')
})

test('without a notice the result page claims no payment', async () => {
  const page = await shop.open('/pages/qrcodepay/success/index', { signedIn: true })
  await sees(page, '暂未收到支付结果')
})
