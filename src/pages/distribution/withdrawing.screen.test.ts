import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { respond, watchSent } from '../../../tests/gift'
import { at, dismiss } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  fill,
  follow,
  hold,
  refuseOnce,
  sees,
  signIn,
  tap,
  top,
} from '../../../tests/steps'

const shop = useShop()

const AREA = '/pages/distribution/'
const CENTRE = `${AREA}distribution-center/index`
const WITHDRAW = `${AREA}withdraw-admin/index`

const members = () => shop.store.state.members
const bookOf = (who: 'first' | 'third') => shop.store.state.commissions.of(members()[who])

const type = (page: Page, digits: string) => top(page).getByLabel('六位数字').fill(digits)

/** The button of the page itself: the bar has a button of the same name. */
const tapBack = (page: Page) => top(page).getByRole('button', { name: '返回', exact: true }).last().tap()

async function typeSmsCode(page: Page, enter: (code: string) => Promise<unknown>) {
  await tap(page, '获取验证码')
  await sees(page, /秒后可重发/)
  await enter(members().lastCode)
}

async function enterPassword(page: Page, password: string) {
  await sees(page, '输入提现密码')
  await type(page, password)
  await tap(page, '确认')
}

/** The bank has the card, and decides only when `endReview` says so, however slow the phone is. */
async function seesReview(page: Page, who: 'first' | 'third') {
  await expect.poll(() => bookOf(who).account?.reviewedAt).toBeGreaterThan(0)
  bookOf(who).account!.reviewedAt = Infinity
  await sees(page, '银行审核中')
}
const endReview = (who: 'first' | 'third') => void (bookOf(who).account!.reviewedAt = 0)

test('a new affiliate binds a card, sets a password and stands before the form', async () => {
  const page = await shop.open(CENTRE, { signedIn: 'third' })
  const submitCode = (code: string) => fill(page, '请输入验证码', code).then(() => tap(page, '下一步'))
  await tap(page, '提现')
  await fill(page, '请输入中文姓名', '王阿木')
  await fill(page, '请输入身份证号', '330106199608124821')
  await fill(page, '请输入银行卡号', '6217 0000 1001 0000')
  await fill(page, '请输入手机号', members().third.phone)
  await typeSmsCode(page, (code) => submitCode(code === '111111' ? '222222' : '111111'))
  await page.getByText('验证码错误').waitFor()
  await dismiss(page)
  await submitCode(members().lastCode)
  await seesReview(page, 'third')
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toMatch(/62170000|19960812/)

  endReview('third')
  await tapBack(page)
  await tap(page, '提现')
  await sees(page, '银行审核失败')
  await tap(page, '重新绑定')
  expect(await top(page).getByPlaceholder('请输入验证码').inputValue()).toBe('')
  await fill(page, '请输入银行卡号', '6217000010011234')
  await typeSmsCode(page, submitCode)
  await seesReview(page, 'third')
  endReview('third')

  // The page asks the bank again when it comes back, and once more when the password is set.
  await follow(page, `${AREA}distribution-promotion-ranking/index`)
  await sees(page, '当前排行')
  await tapBack(page)
  await tap(page, '下一步')
  await type(page, '135790')
  await tap(page, '下一步')
  await type(page, '135791')
  await sees(page, '提示：同上一次输入密码不相同')
  await type(page, '135790')
  await tap(page, '提交')
  await arrives(page, WITHDRAW)
  await sees(page, '********1234')
  await tapBack(page)
  await tap(page, '下一步')
  await sees(page, '银行卡绑定成功')
  await top(page)
    .getByRole('button', { name: /^关闭\(/ })
    .tap()
  await tapBack(page)
  await tapBack(page)
  await arrives(page, CENTRE)
})

test('commission goes to no other card than the member has seen', async () => {
  const book = bookOf('first')
  const account = { ...book.account! }
  const page = await shop.open(WITHDRAW, { signedIn: true })
  const sent = watchSent(page, '/mallapi/userwithdrawrecord')
  const withdraw = async () => {
    await fill(page, '请输入提现金额', '10')
    await tap(page, '提现')
    await enterPassword(page, '202612')
  }
  await sees(page, `********${account.bankCardNo.slice(-4)}`)
  book.account = { ...account, bankCardNo: '6217000010019999' }
  await withdraw()
  await page.getByText('提现银行卡已更换').waitFor()
  await dismiss(page)
  await sees(page, '********9999')

  book.account = undefined
  await withdraw()
  await page.getByText('提现银行卡已解绑').waitFor()
  await dismiss(page)
  expect(sent).toEqual([])
  await tap(page, '添加银行卡')
  await top(page).getByPlaceholder('请输入银行卡号').waitFor()
  book.account = account
  await tapBack(page)
  await sees(page, `********${account.bankCardNo.slice(-4)}`)
})

test('commission is paid out to the bound card also where the amounts come without it', async () => {
  const page = await shop.open(WITHDRAW, {
    signedIn: true,
    before: (phone) =>
      respond(phone, '/getBankDistributionTotalAmount', {
        code: 0,
        data: { commissionTotalAmount: 20, commissionMinAmount: 10 },
      }),
  })
  const sent = watchSent(page, '/mallapi/userwithdrawrecord')
  await refuseOnce(page, '**/mallapi/userwithdrawrecord')
  await sees(page, `********${bookOf('first').account!.bankCardNo.slice(-4)}`)
  await fill(page, '请输入提现金额', '10')
  await tap(page, '提现')
  await enterPassword(page, '202612')
  await expect.poll(() => sent.map(({ body }) => body)).toEqual([{ withdrawType: '1', applyAmount: '10' }])
})

test('a withdrawal that is answered with nothing was refused', async () => {
  const page = await shop.open(WITHDRAW, {
    signedIn: true,
    before: (phone) => respond(phone, '/userwithdrawrecord', { code: 0, msg: '提现通道维护中', data: null }),
  })
  await fill(page, '请输入提现金额', '10')
  await tap(page, '提现')
  await enterPassword(page, '202612')
  await page.getByText('提现通道维护中').waitFor()
  await dismiss(page)
  expect(await top(page).getByPlaceholder('请输入提现金额').inputValue()).toBe('10')
})

test('commission is paid out once, with the right password, and all sums agree', async () => {
  const page = await shop.open(CENTRE, { signedIn: true })
  const sent = watchSent(page, '/mallapi/userwithdrawrecord')
  await sees(page, '累计佣金')
  await tap(page, '提现')
  for (const [amount, message] of [
    ['', '申请金额必须大于最低提现金额10'],
    ['9.99', '申请金额必须大于最低提现金额10'],
    ['416.81', '申请金额不能超过可提现金额'],
  ]) {
    await fill(page, '请输入提现金额', amount)
    await tap(page, '提现')
    await page.getByText(message).waitFor()
  }
  await tap(page, '全部提现')
  await tap(page, '提现')
  await enterPassword(page, '000000')
  await page.getByText('支付密码错误').waitFor()
  await dismiss(page)
  const confirm = top(page).getByRole('button', { name: '确认', exact: true })
  expect(await confirm.isDisabled()).toBe(true)
  await type(page, '202612')
  await tap(page, '关闭')
  await tap(page, '提现')
  await sees(page, '输入提现密码')
  expect(await confirm.isDisabled()).toBe(true)

  await tap(page, '忘记密码')
  await typeSmsCode(page, (code) => type(page, code))
  await tap(page, '验证并修改提现密码')
  await sees(page, '请设置您的支付密码')
  await type(page, '246802')
  await tap(page, '下一步')
  await sees(page, '请再次输入新交易密码')
  await type(page, '246802')
  await tap(page, '提交')
  await sees(page, '交易密码修改成功')
  await tapBack(page)
  await arrives(page, WITHDRAW)

  // The money moves, but the response gets lost. What is typed after the password changes nothing.
  shop.store.setLine(({ method, path }) =>
    method === 'POST' && path.endsWith('/userwithdrawrecord') ? { fault: 'lost' } : {},
  )
  const release = await hold(page, '**/getBankDistributionTotalAmount')
  await enterPassword(page, '246802')
  await top(page).getByText('输入提现密码').waitFor({ state: 'hidden' })
  await fill(page, '请输入提现金额', '10')
  release()
  await sees(page, '提现中')
  shop.store.setLine()
  await dismiss(page)
  expect(sent.map(({ body }) => body)).toEqual([{ withdrawType: '1', applyAmount: '416.80' }])
  await tapBack(page)
  await arrives(page, CENTRE)
  const running = top(page).getByRole('button', { name: /提现中佣金/ })
  await expect.poll(() => running.innerText()).toContain('416.80')
  await running.tap()
  await sees(page, '416')
  await tapBack(page)

  await follow(page, `${AREA}my-bank-card/index`)
  const unbind = async () => {
    await tap(page, '解绑')
    await tap(page, '确认')
  }
  await unbind()
  await sees(page, /暂时不能解绑/)
  await tap(page, '确定')

  bookOf('first').withdrawals[0].paidAt = 0
  await follow(page, WITHDRAW)
  await sees(page, '416.80元已提现到您的银行卡')
  await follow(page, `${AREA}my-bank-card/index?again`)
  await unbind()
  await sees(page, '解绑成功')
  await tap(page, '确定')
  await sees(page, '添加银行卡')
})

test('without an SMS code there is no new password for one that exists', async () => {
  const { payPasswords } = shop.store.state
  payPasswords.set(members().first, '202612')
  const page = await shop.open(`${AREA}set-password/index`, { signedIn: true })
  const sent = watchSent(page, '/mallapi/paypaymentuserpassword')
  await type(page, '999999')
  await tap(page, '下一步')
  await type(page, '999999')
  // The code must not go to whoever has the old number now.
  members().changePhone(members().first, '13900139001')
  await tap(page, '提交')
  await page.getByText('您已设置过支付密码').waitFor()
  await dismiss(page)
  await arrives(page, `${AREA}password/index`)
  await sees(page, '139****9001')
  expect(sent.filter(({ method }) => method !== 'GET').map(({ method }) => method)).toEqual(['POST'])
  expect(payPasswords.of(members().first).password).toBe('202612')
})

/** The server does what it is asked, but its response breaks off. */
async function losing(endpoint: RegExp, step: () => Promise<unknown>) {
  shop.store.setLine(({ method, path }) => (endpoint.test(`${method} ${path}`) ? { fault: 'lost' } : {}))
  await step()
  shop.store.setLine()
}

test('a card or a password whose response was lost counts, and so does an unbinding', async () => {
  const { payPasswords } = shop.store.state
  const { first } = members()
  payPasswords.set(first, '202612')
  const page = await shop.open(`${AREA}bank-card/index?type=true`, { signedIn: true })
  await fill(page, '请输入中文姓名', '林小禾')
  await fill(page, '请输入身份证号', '330106199608124821')
  await fill(page, '请输入银行卡号', '6217000010015678')
  await fill(page, '请输入手机号', first.phone)
  await typeSmsCode(page, (code) => fill(page, '请输入验证码', code))
  await losing(/^POST .*BankAccount$/, async () => {
    await tap(page, '下一步')
    await seesReview(page, 'first')
  })
  expect(bookOf('first').account).toMatchObject({ bankCardNo: '6217000010015678' })

  await follow(page, `${AREA}my-bank-card/index`)
  await tap(page, '解绑')
  await losing(/^DELETE/, async () => {
    await tap(page, '确认')
    await dismiss(page)
  })
  await sees(page, '添加银行卡')
  expect(bookOf('first').account).toBeUndefined()

  const enterTwice = async (password: string) => {
    await sees(page, '请设置您的支付密码')
    await type(page, password)
    await tap(page, '下一步')
    await sees(page, '请再次输入新交易密码')
    await type(page, password)
  }
  const prove = async () => {
    await typeSmsCode(page, (code) => type(page, code))
    await tap(page, '验证并修改提现密码')
  }
  await follow(page, `${AREA}password/index`)
  await prove()
  await enterTwice('246802')
  // After signing in again on the way, the member has to pass the verification again.
  shop.store.setLine(({ method }) => (method === 'PUT' ? { fault: 'expired' } : {}))
  await tap(page, '提交')
  await arrives(page, '/pages/login/')
  shop.store.setLine()
  await signIn(page)
  await arrives(page, `${AREA}password/index`)
  await prove()
  await enterTwice('246802')
  await losing(/^PUT/, async () => {
    await tap(page, '提交')
    await sees(page, '交易密码修改成功')
  })
  expect(payPasswords.of(first).password).toBe('246802')

  payPasswords.of(first).password = ''
  await follow(page, `${AREA}set-password/index`)
  await enterTwice('135790')
  await losing(/^POST .*userpassword$/, async () => {
    await tap(page, '提交')
    await arrives(page, WITHDRAW)
  })
  expect(payPasswords.of(first).password).toBe('135790')
})

test('what failed to load is neither an empty account nor a refusal of rights', async () => {
  const page = await shop.open(CENTRE, {
    signedIn: true,
    before: (phone) => refuseOnce(phone, '**/mallapi/distributionuser'),
  })
  await dismiss(page)
  expect(
    await top(page)
      .getByText(/分销权限|提现/)
      .count(),
  ).toBe(0)
  await tap(page, '重试')
  await sees(page, '累计佣金')

  for (const [url, endpoint] of [
    ['bank-card/index', 'getUserWithdrawBankAccount'],
    ['my-bank-card/index', 'getUserWithdrawBankAccount'],
    ['withdraw-admin/index', 'getBankDistributionTotalAmount'],
  ]) {
    await refuseOnce(page, `**/${endpoint}`)
    await follow(page, AREA + url)
    await dismiss(page)
    await top(page).getByRole('button', { name: '重试' }).waitFor()
    expect(await top(page).locator('input').count()).toBe(0)
    expect(await top(page).getByText('添加银行卡').count()).toBe(0)
  }
})

test('an account that is typed in needs the password too, and a change is no second withdrawal', async () => {
  const { commissions, payPasswords } = shop.store.state
  const { third } = members()
  // It asks for the password also where there is none yet.
  payPasswords.of(third).password = ''
  const page = await shop.open(`${AREA}distribution-withdraw/index`, { signedIn: 'third' })
  const sent = watchSent(page, '/mallapi/userwithdrawrecord')
  await fill(page, '请输入提现的姓名和卡号', '王阿木 6217000010017777')
  await fill(page, '请输入提现金额', '50')
  await tap(page, '确认提现')
  await tap(page, '忘记密码')
  await typeSmsCode(page, (code) => type(page, code))
  await tap(page, '验证并修改提现密码')
  await sees(page, '请设置您的支付密码')
  await type(page, '135790')
  await tap(page, '下一步')
  await sees(page, '请再次输入新交易密码')
  await type(page, '135790')
  await tap(page, '提交')
  await sees(page, '交易密码修改成功')
  await tapBack(page)
  await enterPassword(page, '000000')
  await page.getByText('支付密码错误').waitFor()
  await dismiss(page)
  expect(sent).toEqual([])
  await enterPassword(page, '135790')
  await sees(page, '提现中')

  await follow(page, `${AREA}distribution-withdraw-list/index`)
  await top(page).getByRole('link').first().tap()
  await tap(page, '修改')
  // The bank that the store has found belongs to the first card, and goes with it.
  await sees(page, '岚城银行')
  await fill(page, '请输入提现的姓名和卡号', '王阿木 6212260010017777')
  await sees(page, '转账到银行卡')
  // All of it: what the withdrawal has taken counts as free.
  await fill(page, '请输入提现金额', '79.20')
  await tap(page, '确认提现')
  // The response to the change gets lost.
  shop.store.setLine(({ method }) => (method === 'PUT' ? { fault: 'lost' } : {}))
  await enterPassword(page, '135790')
  await dismiss(page)
  shop.store.setLine()
  await sees(page, '￥79.20')
  expect(sent.map(({ method }) => method)).toEqual(['POST', 'PUT'])
  expect(commissions.of(third).withdrawals).toMatchObject([{ bankName: '江滨银行' }])
  expect(at(page)).toContain('distribution-withdraw-detail')

  // Another amount leaves the account and its bank as they are.
  await tap(page, '修改')
  await fill(page, '请输入提现金额', '60')
  await tap(page, '确认提现')
  await enterPassword(page, '135790')
  await sees(page, '￥60.00')
  expect(sent.at(-1)!.body).toMatchObject({ bankName: '江滨银行' })
})

test('a typed account gets nothing while a withdrawal from another phone is on its way', async () => {
  const url = `${AREA}distribution-withdraw/index`
  const page = await shop.open(url, { signedIn: true })
  const sent = watchSent(page, '/mallapi/userwithdrawrecord')
  const withdraw = async () => {
    await fill(page, '请输入提现的姓名和卡号', '林小禾 6217000010017777')
    await fill(page, '请输入提现金额', '50')
    await tap(page, '确认提现')
    await enterPassword(page, '202612')
  }
  await sees(page, '当前可提现金额为')
  await refuseOnce(page, '**/getBankDistributionTotalAmount')
  await withdraw()
  await confirm(page, '暂时不能办理')

  // The bank will send exactly this amount back.
  shop.store.state.commissions.withdraw(members().first, 44, {})
  await withdraw()
  await confirm(page, '您已有一笔提现申请，本次提现未提交')
  await sees(page, '提现中')
  expect(sent).toEqual([])

  bookOf('first').withdrawals[0].paidAt = 0
  await follow(page, `${url}?ended`)
  await sees(page, '提现失败')
  await follow(page, `${url}?again`)
  await withdraw()
  await sees(page, '提现中')
  expect(sent.map(({ body }) => body)).toMatchObject([{ applyAmount: '50' }])
})

test.each([
  { what: 'its own withdrawal without the remarks', leavesOut: ['remarks'], words: [] },
  { what: 'its own withdrawal by its card', leavesOut: ['remarks', 'paymentDetail', 'bankName'], words: [] },
  {
    what: "another phone's to the bound card",
    leavesOut: ['remarks', 'paymentDetail', 'bankName'],
    isOther: true,
    words: [expect.stringContaining('申请金额不能超过可提现金额')],
  },
])('after a refusal the form knows $what', async ({ leavesOut, isOther, words }) => {
  const page = await shop.open(`${AREA}distribution-withdraw/index`, { signedIn: true })
  await page.route('**/userwithdrawrecord/page?*', async (route) => {
    const response = await route.fetch()
    const { data, ...rest } = await response.json()
    for (const record of data.records) for (const field of leavesOut) delete record[field]
    await route.fulfill({ json: { ...rest, data } })
  })
  await fill(page, '请输入提现的姓名和卡号', '林小禾 6217000010017777')
  await fill(page, '请输入提现金额', '400')
  await fill(page, '请输入备注', '房租')
  await tap(page, '确认提现')
  let isSent = false
  shop.store.setLine(({ method, path }) => {
    if (isSent || method !== 'POST' || !path.endsWith('/userwithdrawrecord')) return {}
    isSent = true
    // Otherwise the browser repeats the request, and the store refuses the repetition.
    if (!isOther) return { fault: 'cut' }
    shop.store.state.commissions.withdraw(members().first, 400, {})
    return {}
  })
  await enterPassword(page, '202612')
  await sees(page, '提现中')
  await apiIdle(page)
  shop.store.setLine()
  expect(bookOf('first').withdrawals[0]).toMatchObject({ applyAmount: 400, remarks: isOther ? '' : '房租' })
  expect(await page.locator('#overlays .van-dialog').filter({ visible: true }).allInnerTexts()).toEqual(words)
})

test('with a minimum of zero, nothing can still not be withdrawn', async () => {
  const page = await shop.open(WITHDRAW, {
    signedIn: true,
    before: (phone) =>
      respond(phone, '/getBankDistributionTotalAmount', {
        code: 0,
        data: { commissionTotalAmount: 20, commissionMinAmount: 0 },
      }),
  })
  await tap(page, '提现')
  await page.getByText('申请金额必须大于0').waitFor()
})
