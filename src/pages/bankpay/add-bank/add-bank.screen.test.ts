import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { dismiss } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, follow, hold, sees, tap, top, watchBodies } from '../../../../tests/steps'

const shop = useShop()

/** Fills the form in and asks the bank for its code. */
async function apply(page: Page, number: string) {
  const fill = (placeholder: string, text: string) => top(page).getByPlaceholder(placeholder).fill(text)
  await fill('请输入本人银行卡号', number)
  await fill('银行卡预留手机号', '13800138000')
  await fill('请输入本人证件号', '330106199608124821')
  await fill('请输入本人银行卡姓名', '林小禾')
  await tap(page, '下一步')
  await sees(page, '发送验证码至')
}

const typeCode = (page: Page) => top(page).getByLabel('六位数字').fill(shop.store.state.members.lastCode)

test('a debit card is bound with a code, a credit card is not', async () => {
  const page = await shop.open('/pages/bankpay/add-bank/add-bank', { signedIn: true })
  const bodies = watchBodies(page, '/bindBankCard')
  const fill = (placeholder: string, text: string) => top(page).getByPlaceholder(placeholder).fill(text)
  await fill('银行卡预留手机号', '13800138000')
  await fill('请输入本人证件号', '33010619960812482x')
  await fill('请输入本人银行卡姓名', '林小禾')
  // The button waits for the lookup, or a credit card would slip through.
  const release = await hold(page, '**/getCardDetail/*')
  await fill('请输入本人银行卡号', '6251880000000001')
  await top(page).getByPlaceholder('请输入本人银行卡号').press('Enter')
  release()
  await page.getByText('暂不支持信用卡开通支付！').waitFor()
  expect(bodies).toEqual([])

  await fill('请输入本人银行卡号', '6226 2200 1234 5678')
  expect(await top(page).getByPlaceholder('请输入卡号获取卡类型').inputValue()).toBe('')
  // A phone that is corrected while the code goes to another one needs a code of its own.
  const send = await hold(page, '**/bindBankCard')
  await fill('银行卡预留手机号', '13900139000')
  await Promise.all([page.waitForRequest('**/bindBankCard'), tap(page, '下一步')])
  await fill('银行卡预留手机号', '13800138000')
  send()
  await page.getByText('信息已修改，请重新点击“下一步”').waitFor()
  await tap(page, '下一步')
  await sees(page, '发送验证码至')
  expect(bodies).toMatchObject([
    { mobileNo: '13900139000' },
    {
      accountNo: '6226220012345678',
      certNo: '33010619960812482X',
      payBankId: '8802',
      cardType: '1',
      phoneverCode: '',
    },
  ])
  const { members, wallet } = shop.store.state
  const cells = top(page).getByLabel('六位数字')
  // A wrong code can be corrected before the bank has refused it.
  const respond = await hold(page, '**/authorizeBankCard')
  await cells.fill(members.lastCode === '111111' ? '222222' : '111111')
  await cells.fill(members.lastCode)
  respond()
  await dismiss(page)
  await page.getByText('银行卡添加成功！').waitFor()
  await arrives(page, '/pages/tab-personal/index')
  expect(wallet.of(members.first).quickPayCards).toMatchObject([{ bankName: '中国民生银行' }])

  // The response to the code was lost, but the card is there. One with the same end is another card.
  for (const [number, fault, said] of [
    ['6217000000005678', 'failed', '服务器维护中'],
    ['6217000000005678', 'lost', '银行卡添加成功！'],
  ] as const) {
    const again = await shop.open('/pages/bankpay/add-bank/add-bank', { signedIn: true })
    await apply(again, number)
    shop.store.setLine(({ path }) => (path.endsWith('/authorizeBankCard') ? { fault } : {}))
    await typeCode(again)
    await again.getByText(said).first().waitFor()
    shop.store.setLine()
    expect(wallet.of(members.first).quickPayCards).toHaveLength(fault === 'lost' ? 2 : 1)
  }

  const banks = await shop.open('/pages/bankpay/add-bank/bank-list', { signedIn: true })
  await sees(banks, '单笔 10000 元，每日 50000 元')
  await top(banks).getByRole('tab', { name: '信用卡' }).tap()
  await banks.getByText('暂不支持信用卡开通支付！').waitFor()
})

test('after leaving while the success message still shows, another card can be added', async () => {
  const page = await shop.open('/pages/tab-personal/index', { signedIn: true })
  await sees(page, '我的卡包')
  const cards = () => shop.store.state.wallet.of(shop.store.state.members.first).quickPayCards
  for (const number of ['6226220000001111', '6226220000002222']) {
    await follow(page, '/pages/bankpay/add-bank/add-bank')
    await apply(page, number)
    await typeCode(page)
    await expect.poll(() => cards().some(({ accountNo }) => accountNo.endsWith(number.slice(-4)))).toBe(true)
    await page.getByText('银行卡添加成功！').waitFor()
    await page.goBack()
    await arrives(page, '/pages/tab-personal/index')
    // Nobody types another code while the page still slides out.
    await page.locator('.page-view', { hasText: '添加银行卡' }).waitFor({ state: 'detached' })
  }
})
