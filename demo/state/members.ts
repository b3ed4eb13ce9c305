import { randomInt, randomUUID } from 'node:crypto'
import type { UserInfo } from '@/store/user'
import { Refusal, refuse, SESSION_EXPIRED } from '../protocol'

interface Counters {
  pointsCurrent: number
  couponNum: number
}

/** The counters are not stored here: `profile` takes them from their books. */
export interface Member extends Omit<UserInfo, keyof Counters> {
  id: string
  phone: string
}

const FIRST: Member = {
  id: '1588000000000000001',
  phone: '13800138000',
  nickName: '小禾',
  erpCid: 1007,
  erpCardno: '8800138000',
  erpCustType: '102',
  erpCustTypename: '金卡会员',
  userCode: 'QH1007',
  headimgUrl: '/pictures/faces/member.png',
}

const SECOND: Member = {
  id: '1588000000000000002',
  phone: '13800138001',
  nickName: '阿澄',
  erpCid: 1008,
  erpCardno: '8800138001',
  erpCustType: '101',
  erpCustTypename: '普通会员',
  userCode: 'QH1008',
  headimgUrl: '/pictures/faces/member.png',
}

const THIRD: Member = {
  id: '1588000000000000003',
  phone: '13800138002',
  nickName: '阿木',
  erpCid: 1009,
  erpCardno: '8800138002',
  erpCustType: '101',
  erpCustTypename: '普通会员',
  userCode: 'QH1009',
  headimgUrl: '/pictures/faces/member.png',
}

const READY_PASSWORD = 'qinghe2026'

const MINUTE = 60_000
const CODE_LASTS = 5 * MINUTE

interface SentCode {
  code: string
  until: number
}

/** Who shops here, and under which sign-in tokens. */
export class Members {
  /** The member with a history, whom most walks use. */
  readonly first: Member = { ...FIRST }
  /** A new member, for the full queue of pop-ups and for receiving gifts. */
  readonly second: Member = { ...SECOND }
  /** Has just begun to earn by sharing. */
  readonly third: Member = { ...THIRD }
  readonly all = [this.first, this.second, this.third]
  private readonly passwords = new Map(this.all.map(({ phone }) => [phone, READY_PASSWORD]))
  private lastNumber = 1009
  lastCode = ''
  private readonly codes = new Map<string, SentCode>()
  /** A guest's token has no member. */
  private readonly sessions = new Map<string, Member | undefined>()

  constructor(private readonly countersOf: (member: Member) => Counters) {}

  /** The member's record as the app gets it. */
  readonly profile = (member: Member) => ({ ...member, ...this.countersOf(member) })

  readonly ofPhone = (phone: string) => this.all.find((member) => member.phone === phone)

  /** Signs a member in; the returned record carries the token. */
  signIn(member: Member) {
    const thirdSession = randomUUID()
    this.sessions.set(thirdSession, member)
    return { ...this.profile(member), thirdSession }
  }

  /** Ends every session of the member, and responds with a guest's token in place of the one that asked. */
  signOut(member: Member): UserInfo {
    this.endSessions(member)
    const thirdSession = randomUUID()
    this.sessions.set(thirdSession, undefined)
    return { id: null, thirdSession }
  }

  /** Lets one sign-in run out. */
  expire(token: string) {
    this.sessions.delete(token)
  }

  private endSessions(member: Member) {
    for (const [token, holder] of this.sessions) if (holder === member) this.sessions.delete(token)
  }

  /** Nothing for a guest. A token that the store does not know has run out. */
  ofToken(token: string): Member | undefined {
    if (!token || (this.sessions.has(token) && !this.sessions.get(token))) return undefined
    return this.signedIn(this.sessions.get(token))
  }

  signedIn(member: Member | undefined): Member {
    if (!member) throw new Refusal(SESSION_EXPIRED, 'session过期')
    return member
  }

  /** Signs the holder of a phone in whose number is proven; a new one becomes a member by it. */
  enter(phone: string) {
    const known = this.ofPhone(phone)
    return { ...this.signIn(known ?? this.join(phone)), register: known ? 0 : 1 }
  }

  enterByPassword(phone: string, password: string) {
    if (!password || this.passwords.get(phone) !== password) refuse('手机号或密码错误')
    return this.enter(phone)
  }

  private join(phone: string): Member {
    const number = ++this.lastNumber
    const member: Member = {
      id: String(1588000000000000001n + BigInt(number)),
      phone,
      nickName: `会员${phone.slice(7)}`,
      erpCid: number,
      erpCardno: phone.slice(1),
      erpCustType: '101',
      erpCustTypename: '普通会员',
      userCode: `QH${number}`,
      headimgUrl: '/pictures/faces/member.png',
    }
    this.all.push(member)
    return member
  }

  setPassword(phone: string, password: string) {
    if (!this.ofPhone(phone)) this.join(phone)
    this.passwords.set(phone, password)
  }

  /** The password moves to the new number. */
  changePhone(member: Member, phone: string) {
    if (this.ofPhone(phone)) refuse('该手机号已注册')
    const password = this.passwords.get(member.phone)
    this.passwords.delete(member.phone)
    if (password) this.passwords.set(phone, password)
    member.phone = phone
  }

  cancel(member: Member) {
    this.endSessions(member)
    this.passwords.delete(member.phone)
    this.all.splice(this.all.indexOf(member), 1)
  }

  /** Sends a code, as far as a demo can: whoever runs it reads it in the log. */
  sendCode(phone: string, type: string, digits = 4) {
    this.lastCode = String(randomInt(10 ** digits)).padStart(digits, '0')
    this.codes.set(`${phone} ${type}`, { code: this.lastCode, until: Date.now() + CODE_LASTS })
    console.log(`短信验证码 ${phone}: ${this.lastCode}`)
  }

  /** A code is good once, for its own phone and purpose. */
  checkCode(phone: string, type: string, code: unknown) {
    const key = `${phone} ${type}`
    const sent = this.codes.get(key)
    if (!sent || sent.code !== code) refuse('验证码错误')
    this.codes.delete(key)
    if (sent.until < Date.now()) refuse('验证码已过期，请重新获取')
  }
}
