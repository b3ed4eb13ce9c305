import { expect, test } from 'vitest'
import { useShop } from '../../../../../tests/shop'
import {
  arrives,
  confirm,
  hold,
  loseResponse,
  press,
  refuseOnce,
  sees,
  tap,
  top,
} from '../../../../../tests/steps'

const shop = useShop()

test('a region that is corrected after a lost response is not taken for saved', async () => {
  const { addresses, members } = shop.store.state
  const page = await shop.open('/pages/user/user-address/form/index', { signedIn: true })
  const type = (placeholder: string, text: string) => top(page).getByPlaceholder(placeholder).fill(text)
  const chooseProvince = async (shown: string, name: string) => {
    await top(page).getByText(shown).first().tap()
    await top(page).getByText(name, { exact: true }).last().tap()
    await tap(page, '确认')
  }
  await type('请输入姓名', '林小满')
  await type('请输入电话', '13900139003')
  await type('请输入街道、楼牌号等', '桂雨街 215 号')
  await chooseProvince('选择省', '浙江省')
  await page.route('**/useraddress/page*', (route) => route.abort())
  await loseResponse(page, '**/mallapi/useraddress')
  await tap(page, '立即保存')
  await confirm(page, '接口请求出错')
  await chooseProvince('浙江省', '江苏省')
  await page.unroute('**/useraddress/page*')
  await tap(page, '立即保存')
  await page.getByText('上一个地址已保存').waitFor()
  await tap(page, '立即保存')
  await expect
    .poll(() => addresses.of(members.first).map(({ provinceName }) => provinceName))
    .toContain('江苏省')
})

test('the list does not say that there is no address while the first one is on its way', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', {
    signedIn: true,
    before: (phone) =>
      phone.route('**/useraddress/page*', (route) => route.fulfill({ json: { code: 0, data: null } })),
  })
  await sees(page, '无收货地址')
  await tap(page, '新建收货地址')
  await arrives(page, 'user-address/form')
  await hold(page, '**/useraddress/page*')
  await tap(page, '返回')
  await arrives(page, 'user-address/list')
  await top(page).getByText('无收货地址').waitFor({ state: 'detached' })
})

test('the end of a long name or address is not cut off without a word', async () => {
  const page = await shop.open('/pages/user/user-address/form/index', { signedIn: true })
  const inputMethod = await page.context().newCDPSession(page)
  await top(page).getByPlaceholder('请输入姓名').focus()
  await page.keyboard.insertText('阿卜杜热合曼·阿卜杜')
  await inputMethod.send('Input.imeSetComposition', { text: 'kelimu', selectionStart: 6, selectionEnd: 6 })
  await page.keyboard.insertText('克力木')
  await page.getByText('最多10个字').waitFor()
  await top(page).getByPlaceholder('请输入街道、楼牌号等').focus()
  await page.keyboard.insertText('桂雨街 215 号'.repeat(6))
  await page.getByText('最多50个字').waitFor()
})

test('after a reload, the form still leads back to the addresses for the purchase', async () => {
  const page = await shop.open('/pages/shopping-cart/index', { signedIn: true })
  const edit = (place: string) =>
    press(top(page).locator('.address-card', { hasText: place }).getByRole('button', { name: '编辑' }))
  await press(top(page).getByRole('checkbox', { name: /晚樱淡香水/ }))
  await tap(page, /^(领券)?结算$/)
  await top(page).getByText('柳浪小区').tap()
  await edit('柳浪小区')
  await arrives(page, 'user-address/form')
  await page.reload()
  await tap(page, '立即保存')
  await arrives(page, 'user-address/list')
  await top(page).getByText('梧桐里').tap()
  await arrives(page, 'order-confirm')
  await sees(page, '梧桐里')

  // The message about the lost response still stands over the form when the address is known to be gone.
  await top(page).getByText('梧桐里').tap()
  await edit('梧桐里')
  await arrives(page, 'user-address/form')
  await page.reload()
  await loseResponse(page, '**/mallapi/useraddress/*')
  await refuseOnce(page, '**/useraddress/page*')
  await tap(page, '删除')
  await confirm(page, '确认将这个地址删除吗')
  await sees(page, '新建收货地址')
})
