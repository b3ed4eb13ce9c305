import { Refusal, refuse } from '../protocol'
import type { State } from '../state'
import type { Member } from '../state/members'
import { isCardNumber, isIdNumber } from '../state/wallet'
import { bankOf } from './banks'

/*
 * The endpoints of the bank's own pages, which send everything that the app has put into their URLs. With `open` the
 * page returns to the app's result page, with `done` it shows the text itself.
 */

type Asked = Record<string, string>
type Outcome = { open: string } | { done: string }

/** The operations of the password page, and the results as the app numbers them. */
const Operation = { Open: '1', Change: '2', Unlock: '3', Close: '4', Upgrade: '5' }
const Result = { Opening: '0', TopUp: '1', Withdrawal: '2', Upgrade: '3', Closing: '4' }

const PASSWORD = /^\d{6}$/

const resultPage = (type: string, refusal = '') => ({
  open: `/pages/wallet/open-success/index?type=${type}&status=${refusal ? 1 : 0}&msg=${encodeURIComponent(refusal)}`,
})

/** The form is a JSON text inside another JSON text. */
function holderOf(data: string): Asked {
  try {
    const once: unknown = JSON.parse(data)
    return (typeof once === 'string' ? JSON.parse(once) : once) as Asked
  } catch {
    return refuse('客户信息有误')
  }
}

function newPassword({ password, again }: Asked) {
  if (!PASSWORD.test(password)) refuse('请输入六位数字密码')
  if (password !== again) refuse('两次输入的密码不一致')
  return password
}

type Service = (state: State, asked: Asked) => Outcome

/** Runs once for each visit to the bank's page, however often the page asks. After a refusal it can run again. */
const oncePerVisit =
  (serve: (state: State, member: Member, asked: Asked) => Outcome): Service =>
  (state, asked) => {
    const member = state.members.ofToken(asked.third_session ?? '') ?? refuse('请先登录商城')
    const visit = state.wallet.visit(member, asked.randJnlNo, asked.random)
    return (visit.outcome ??= serve(state, member, asked)) as Outcome
  }

/** Refuses a card that does not belong to the member's wallet. */
function checkHolder({ wallet }: State, member: Member, { tAcNo }: Asked) {
  if (tAcNo !== wallet.accountOf(member).tAcNo) refuse('银行卡与钱包不符')
}

function openWallet({ members, wallet }: State, member: Member, asked: Asked) {
  const { cifName, idNo, mobilePhone, tAcNo, messageCode } = holderOf(asked.data)
  const password = newPassword(asked)
  try {
    if (!cifName || !isIdNumber(idNo)) refuse('姓名与身份证号不匹配')
    if (!isCardNumber(tAcNo) || bankOf(tAcNo).isCredit) refuse('请使用本人的借记卡')
    members.checkCode(mobilePhone, 'C01', messageCode)
    wallet.open(member, { cifName, idNo, mobilePhone, tAcNo, password })
  } catch (reason) {
    // The form was filled in in the app, so it can only be corrected there.
    return resultPage(Result.Opening, (reason as Refusal).message)
  }
  return resultPage(Result.Opening)
}

function servePassword(state: State, member: Member, asked: Asked): Outcome {
  const { wallet } = state
  if (asked.type === Operation.Open) return openWallet(state, member, asked)
  checkHolder(state, member, holderOf(asked.data))
  const account = wallet.accountOf(member)

  if (asked.type === Operation.Change) {
    wallet.visit(member, asked.newRandJnlNo, asked.newRandom)
    wallet.checkPassword(member, asked.old)
    account.password = newPassword(asked)
    return { done: '密码已修改' }
  }
  wallet.checkPassword(member, asked.password, { unlocks: asked.type === Operation.Unlock })
  if (asked.type === Operation.Unlock) return { done: '账户已解锁' }
  if (asked.type === Operation.Close) {
    wallet.close(member)
    return resultPage(Result.Closing)
  }
  if (asked.type !== Operation.Upgrade) refuse('不支持的操作')
  if (!wallet.of(member).review || !wallet.of(member).details) refuse('请先完成人工审核并补充个人信息')
  account.openType = '2'
  return resultPage(Result.Upgrade)
}

function servePayment(state: State, member: Member, asked: Asked): Outcome {
  const { wallet } = state
  checkHolder(state, member, holderOf(asked.data))
  const amount = Number(asked.amount)
  if (!/^\d+(\.\d{1,2})?$/.test(asked.amount) || !(amount > 0)) refuse('请输入金额')
  wallet.checkPassword(member, asked.password)
  if (asked.type === '1') {
    if (wallet.accountOf(member).firstInnerFlag === '0') refuse('请先完成转入签约')
    wallet.add(member, amount, '银行卡转入')
    return resultPage(Result.TopUp)
  }
  wallet.spend(member, amount, '转出到银行卡')
  return resultPage(Result.Withdrawal)
}

/* One-code pay */

function serveSigning({ wallet }: State, { ticket, card }: Asked): Outcome {
  const member = wallet.ofTicket(ticket)
  if (!isCardNumber(card)) refuse('请输入银行卡号')
  const { name, isCredit } = bankOf(card)
  wallet.of(member).signing = { bankName: `${name}${isCredit ? '信用卡' : '储蓄卡'}`, bankCardNo: card }
  return { done: '一码付已开通，返回会员码即可付款' }
}

function endSigning({ wallet }: State, { ticket }: Asked): Outcome {
  wallet.of(wallet.ofTicket(ticket)).signing = undefined
  return { done: '已解除签约' }
}

const SERVICES: Partial<Record<string, Service>> = {
  '/bank/password': oncePerVisit(servePassword),
  '/bank/pay': oncePerVisit(servePayment),
  '/bank/sign': serveSigning,
  '/bank/unsign': endSigning,
}

export function askBank(state: State, path: string, text: string): Outcome | { refusal: string } {
  try {
    const serve = SERVICES[path] ?? refuse('没有这个页面')
    return serve(state, JSON.parse(text || '{}') as Asked)
  } catch (reason) {
    if (reason instanceof Refusal) return { refusal: reason.message }
    throw reason
  }
}
