import { bankPages } from './bank/pages'
import { webPage } from './web-page'

/*
 * What lies beside the API on the group's web server: agreements, the lottery, and the files that the app reads at
 * its start.
 */

const agreement = (title: string, ...sections: [heading: string, text: string][]) =>
  webPage(
    title,
    `<h1>${title}</h1><p>更新日期：2026 年 12 月 1 日</p>` +
      sections.map(([heading, text], index) => `<h2>${index + 1}. ${heading}</h2><p>${text}</p>`).join(''),
  )

const PRIZES = ['88 积分', '谢谢参与', '10 元券', '免邮券', '5 元券', '谢谢参与', '8 积分', '小熊玩偶']

/** The eight prizes around the button, and the order in which the light goes round them. */
const lottery = webPage(
  '幸运九宫格',
  `<style>
    body { background: #e53c43; color: #fff; text-align: center }
    main { display: grid; grid-template-columns: repeat(3, 1fr); gap: 10px; max-width: 340px; margin: 24px auto }
    main > * { aspect-ratio: 1; display: grid; place-items: center; border: 0; border-radius: 12px; background: #fff; color: #c8232c; font: inherit }
    main .lit { background: #ffd75e } main button { background: #ffb02e; color: #fff; font-weight: 700 }
    p { color: #fff }
  </style>
  <h1>幸运九宫格</h1>
  <p id="said">今天还可以抽 1 次</p>
  <main>${[0, 1, 2, 7, -1, 3, 6, 5, 4].map((index) => (index < 0 ? '<button>抽奖</button>' : `<div data-index="${index}">${PRIZES[index]}</div>`)).join('')}</main>`,
  `const signedIn = new URLSearchParams(location.search).get('third-session')
  const cells = [0, 1, 2, 3, 4, 5, 6, 7].map((index) => document.querySelector('[data-index="' + index + '"]'))
  if (!signedIn) said.textContent = '请在 App 内登录后参加'
  document.querySelector('button').onclick = ({ target }) => {
    if (!signedIn) return
    target.disabled = true
    let step = 0
    const steps = 24 + Math.floor(Math.random() * 8)
    const timer = setInterval(() => {
      cells.forEach((cell, index) => cell.classList.toggle('lit', index === step % 8))
      if (step++ < steps) return
      clearInterval(timer)
      said.textContent = '抽中了：' + cells[(step - 1) % 8].textContent + '。分享给好友，再抽一次'
    }, 70)
  }`,
)

const version = {
  versionCode: 100,
  versionName: '1.0.0',
  downloadUrl: '',
  versionCodeIOS: 100,
  downloadUrlIOS: '',
  updateType: 'solicit',
}

const files: Record<string, string | object> = {
  ...bankPages,
  'agreement/user.html': agreement(
    '隐私政策',
    ['我们收集什么', '注册和下单时，您提供的手机号、收货地址和订单内容；使用定位服务时，您所在的位置。'],
    ['我们怎样使用', '用来完成配送、售后和会员服务。未经您同意，我们不会把个人信息提供给任何第三方。'],
    ['您的权利', '您可以随时在“我的”中查看、更正个人信息，关闭消息推送，或者注销账号。'],
  ),
  'agreement/useragreement.html': agreement(
    '用户协议',
    ['账号', '一个手机号对应一个账号。请妥善保管验证码和密码，不要告诉他人。'],
    ['购物', '商品价格以结算页为准。付款后，订单按您选择的方式配送或到店自提。'],
    ['退换', '除页面另有说明的商品外，签收后七天内可以无理由退货。'],
  ),
  'agreement/wallet.html': agreement('“账户信息即时通”服务协议', [
    '服务内容',
    '账户变动时，银行通过短信和 App 消息告诉您变动的时间和金额。',
  ]),
  'agreement/wallet2.html': agreement('中国民生银行客户第三方平台授权书', [
    '授权内容',
    '您同意银行从青禾悦选取得开户所需的姓名、证件号、银行卡号和手机号，只用于开立和管理您的账户。',
  ]),
  'agreement/wallet3.html': agreement('个人税收居民身份声明文件', [
    '声明',
    '您声明自己仅为中国税收居民。身份变化时，请在三十天内告诉银行。',
  ]),
  'agreement/wallet4.html': agreement(
    '中国民生银行结算账户管理协议',
    ['开户', '钱包是一个Ⅲ类电子账户，由本人实名开立，绑定本人的一张银行卡。'],
    ['密码', '六位支付密码由您在银行页面设置。连续三次输错，账户会被锁定。'],
  ),
  'agreement/wallet5.html': agreement('中国民生银行“跨行通”业务实时归集协议', [
    '转入',
    '您充值时，银行从绑定的银行卡实时转入您输入的金额，不收手续费。',
  ]),
  'agreement/caragreement.html': agreement('停车无感支付协议', [
    '扣款',
    '开通后，车辆离场时自动支付停车费，账单可在停车记录中查看。',
  ]),
  'activities/LuckyDraw/nineGrid/index.html': lottery,
  'app/duvirivorivovezuv.uziv': version,
  'app/devduvirivorivovezuv.uziv': version,
  'mp/scene.json': { 1011: { name: '扫码' }, 1154: { name: '朋友圈' } },
}

const ROOT = '/cfshop-h5/'

/** The file at a path of the web server, or nothing. */
export function findFile(path: string) {
  const file = path.startsWith(ROOT) ? files[path.slice(ROOT.length)] : undefined
  if (!file) return undefined
  return typeof file === 'string'
    ? { type: 'text/html; charset=utf-8', data: file }
    : { type: 'application/json; charset=utf-8', data: JSON.stringify(file) }
}
