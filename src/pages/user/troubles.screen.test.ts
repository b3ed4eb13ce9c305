import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { confirm, sees, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const first = ({ state }: DemoStore) => state.members.first

/** The store of the present play, which knows the code of the last text message. */
let store: DemoStore
const books = (present: DemoStore) => void (store = present)

async function enterCode(page: Page) {
  await tap(page, '发送验证码')
  await sees(page, /秒后可重发/)
  await top(page).getByPlaceholder('请输入验证码').fill(store.state.members.lastCode)
}

const NEW_PHONE = '13900139555'
const skips: ['late money'] = ['late money']

playTroubles({
  实名认证: {
    at: '/pages/user/user-authentication/index',
    books,
    async prepare(page) {
      await enterCode(page)
      await page.getByPlaceholder('请输入本人姓名').fill('林小禾')
      await page.getByPlaceholder('请输入身份证号').fill('330100199001010028')
    },
    send: (page) => tap(page, /立即认证|查询结果/),
    endpoint: 'POST /mallapi/usercertified',
    effects: (store) => Number(Boolean(first(store).userCertified)),
    says: /认证成功|已认证/,
    keeps: ['lost answer'],
    skips,
  },
  修改手机号: {
    at: '/pages/user/user-info/index',
    books,
    async prepare(page) {
      await top(page).locator('#showPhoneModal').tap()
      await page.getByPlaceholder('请输入手机号').fill(NEW_PHONE)
      await enterCode(page)
    },
    send: (page) => top(page).locator('#phoneSub').tap(),
    correct: (page) => page.getByPlaceholder('请输入手机号').fill('13900139556'),
    endpoint: 'POST /mallapi/userinfo/phone',
    effects: (store) => Number(first(store).phone === NEW_PHONE),
    says: '139****9555',
    keeps: ['lost answer', 'repeated request'],
    skips,
  },
  签到: {
    at: '/pages/signrecord/signrecord-info/index',
    send: (page) => tap(page, /立即签到|查询结果/),
    endpoint: 'POST /mallapi/signrecord/user',
    effects: (store) => store.state.points.balance(first(store)) / 10,
    says: /获得10积分|今天签到已完成|积分兑换专区/,
    skips,
  },
  注销账户: {
    at: '/pages/login/logout',
    books,
    prepare: enterCode,
    async send(page) {
      await tap(page, /确认注销|查询结果/)
      await confirm(page, '请确认是否注销')
    },
    endpoint: 'accountCancel',
    effects: ({ state: { members } }) => Number(!members.ofPhone('13800138000')),
    says: /账号注销成功|青禾百货|账号登录/,
    skips,
  },
})
