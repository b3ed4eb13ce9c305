import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { fill, pay, sees, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const PASSWORD = '202612'
const skips: ['late money'] = ['late money']

const walletOf = ({ state: { members, wallet } }: DemoStore) => wallet.of(members.first)

/** The store of the present play, which knows the code of the last text message. */
let store: DemoStore
const books = (present: DemoStore) => void (store = present)

async function enterCode(page: Page) {
  const cells = top(page).getByLabel('六位数字')
  // After a failure they still hold the code.
  await cells.fill('')
  await cells.fill(store.state.members.lastCode)
}

/** The bank's page, in the frame of the page on top. */
const bankPage = (page: Page) => top(page).locator('iframe')

async function choosePhotos(page: Page) {
  for (const side of ['头像面', '国徽面']) {
    await top(page)
      .getByRole('button', { name: `上传您的身份证${side}` })
      .tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').tap()
    await (await chooser).setFiles({ name: 'id.png', mimeType: 'image/png', buffer: await page.screenshot() })
    await top(page).getByLabel(`查看${side}照片`).waitFor()
  }
}

playTroubles({
  首次充值: {
    at: '/pages/wallet/my-balance/index',
    books,
    async prepare(page) {
      await tap(page, '充值')
      await top(page).getByText('发送验证码至').or(bankPage(page)).first().waitFor()
    },
    // Once the way is signed, the bank's page opens at once.
    send: async (page) => void ((await bankPage(page).count()) || (await enterCode(page))),
    async finish(page) {
      const bank = bankPage(page).contentFrame()
      await bank.getByLabel('金额（元）').fill('100')
      await bank.getByLabel('钱包密码').fill(PASSWORD)
      await bank.getByRole('button', { name: '确认充值' }).tap()
      await sees(page, '充值成功')
    },
    endpoint: 'purse-bankInnerpathSign',
    effects: ({ state: { members, wallet } }) => Math.floor(wallet.balance(members.first) / 100),
    says: '充值成功',
    skips,
    keeps: ['lost answer'],
  },
  上传证件: {
    at: '/pages/wallet/wallet-artificial/index',
    // The bank likes these photos at once.
    books: (store) => void (walletOf(store).hasFailedReview = true),
    prepare: choosePhotos,
    send: (page) => tap(page, '上传证件'),
    endpoint: 'POST /mallapi/purseUser/authentication',
    effects: (store) => Number(Boolean(walletOf(store).review)),
    says: '认证成功',
    skips,
    keeps: ['lost request'],
  },
  绑定快捷支付卡: {
    at: '/pages/bankpay/add-bank/add-bank',
    books,
    async prepare(page) {
      await fill(page, '请输入本人银行卡号', '6226220012345678')
      await fill(page, '请输入本人银行卡姓名', '林小禾')
      await fill(page, '请输入本人证件号', '330106199608124821')
      await fill(page, '银行卡预留手机号', '13800138000')
      await tap(page, '下一步')
      await sees(page, '发送验证码至')
    },
    async send(page) {
      const isAsked = await top(page).getByLabel('六位数字').isVisible()
      await (isAsked ? enterCode(page) : tap(page, '查询结果'))
    },
    async correct(page) {
      await top(page).getByRole('dialog').getByLabel('关闭').tap()
      await top(page).getByLabel('六位数字').waitFor({ state: 'hidden' })
      await fill(page, '银行卡预留手机号', '13800138002')
    },
    endpoint: 'authorizeBankCard',
    effects: (store) => walletOf(store).quickPayCards.length,
    says: /银行卡添加成功|我的订单/,
    skips,
    keeps: ['dead line'],
  },
  替好友付款: {
    at: '/pages/prepaid/prepay/index?orderOn=asked&orders=9002',
    visit: { signedIn: 'second' },
    books({ state: { members, orders } }) {
      const order = orders.get(members.first, '9002')
      for (const record of [order, ...order.listOrderItem]) record.orderMainId = 'asked'
    },
    send: (page) => tap(page, '好友帮付'),
    finish: pay,
    endpoint: 'payOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: '订单已支付',
    tells: '订单已支付',
    // No payment begins over the page that the shopper has gone on to.
    skips: ['slow answer'],
  },
})
