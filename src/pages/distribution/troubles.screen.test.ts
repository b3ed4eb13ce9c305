import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { fill, sees, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const AREA = '/pages/distribution/'
const PASSWORD = '202612'
const NEW_CARD = '6217000010015678'

const bookOf = ({ state: { commissions, members } }: DemoStore) => commissions.of(members.first)
const withdrawals = (store: DemoStore) => bookOf(store).withdrawals.length

async function enterPassword(page: Page) {
  await sees(page, '输入提现密码')
  await top(page).getByLabel('六位数字').fill(PASSWORD)
}

/** Waits until the withdrawal is sent. If the user leaves while the password is being checked, nothing is sent. */
async function confirmPassword(page: Page) {
  await tap(page, '确认')
  await top(page).getByText('输入提现密码').waitFor({ state: 'hidden' })
}

/** The code of the last text message is in the store. */
let lastCode: () => string

async function fillCard(page: Page) {
  await fill(page, '请输入中文姓名', '林小禾')
  await fill(page, '请输入身份证号', '330106199608124821')
  await fill(page, '请输入银行卡号', NEW_CARD)
  await fill(page, '请输入手机号', '13800138000')
  await tap(page, '获取验证码')
  await sees(page, /秒后可重发/)
  await fill(page, '请输入验证码', lastCode())
}

playTroubles({
  提现佣金: {
    at: `${AREA}withdraw-admin/index`,
    async prepare(page) {
      await fill(page, '请输入提现金额', '100')
      await tap(page, '提现')
      await enterPassword(page)
    },
    send: confirmPassword,
    endpoint: 'POST /mallapi/userwithdrawrecord',
    effects: withdrawals,
    says: '提现中',
    skips: ['other phone', 'late money'],
    keeps: ['slow answer', 'dead line', 'repeated request'],
  },
  提现到填写的账号: {
    at: `${AREA}distribution-withdraw/index`,
    async prepare(page) {
      await fill(page, '请输入提现的姓名和卡号', '林小禾 6217000010017777')
      await fill(page, '请输入提现金额', '100')
      await tap(page, '确认提现')
      await enterPassword(page)
    },
    send: confirmPassword,
    endpoint: 'POST /mallapi/userwithdrawrecord',
    effects: withdrawals,
    says: '提现中',
    skips: ['other phone', 'late money'],
  },
  修改提现: {
    at: `${AREA}distribution-withdraw/index?id=1820000000000000004`,
    books: ({ state: { commissions, members } }) =>
      commissions.withdraw(members.first, 50, { paymentDetail: '林小禾 6217000010017777' }),
    async prepare(page) {
      await fill(page, '请输入提现金额', '79.20')
      await tap(page, '确认提现')
      await enterPassword(page)
    },
    send: confirmPassword,
    endpoint: 'PUT /mallapi/userwithdrawrecord',
    effects: (store) => Number(bookOf(store).withdrawals[0].applyAmount === 79.2),
    says: /提现记录|当前可提现金额为/,
    skips: ['late money'],
    keeps: ['lost request'],
  },
  绑定银行卡: {
    at: `${AREA}bank-card/index?type=true`,
    books: ({ state: { members } }) => (lastCode = () => members.lastCode),
    prepare: fillCard,
    send: (page) => tap(page, /^(下一步|查询结果)$/),
    correct: (page) => fill(page, '请输入银行卡号', '6217000010015679'),
    endpoint: 'saveOrUpdateWithdrawBankAccount',
    effects: (store) => Number(bookOf(store).account?.bankCardNo === NEW_CARD),
    // After the bank's review the button of the same name leads on to the withdrawal.
    says: /银行审核中|审核成功|提现管理/,
    keeps: ['corrected form'],
    skips: ['late money'],
  },
  解绑银行卡: {
    at: `${AREA}my-bank-card/index`,
    prepare: (page) => tap(page, '解绑'),
    send: (page) => tap(page, '确认'),
    endpoint: 'DELETE /mallapi/userwithdrawbankaccount/1810000000000000001',
    effects: (store) => Number(!bookOf(store).account),
    says: '还没有绑定提现银行卡',
    skips: ['late money'],
  },
})
