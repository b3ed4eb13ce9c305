import { refuse } from '../protocol'
import { perMember } from './basics'
import type { Member } from './members'

interface PaySettings {
  /** Empty until the member sets one. */
  password: string
  isPasswordless: '0' | '1'
  passwordlessAmount: number
}

/** The six-digit password that guards gift cards and withdrawals. */
export function createPayPasswords() {
  const of = perMember<PaySettings>(() => ({ password: '', isPasswordless: '0', passwordlessAmount: 200 }))

  function check(member: Member, password: unknown) {
    if (!of(member).password) refuse('请先设置支付密码')
    if (of(member).password !== password) refuse('支付密码错误')
  }

  return {
    of,
    check,

    set(member: Member, password: unknown) {
      if (!/^\d{6}$/.test(String(password))) refuse('支付密码须为 6 位数字')
      of(member).password = String(password)
    },

    /** Like `check`, but lets an amount within the password-free limit pass. */
    authorise(member: Member, amount: number, password: unknown) {
      const { isPasswordless, passwordlessAmount } = of(member)
      if (isPasswordless !== '1' || amount > passwordlessAmount) check(member, password)
    },
  }
}

export type PayPasswords = ReturnType<typeof createPayPasswords>
