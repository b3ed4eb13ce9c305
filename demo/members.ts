import { randomUUID } from 'node:crypto'
import type { UserInfo } from '@/store/user'
import { Refusal, SESSION_EXPIRED } from './protocol'

export interface Member extends UserInfo {
  id: string
  phone: string
}

/** The member who is there from the start. */
const READY: Member = {
  id: '1588000000000000001',
  phone: '13800138000',
  nickName: '小禾',
  erpCid: 1007,
  erpCardno: '8800138000',
  erpCustType: '102',
  erpCustTypename: '金卡会员',
  userCode: 'QH1007',
  pointsCurrent: 2680,
  couponNum: 6,
  headimgUrl: '/pictures/faces/member.png',
}

/** Who shops here, and under which sign-in tokens. */
export class Members {
  readonly all: Member[] = [{ ...READY }]
  private readonly sessions = new Map<string, Member>()

  /** Signs a member in; his record then carries the token. */
  signIn(member: Member): Member & { thirdSession: string } {
    const thirdSession = randomUUID()
    this.sessions.set(thirdSession, member)
    return { ...member, thirdSession }
  }

  signOut(token: string) {
    this.sessions.delete(token)
  }

  /** Nothing for a guest. A token that the store does not know has run out. */
  ofToken(token: string): Member | undefined {
    if (!token) return undefined
    return this.signedIn(this.sessions.get(token))
  }

  signedIn(member: Member | undefined): Member {
    if (!member) throw new Refusal(SESSION_EXPIRED, 'session过期')
    return member
  }
}
