import { expect, test } from 'vitest'
import { useShop } from '../../../../../tests/shop'
import { confirm, loseResponse, tap, top } from '../../../../../tests/steps'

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
