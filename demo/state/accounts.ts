import { refuse } from '../protocol'
import { idsAfter, perMember, sum, timeText, yuan } from './basics'
import type { Member } from './members'

export interface LedgerEntry {
  id: string
  /** Negative for what was spent. */
  amount: number
  description: string
  createTime: string
  orderNo?: string
}

/** A balance for each member that is the sum of its ledger, newest entry first. Points and wallet change are such. */
export function createAccounts(tooLittle: string) {
  const ledger = perMember<LedgerEntry[]>(() => [])
  const nextId = idsAfter(0)
  const balance = (member: Member) => sum(ledger(member), ({ amount }) => amount)

  function check(member: Member, amount: number) {
    if (!(amount >= 0)) refuse('金额有误')
    if (amount > balance(member)) refuse(tooLittle)
  }

  function add(member: Member, amount: number, description: string, fields: Partial<LedgerEntry> = {}) {
    if (!amount) return
    ledger(member).unshift({
      id: nextId(),
      amount: yuan(amount),
      description,
      createTime: timeText(),
      ...fields,
    })
  }

  function spend(member: Member, amount: number, description: string, fields?: Partial<LedgerEntry>) {
    check(member, amount)
    add(member, -amount, description, fields)
  }

  return { ledger, balance, check, add, spend }
}

export const createPoints = () => createAccounts('积分不足')

export type Accounts = ReturnType<typeof createAccounts>
