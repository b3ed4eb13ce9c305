import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { dismiss } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  loseResponse,
  respondOnce,
  sees,
  signIn,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const SITE = 'https://qinghe.example/cfshop-h5/pos'
const TILL = 'buildcode=XL&entid=1&manaunit=01&termno=B1-006'

async function scan(page: Page, code: string) {
  await page.getByPlaceholder('输入条形码或链接').fill(code)
  await page.getByRole('button', { name: '查询' }).tap()
}

test('an expired code offers to scan again, and the next one signs the member in', async () => {
  const page = await shop.open(`/pages/pos/loginagree?authkey=old&${TILL}`, { signedIn: true })
  await tap(page, '登录')
  await dismiss(page)
  await tap(page, '扫一扫')
  await scan(page, `${SITE}/loginagree?authkey=88002&${TILL}`)
  for (const text of ['NO:8800138000', '280积分即将过期', '2张即将过期']) await sees(page, text)
})

test('a used code after a lost response is no failed login', async () => {
  const page = await shop.open(`/pages/pos/loginagree?authkey=88002&${TILL}`, { signedIn: true })
  await loseResponse(page, '**/custQrCode')
  await tap(page, '登录')
  await dismiss(page)
  await respondOnce(page, '**/custQrCode', { code: 1, msg: '二维码已使用' })
  await tap(page, '重试')
  await dismiss(page)
  await sees(page, '请以收银机显示为准')
})

test('a link signs nobody in at a till before a tap, nor after a sign-in on the way', async () => {
  const page = await shop.open(`/pages/pos/loginagree?authkey=88002&${TILL}`)
  const sent = watchBodies(page, '/custQrCode')
  await sees(page, '在收银机 B1-006登录您的会员账号')
  await tap(page, '登录')
  await signIn(page)
  await arrives(page, '/pages/pos/loginagree')
  await sees(page, '在收银机 B1-006登录您的会员账号')
  await apiIdle(page)
  expect(sent).toEqual([])
  await tap(page, '登录')
  await sees(page, 'NO:8800138000')
  expect(sent).toHaveLength(1)
})

test('a guest who scans the code of a till is signed in there after signing in', async () => {
  const page = await shop.open()
  await page.locator('#search-scan-top').tap()
  await scan(page, `${SITE}/loginagree?authkey=88002&${TILL}`)
  await signIn(page)
  await sees(page, 'NO:8800138000')
})

test('a till is let in only once the server has responded, and what it asks for survives the sign-in', async () => {
  const code = `${SITE}/agreeauth?authkey=88001&${TILL}&type=${encodeURIComponent('退货')}`
  const page = await shop.open()
  await page.locator('#search-scan-top').tap()
  await scan(page, code)
  await sees(page, '点击同意授权按钮，即同意POS发起的退货申请')
  await tap(page, '退货授权')
  await signIn(page)
  await arrives(page, '/pages/pos/agreeauth?authKey=88001')

  // Without a response the button stays. The till then refuses a code that was used, which is no failure.
  await page.route('**/authQrCode', (route) => route.abort(), { times: 1 })
  await tap(page, '退货授权')
  await confirm(page, '接口请求出错')
  await confirm(page, '请以收银机显示为准')
  await respondOnce(page, '**/authQrCode', { code: 1, msg: '二维码已使用' })
  await tap(page, '退货授权')
  await confirm(page, '二维码已使用')
  await confirm(page, '请以收银机显示为准')
  await tap(page, '退货授权')
  await sees(page, '退货授权成功！')

  // The text in a link about what the till asks for is not shown.
  const refused = await shop.open(`/pages/pos/agreeauth?q=${encodeURIComponent(code)}`, { signedIn: true })
  await sees(refused, '即同意POS发起的申请')
  await sees(refused, '如果您不在收银机 B1-006前，请不要授权')
  await refused.route('**/authQrCode', (route) => route.fulfill({ json: { code: 90001, msg: '没有权限' } }))
  await tap(refused, '授权')
  await dismiss(refused)
  await top(refused).getByText('授权失败').waitFor()
})
