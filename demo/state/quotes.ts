import { randomUUID } from 'node:crypto'
import { refuse } from '../protocol'
import { perMember } from './basics'
import type { Member } from './members'

interface Quote<Request> {
  request: Request
  until: number
  /** Set once the order was placed. */
  isUsed?: boolean
}

const KEY_LASTS = 30 * 60_000

/** The requests that were priced for each member, by the key with which they can be ordered once. */
export function createQuotes<Request>() {
  const of = perMember(() => new Map<string, Quote<Request>>())

  return {
    add(member: Member, request: Request) {
      const orderKey = randomUUID()
      of(member).set(orderKey, { request, until: Date.now() + KEY_LASTS })
      return orderKey
    },

    get(member: Member, orderKey: unknown) {
      const quote = of(member).get(String(orderKey))
      if (quote?.isUsed) refuse('订单已提交，请到“我的订单”查看')
      return quote && quote.until >= Date.now() ? quote : refuse('订单已过期，请重新下单')
    },
  }
}
