import { webPage } from '../web-page'

/* The bank's own pages, as far as a walk through the wallet needs them. */

const STYLE = `<style>
  body { padding: 28px 20px; background: #f4f7f6 }
  .bank { display: flex; align-items: center; gap: 8px; color: #0d7a5f; font-weight: 600 }
  .bank::before { content: ''; width: 22px; height: 22px; border-radius: 7px; background: linear-gradient(135deg, #12a37f, #0b6b8a) }
  h1 { margin: 18px 0 2px; font-size: 24px } .about { margin: 0 0 22px }
  label { display: block; margin-bottom: 12px; padding: 10px 16px; border-radius: 14px; background: #fff; color: #5d5d66; font-size: 13px }
  input { display: block; width: 100%; padding: 2px 0; border: 0; outline: 0; background: none; color: #1c1c1f; font: 600 20px/1.5 inherit }
  input[type=password] { letter-spacing: 8px }
  button { width: 100%; margin-top: 10px; padding: 13px; border: 0; border-radius: 999px; background: linear-gradient(90deg, #12a37f, #0b6b8a); color: #fff; font: 600 16px/1.4 inherit }
  button:disabled { opacity: .6 } #said { min-height: 28px; margin: 0; color: #c8232c } .done { padding-top: 90px; text-align: center; color: #1c1c1f; font-size: 18px }
  .done::before { content: '✓'; display: grid; place-items: center; width: 64px; height: 64px; margin: 0 auto 18px; border-radius: 50%; background: #12a37f; color: #fff; font-size: 32px }
</style>`

/** Sends the form with everything that the URL holds, and goes where the response says. */
const SCRIPT = `
  const query = Object.fromEntries(new URLSearchParams(location.search))
  const form = document.querySelector('form')
  const hide = (text) => text ? '尾号 ' + String(text).slice(-4) : ''
  const field = (name, label, type = 'password') =>
    '<label>' + label + '<input name="' + name + '" type="' + type + '" inputmode="' + (type === 'password' ? 'numeric' : 'decimal') + '" autocomplete="off"' + (type === 'password' ? ' maxlength="6"' : '') + '></label>'
  const ask = async (path) => {
    const button = form.querySelector('button')
    button.disabled = true
    said.textContent = ''
    try {
      const body = JSON.stringify({ ...query, ...Object.fromEntries(new FormData(form)) })
      const response = await (await fetch(path, { method: 'POST', body })).json()
      if (response.refusal) said.textContent = response.refusal
      if (response.open) parent.postMessage({ type: 'openPage', url: response.open }, '*')
      if (response.done) { document.body.innerHTML = '<p class="done"></p>'; document.querySelector('.done').textContent = response.done }
    } catch { said.textContent = '网络不给力，请重试' }
    button.disabled = false
  }
  const holder = () => { let data = JSON.parse(query.data); return typeof data === 'string' ? JSON.parse(data) : data }`

const bankPage = (title: string, body: string, script: string) =>
  webPage(title, `${STYLE}<div class="bank">民生银行</div>${body}`, `${SCRIPT}\n${script}`)

const FORM =
  '<h1></h1><p class="about"></p><form><div></div><p id="said" role="alert"></p><button></button></form>'

const password = bankPage(
  '密码',
  FORM,
  `const again = [['password', '新密码（六位数字）'], ['again', '再输一次']]
  const one = [['password', '钱包密码']]
  const [title, action, fields] = {
    1: ['设置支付密码', '开通钱包', again],
    2: ['修改支付密码', '确认修改', [['old', '原密码'], ...again]],
    3: ['解锁账户', '确认解锁', one],
    4: ['注销账户', '确认注销', one],
    5: ['升级账户', '确认升级', one],
  }[query.type]
  const { cifName, tAcNo } = holder()
  document.querySelector('h1').textContent = title
  document.querySelector('.about').textContent = [cifName, hide(tAcNo)].filter(Boolean).join(' · ')
  form.querySelector('div').innerHTML = fields.map(([name, label]) => field(name, label)).join('')
  form.querySelector('button').textContent = action
  form.onsubmit = (event) => { event.preventDefault(); ask('/bank/password') }`,
)

const pay = bankPage(
  '转账',
  FORM,
  `const isTopUp = query.type === '1'
  document.querySelector('h1').textContent = isTopUp ? '从银行卡转入' : '转出到银行卡'
  document.querySelector('.about').textContent = '银行卡 ' + hide(holder().tAcNo)
  form.querySelector('div').innerHTML = field('amount', '金额（元）', 'text') + field('password', '钱包密码')
  form.querySelector('button').textContent = isTopUp ? '确认充值' : '确认提现'
  form.onsubmit = (event) => { event.preventDefault(); ask('/bank/pay') }`,
)

const sign = bankPage(
  '一码付签约',
  FORM,
  `document.querySelector('h1').textContent = '绑定一码付银行卡'
  document.querySelector('.about').textContent = '付款时从这张卡扣款'
  form.querySelector('div').innerHTML = field('card', '银行卡号', 'text')
  form.querySelector('button').textContent = '同意并开通'
  form.onsubmit = (event) => { event.preventDefault(); ask('/bank/sign') }`,
)

const cards = bankPage(
  '一码付管理',
  FORM,
  `document.querySelector('h1').textContent = '一码付银行卡'
  document.querySelector('.about').textContent = '解除签约后，会员码不再能付款'
  form.querySelector('button').textContent = '解除签约'
  form.onsubmit = (event) => { event.preventDefault(); ask('/bank/unsign') }`,
)

const creditCard = bankPage(
  '申请信用卡',
  '<h1>民生青禾联名信用卡</h1><p class="about">核卡即享 300 元现金券</p><p id="said"></p>',
  `if (!query.token || query.channel !== 'qinghe') said.textContent = '链接不完整，请从钱包重新进入'`,
)

/** By their path on the group's web server. */
export const bankPages = {
  'wallet/set-password/index.html': password,
  'wallet/pay/index.html': pay,
  'bank/sign.html': sign,
  'bank/cards.html': cards,
  'bank/credit-card.html': creditCard,
}
