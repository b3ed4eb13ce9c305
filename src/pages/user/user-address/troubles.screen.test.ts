import type { Page } from 'playwright-core'
import { tap, top } from '../../../../tests/steps'
import { playTroubles } from '../../../../tests/troubles'

const FORM = '/pages/user/user-address/form/index'

async function fill(page: Page) {
  const type = (placeholder: string, text: string) => top(page).getByPlaceholder(placeholder).fill(text)
  await type('请输入姓名', '林小满')
  await type('请输入电话', '13900139003')
  await type('请输入街道、楼牌号等', '桂雨街 215 号')
  await top(page).getByText('选择省').tap()
  await top(page).getByText('浙江省', { exact: true }).tap()
  await tap(page, '确认')
}

playTroubles({
  新增地址: {
    at: FORM,
    prepare: fill,
    send: (page) => tap(page, '立即保存'),
    endpoint: 'POST /mallapi/useraddress',
    effects: ({ state: { addresses, members } }) => addresses.of(members.first).length,
    // The user comes back from a second form, and is led to the article below that one.
    says: /林小满 13900139003|冬天嘴唇/,
    keeps: ['lost answer'],
    skips: ['other phone', 'late money'],
  },
})
