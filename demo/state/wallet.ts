import { randomBytes, randomUUID } from 'node:crypto'
import { refuse } from '../protocol'
import { createAccounts } from './accounts'
import { idsAfter, perMember } from './basics'
import type { Member } from './members'

/** The bank's account behind a wallet. */
export interface BankAccount {
  cifName: string
  idNo: string
  mobilePhone: string
  /** The card that money comes from and goes to. */
  tAcNo: string
  password: string
  /** "1": it can still be upgraded. */
  openType: '1' | '2'
  /** "0": the way for money from the card must be signed first. */
  firstInnerFlag: '0' | '1'
  wrongPasswords: number
}

export interface QuickPayCard {
  id: string
  bankName: string
  accountNo: string
  bankLogo: string
}

interface Visit {
  random: string
  /** The visit's outcome. If the response was lost and the page asks again, it gets the same one. */
  outcome?: unknown
}

interface WalletRecord {
  /** "0" no wallet, "1" still to be verified by SMS code, "2" usable at checkout. */
  purseStatus: '0' | '1' | '2'
  account?: BankAccount
  /** The review of the ID photos, once it was passed. */
  review?: { status: string; createTime: string }
  hasFailedReview: boolean
  /** What the law wants the bank to know. */
  details?: Record<string, unknown>
  quickPayCards: QuickPayCard[]
  /** The card that one-code pay takes money from. */
  signing?: { bankName: string; bankCardNo: string }
  /** Visits to the bank's pages, by journal number. */
  visits: Map<string, Visit>
}

export const isIdNumber = (text: unknown) => /^[1-9]\d{16}[\dX]$/i.test(String(text))
export const isCardNumber = (text: unknown) => /^\d{16,19}$/.test(String(text))

const MOST_WRONG = 3

/** The wallet change: its ledger, and what the bank knows of each holder. */
export function createWallet() {
  const accounts = createAccounts('零钱余额不足')
  const nextJournal = idsAfter(20261200000000n)
  const of = perMember<WalletRecord>(() => ({
    purseStatus: '0',
    hasFailedReview: false,
    quickPayCards: [],
    visits: new Map(),
  }))

  /** Who visits the bank's pages of one-code pay, by the ticket in their URLs. */
  const tickets = new Map<string, Member>()

  const accountOf = (member: Member) => of(member).account ?? refuse('您还没有开通钱包')

  return {
    ...accounts,
    of,
    accountOf,

    open(
      member: Member,
      holder: Pick<BankAccount, 'cifName' | 'idNo' | 'mobilePhone' | 'tAcNo' | 'password'>,
    ) {
      const record = of(member)
      if (record.account) refuse('您已开通钱包')
      record.account = { ...holder, openType: '1', firstInnerFlag: '0', wrongPasswords: 0 }
      record.purseStatus = '1'
    },

    close(member: Member) {
      accountOf(member)
      if (accounts.balance(member) > 0) refuse('账户余额大于0，请提现后重试')
      Object.assign(of(member), {
        account: undefined,
        purseStatus: '0',
        review: undefined,
        details: undefined,
      })
    },

    /** Three wrong passwords lock the account until its holder unlocks it with the right one. */
    checkPassword(member: Member, password: unknown, { unlocks = false } = {}) {
      const account = accountOf(member)
      if (!unlocks && account.wrongPasswords >= MOST_WRONG) refuse('账户已锁定，请在钱包设置中解锁')
      if (password !== account.password) {
        account.wrongPasswords++
        refuse('密码错误')
      }
      account.wrongPasswords = 0
    },

    /** The random values contain "+", "/" and "=", which get lost if a URL is not encoded. */
    newRandom(member: Member) {
      const journal = nextJournal()
      const random = `+${randomBytes(18).toString('base64')}/=`
      of(member).visits.set(journal, { random })
      return { rand_jnl_no: journal, random }
    },

    visit(member: Member, journal: unknown, random: unknown) {
      const visit = of(member).visits.get(String(journal))
      return visit && visit.random === random ? visit : refuse('页面已失效，请返回后重新进入')
    },

    newTicket(member: Member) {
      const ticket = randomUUID()
      tickets.set(ticket, member)
      return ticket
    },

    ofTicket: (ticket: string) => tickets.get(ticket) ?? refuse('页面已失效，请返回会员码重新进入'),
  }
}
