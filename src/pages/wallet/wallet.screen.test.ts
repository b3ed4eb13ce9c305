import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { at, dismiss, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  fill,
  follow,
  hold,
  loseResponse,
  press,
  refuseOnce,
  respondOnce,
  sees,
  signIn,
  tap,
  top,
} from '../../../tests/steps'

const shop = useShop()

const TAB = '/pages/tab-personal/index'
const BALANCE = '/pages/wallet/my-balance/index'
const PASSWORD = '202612'

const lastCode = () => shop.store.state.members.lastCode

/** The bank's page, in the frame of the page on top. */
const bank = (page: Page) => top(page).frameLocator('iframe')

async function answerBank(page: Page, button: string, fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields)) await bank(page).getByLabel(label).fill(text)
  await bank(page).getByRole('button', { name: button }).tap()
}

/** Types the code that was sent last into the pop-up's cells. */
const enterCode = (page: Page, code = lastCode()) => top(page).getByLabel('六位数字').fill(code)

const shownBalance = async (page: Page) => (await top(page).locator('.amount').innerText()).replace(/\s/g, '')

/** What the bank's page was handed. */
async function handed(page: Page) {
  const url = await top(page).locator('iframe').getAttribute('src')
  return [...new URL(url!, page.url()).searchParams]
}

async function fillForm(page: Page, card = '6226 2200 1234 5678') {
  await fill(page, '请输入中文姓名', '陈阿澄')
  await fill(page, '请输入身份证号', '33010619990303123x')
  await fill(page, '请输入银行卡号', card)
  await fill(page, '请输入手机号', '13800138001')
  await tap(page, '下一步')
  await page.getByText('请输入手机号码验证码').waitFor()
  await tap(page, '获取验证码')
  await sees(page, /秒后可重发/)
  await fill(page, '请输入验证码', lastCode())
}

test('a member opens a wallet on the bank’s page, and closes it again', async () => {
  const page = await shop.open(TAB, { signedIn: 'second' })
  await sees(page, '马上开通')
  await page.locator('#goMyBalance2').tap()
  await arrives(page, '/pages/wallet/personal-information/index')
  await top(page).getByRole('link', { name: '个人税收居民身份声明文件、' }).tap()
  await bank(page).getByRole('heading', { name: '个人税收居民身份声明文件' }).waitFor()
  await tap(page, '返回')

  await fillForm(page)
  await tap(page, '下一步')
  await arrives(page, '/pages/wallet/wallet-password/index?type=1')
  await bank(page).getByRole('button', { name: '开通钱包' }).waitFor()
  const pairs = await handed(page)
  expect(pairs.map(([key]) => key).join()).toBe(
    'data,randJnlNo,random,client_type,app_id,third_session,type,url',
  )
  expect(JSON.parse(JSON.parse(pairs[0][1]) as string)).toMatchObject({
    idNo: '33010619990303123X',
    tAcNo: '6226220012345678',
  })
  // The form must be nowhere on the phone, nor in the addresses that the app remembers.
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }) + location.href)).not.toMatch(
    /62262200|19990303/,
  )

  await answerBank(page, '开通钱包', { '新密码（六位数字）': PASSWORD, 再输一次: '000000' })
  await bank(page).getByText('两次输入的密码不一致').waitFor()
  await answerBank(page, '开通钱包', { 再输一次: PASSWORD })
  await sees(page, '开通成功')
  await tap(page, '确认')
  await arrives(page, TAB)
  await sees(page, '￥0.00')

  await page.locator('#goMyBalance2').tap()
  await arrives(page, BALANCE)
  // Money from the bank's own card needs no code.
  await tap(page, '充值')
  await arrives(page, '/pages/wallet/pay/index?type=1')
  await tap(page, '返回')
  await sees(page, /0.*\.00/)
  await tap(page, '设置')
  await tap(page, '注销账户')
  await sees(page, '注销账户')
  await answerBank(page, '确认注销', { 钱包密码: PASSWORD })
  await sees(page, '注销成功')
  // The pages below are about a wallet that is gone.
  await tap(page, '返回')
  await arrives(page, TAB)
  await sees(page, '马上开通')
  await page.locator('#goMyBalance2').tap()
  await arrives(page, '/pages/wallet/personal-information/index')
  expect(await top(page).getByPlaceholder('请输入中文姓名').inputValue()).toBe('')
})

test('the first top-up is signed by code, and balance, tab and bill agree', async () => {
  const page = await shop.open(TAB, { signedIn: true })
  await page.locator('#goMyBalance').tap()
  await sees(page, '58')
  await tap(page, '充值')
  await sees(page, '13800138000')
  await enterCode(page, lastCode() === '111111' ? '222222' : '111111')
  await dismiss(page)
  await enterCode(page)
  await arrives(page, '/pages/wallet/pay/index?type=1')
  // Nothing was submitted in this run, so the bank's own record goes back to it.
  await bank(page).getByRole('button', { name: '确认充值' }).waitFor()
  const data = new Map(await handed(page)).get('data')!
  expect(Object.keys(JSON.parse(data) as object)).toEqual([
    'availableBalance',
    'mobilePhone',
    'tAcNo',
    'cifName',
  ])
  // The money comes late.
  const ACCOUNT = '**/purse-accountQuery'
  await page.route(ACCOUNT, (route) =>
    route.fulfill({ json: { code: 0, data: { available_balance: '58.50' } } }),
  )
  // The earlier balance would read as if the top-up had failed.
  const release = await hold(page, ACCOUNT)
  await answerBank(page, '确认充值', { '金额（元）': '100', 钱包密码: PASSWORD })
  await sees(page, '充值成功')
  await tap(page, '确认')
  await sees(page, '￥--')
  release()
  await expect.poll(() => shownBalance(page)).toBe('￥58.50')
  await page.unroute(ACCOUNT)
  await expect.poll(() => shownBalance(page)).toBe('￥158.50')

  await tap(page, '提现')
  await answerBank(page, '确认提现', { '金额（元）': '900', 钱包密码: PASSWORD })
  await bank(page).getByText('零钱余额不足').waitFor()
  await answerBank(page, '确认提现', { '金额（元）': '20.5' })
  await sees(page, '提现成功')
  await tap(page, '确认')
  await sees(page, '138')

  await tap(page, '设置')
  await tap(page, '注销账户')
  await page.getByText('当前账户余额大于0，请提现后重试').waitFor()
  await tap(page, '修改密码')
  await answerBank(page, '确认修改', { 原密码: PASSWORD, '新密码（六位数字）': '135790', 再输一次: '135790' })
  await bank(page).getByText('密码已修改').waitFor()
  await tap(page, '返回')
  await tap(page, '账户解锁')
  await answerBank(page, '确认解锁', { 钱包密码: '135790' })
  await bank(page).getByText('账户已解锁').waitFor()
  await tap(page, '返回')
  await tap(page, '返回')

  await tap(page, '账单')
  for (const amount of ['100.00', '-20.50', '58.50']) await sees(page, amount)
  await tap(page, '返回')
  await tap(page, '返回')
  await sees(page, '￥138.00')
})

test('whatever the bank did without a response is found, and done once', async () => {
  const { members, wallet } = shop.store.state
  const balance = () => wallet.balance(members.third)
  const isTold = () => bank(page).getByText('网络不给力，请重试').waitFor()
  const isEmpty = () => expect.poll(() => shownBalance(page)).toBe('￥0.00')
  // Without a wallet, the balance leads to opening one.
  const page = await shop.open(BALANCE, { signedIn: 'third' })
  await arrives(page, '/pages/wallet/personal-information/index')
  await fillForm(page, '6217000012345678')
  await tap(page, '下一步')
  await loseResponse(page, '**/bank/password')
  await answerBank(page, '开通钱包', { '新密码（六位数字）': PASSWORD, 再输一次: PASSWORD })
  await isTold()
  await tap(page, '返回')
  await arrives(page, BALANCE)

  await isEmpty()
  // It may be closed on another phone.
  const { account } = wallet.of(members.third)
  wallet.of(members.third).account = undefined
  await tap(page, '充值')
  await sees(page, '填写个人信息')
  wallet.of(members.third).account = account
  await page.reload()
  await arrives(page, BALANCE)

  await tap(page, '充值')
  await sees(page, '发送验证码至')
  await loseResponse(page, '**/purse-bankInnerpathSign?*')
  await enterCode(page)
  await loseResponse(page, '**/bank/pay')
  await answerBank(page, '确认充值', { '金额（元）': '30', 钱包密码: PASSWORD })
  await isTold()
  await bank(page).getByRole('button', { name: '确认充值' }).tap()
  await sees(page, '充值成功')
  expect(balance()).toBe(30)
  await tap(page, '确认')

  await tap(page, '提现')
  await loseResponse(page, '**/bank/pay')
  await answerBank(page, '确认提现', { '金额（元）': '30', 钱包密码: PASSWORD })
  await isTold()
  await tap(page, '返回')
  await isEmpty()

  await tap(page, '设置')
  await tap(page, '注销账户')
  await loseResponse(page, '**/bank/password')
  await answerBank(page, '确认注销', { 钱包密码: PASSWORD })
  await isTold()
  await bank(page).getByRole('button', { name: '确认注销' }).tap()
  await sees(page, '注销成功')
})

test('last month’s bill pages on to its end, over a page that failed', async () => {
  const page = await shop.open('/pages/wallet/bill/index', { signedIn: true })
  const rows = top(page).locator('time')
  await top(page)
    .getByRole('button', { name: /^\d{4}-\d\d$/ })
    .tap()
  // In January, last month is one of last year.
  const lastMonth = storeTime().subtract(1, 'month')
  for (const part of ['YYYY年', 'MM月'])
    await page.getByRole('button', { name: lastMonth.format(part) }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect.poll(() => rows.count()).toBe(20)
  await refuseOnce(page, '**/purse-acnoTrsJnlQuery')
  await rows.last().scrollIntoViewIfNeeded()
  await dismiss(page)
  await tap(page, '加载失败，点击重试')
  await expect.poll(() => rows.count()).toBe(40)
  await rows.last().scrollIntoViewIfNeeded()
  await expect.poll(() => rows.count()).toBe(45)
  await sees(page, '没有更多了')
})

/** A page of any origin but the bank's, or another page of the app, must not be opened. */
test('only the bank’s own frame opens the result page, and nothing else', async () => {
  const stranger = encodeURIComponent(JSON.stringify({ tAcNo: '6217000099990000' }))
  const page = await shop.open(`/pages/wallet/wallet-password/index?type=2&data=${stranger}`, {
    signedIn: true,
  })
  await bank(page).getByRole('button', { name: '确认修改' }).waitFor()
  expect(new Map(await handed(page)).get('data')).toContain('"tAcNo":"6217000010014821"')
  const frame = page.frames().at(-1)!
  expect(await frame.evaluate(() => origin)).toBe(new URL(page.url()).origin)
  const post = (url: string) =>
    frame.evaluate((to) => parent.postMessage({ type: 'openPage', url: to }, '*'), url)
  await page.evaluate(() =>
    postMessage({ type: 'openPage', url: '/pages/wallet/open-success/index?type=4' }, '*'),
  )
  await post('/pages/user/user-info/index')
  const result = `/pages/wallet/open-success/index?type=2&status=1&msg=${encodeURIComponent('密码错误')}`
  await post(result)
  await sees(page, '提现失败')
  await sees(page, '密码错误')
  expect(at(page)).toBe(result)

  // A link can't speak for the bank.
  await follow(page, result.replace(encodeURIComponent('密码错误'), encodeURIComponent('请致电解冻')))
  await arrives(page, '请致电解冻')
  await sees(page, '提现失败')
  expect(await top(page).getByText('请致电解冻').count()).toBe(0)
  await page.evaluate(() => localStorage.setItem('shop.Account', '{"tAcNo":"1"}'))
  await follow(page, '/pages/wallet/open-success/index?type=4&status=0')
  await sees(page, '注销成功')
  expect(await page.evaluate(() => localStorage.getItem('shop.Account'))).toContain('tAcNo')
})

test('a guest with a wallet is led to it, not to opening one', async () => {
  const page = await shop.open('/pages/wallet/personal-information/index')
  await signIn(page)
  await arrives(page, BALANCE)
})

test('the form for a wallet does not wait for the word that there is none', async () => {
  const page = await shop.open('/pages/wallet/personal-information/index', {
    signedIn: 'third',
    before: (phone) => hold(phone, '**/mallapi/purse/page*'),
  })
  await sees(page, '填写个人信息')
})

test('the form for ID photos says that the phone still fetches one', async () => {
  let hand = (_photo: object) => {}
  const Camera = { getPhoto: () => new Promise((resolve) => (hand = resolve)) }
  const page = await shop.open('/pages/wallet/wallet-artificial/index', {
    signedIn: true,
    phone: { system: 'ios', plugins: { Camera } },
  })
  await top(page).getByRole('button', { name: '上传您的身份证头像面' }).tap()
  await page.getByText('从相册选择').tap()
  await page.getByText('上传中').waitFor()
  hand({ webPath: '/pictures/orders/member-group.png' })
  await top(page).getByLabel('查看头像面照片').waitFor()
  await page.getByText('上传中').waitFor({ state: 'hidden' })
})

test('a wallet is upgraded after a review of the ID photos', async () => {
  const { members, wallet } = shop.store.state
  wallet.open(members.second, {
    cifName: '陈阿澄',
    idNo: '330106199903031234',
    mobilePhone: members.second.phone,
    tAcNo: '6226220012345678',
    password: PASSWORD,
  })
  const page = await shop.open(BALANCE, { signedIn: 'second' })
  const uploads = watchQueries(page, '/file/upload')
  await tap(page, '升级账户')
  await sees(page, '6226 **** **** 5678')
  await sees(page, '民生借记卡')
  const release = await hold(page, '**/purseUser/page')
  await tap(page, '去升级账户')
  release()
  await arrives(page, '/pages/wallet/wallet-artificial/index')

  await tap(page, '上传证件')
  await page.getByText('请上传您的身份证头像面').waitFor()
  for (const side of ['头像面', '国徽面']) {
    await top(page)
      .getByRole('button', { name: `上传您的身份证${side}` })
      .tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').tap()
    await (await chooser).setFiles({ name: 'id.png', mimeType: 'image/png', buffer: await page.screenshot() })
    await top(page).getByLabel(`查看${side}照片`).waitFor()
  }
  await tap(page, '上传证件')
  await sees(page, '认证失败')
  await sees(page, '照片反光，请在光线均匀处重新拍摄')
  await tap(page, '重新认证')
  await respondOnce(page, '**/purseUser/authentication', { code: 90001, msg: '证件已过期' })
  await tap(page, '上传证件')
  await sees(page, '证件已过期')
  await tap(page, '重新认证')
  await loseResponse(page, '**/purseUser/authentication')
  await tap(page, '上传证件')
  await sees(page, '认证成功')
  await tap(page, '确认')
  await arrives(page, '/pages/wallet/cust-info/index')
  expect(uploads).toEqual([])

  await tap(page, '下一步')
  await page.getByText('请选择区/县').nth(1).waitFor()
  for (const [row, first] of [
    ['区/县代码', '浙江省'],
    ['职 业', '专业技术人员'],
  ]) {
    await top(page).getByRole('button', { name: row }).tap()
    await page.getByRole('button', { name: first }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).tap()
  }
  await sees(page, '浙江省 杭州市 上城区')
  await fill(page, '请输入详细居住地址', '湖滨路 1 号')
  await fill(page, '请输入工作单位', '青禾百货')
  await tap(page, '下一步')
  await answerBank(page, '确认升级', { 钱包密码: PASSWORD })
  await sees(page, '升级成功')
  await tap(page, '确认')
  await tap(page, '升级账户')
  await tap(page, '去升级账户')
  await page.getByText('当前账户等级已是最高等级，无法继续升级！').waitFor()
})

test('a closing that failed closes nothing on the phone', async () => {
  const page = await shop.open(BALANCE, { signedIn: true })
  await sees(page, '升级账户')
  await follow(page, `/pages/wallet/open-success/index?type=4&status=1&msg=${encodeURIComponent('密码错误')}`)
  await sees(page, '注销失败')
  await tap(page, '返回')
  await arrives(page, BALANCE)
})

test('the card of an opening that failed is not the wallet’s', async () => {
  const { members, wallet } = shop.store.state
  wallet.of(members.third).account = undefined
  const page = await shop.open('/pages/wallet/personal-information/index', { signedIn: 'third' })
  await fillForm(page, '6217000099990000')
  // Meanwhile the wallet was opened on another phone, with the right card.
  const card = '6217000012345678'
  await tap(page, '下一步')
  await bank(page).getByRole('button', { name: '开通钱包' }).waitFor()
  wallet.open(members.third, {
    ...{ cifName: '王阿木', idNo: '330106199608124821', mobilePhone: members.third.phone },
    ...{ tAcNo: card, password: PASSWORD },
  })
  await answerBank(page, '开通钱包', { '新密码（六位数字）': PASSWORD, 再输一次: PASSWORD })
  await sees(page, '开通失败')
  await follow(page, '/pages/wallet/pay/index?type=2')
  await bank(page).getByRole('button', { name: '确认提现' }).waitFor()
  expect(new Map(await handed(page)).get('data')).toContain(card)
})

test('settings that open before the balance is known ask for it', async () => {
  const page = await shop.open('/pages/wallet/wallet-settings/index', { signedIn: true })
  await tap(page, '注销账户')
  await page.getByText('当前账户余额大于0，请提现后重试').waitFor()
  await page.route('**/purse-accountQuery', (route) => route.fulfill({ json: { code: 0, data: null } }))
  await tap(page, '注销账户')
  await page.getByText('余额加载失败，请稍后再试').waitFor()
})

test('a province without districts takes the earlier district away', async () => {
  const row = (addr_name: string, addr_code: string, addr_level: string, parent_addr_code: string) => ({
    ...{ addr_name, addr_code, addr_level, parent_addr_code },
  })
  const list = [
    row('甲省', '1', '2', '0'),
    row('甲市', '11', '3', '1'),
    row('甲区', '111', '4', '11'),
    row('乙省', '2', '2', '0'),
  ]
  const page = await shop.open('/pages/wallet/cust-info/index', {
    signedIn: true,
    before: (visit) =>
      visit.route('**/purse-addrList', (route) => route.fulfill({ json: { code: 0, data: { list } } })),
  })
  for (const [province, shown] of [
    ['甲省', '甲省 甲市 甲区'],
    ['乙省', '请选择区/县'],
  ]) {
    await top(page).getByRole('button', { name: '区/县代码' }).tap()
    await page.getByRole('button', { name: province }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).tap()
    await top(page)
      .getByRole('button', { name: `区/县代码 ${shown}` })
      .waitFor()
  }
})

test('on a slow line, further taps leave the list of districts on its way', async () => {
  let release = () => {}
  const asked: string[] = []
  const page = await shop.open('/pages/wallet/cust-info/index', {
    signedIn: true,
    async before(visit) {
      release = await hold(visit, '**/purse-addrList')
      visit.on('request', (request) => request.url().includes('addrList') && asked.push(request.url()))
    },
  })
  const row = top(page).getByRole('button', { name: '区/县代码' })
  for (let tap = 0; tap < 3; tap++) await press(row)
  release()
  await page.getByRole('button', { name: '浙江省' }).waitFor()
  // The page's own request, and that of the first tap.
  expect(asked).toHaveLength(2)
})
