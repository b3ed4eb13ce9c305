import { ref } from 'vue'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { getCardDetail } from '@/api/wallet'
import { useLatest } from '@/composables/latest'

export const DEBIT = '1'
export const CREDIT = '2'

const KINDS: Partial<Record<string, string>> = { [DEBIT]: '借记卡', [CREDIT]: '信用卡' }

const UNKNOWN = { cardType: '', payBankId: '' as Id, text: '' }

/** Looks up the bank and the kind of the card whose number is typed. The result of an earlier number is dropped. */
export function useCardLookup() {
  const card = ref(UNKNOWN)
  const begin = useLatest()
  let running: Promise<unknown> | undefined

  function forget() {
    begin()
    running = undefined
    card.value = UNKNOWN
  }

  async function find(number: string) {
    const isLatest = begin()
    const found = await attempt(unwrap(getCardDetail(number)))
    const kind = KINDS[String(found?.cardType)]
    if (!found || !kind || !isLatest()) return
    card.value = {
      cardType: String(found.cardType),
      payBankId: found.id ?? '',
      text: `${found.bankName ?? ''} ${kind}`,
    }
  }

  return {
    card,
    forget,
    lookUp: (number: string) => (running = find(number)),
    /** Resolves once the number has been looked up. If nothing has started that yet, it does so itself. */
    settled: (number: string) => (number ? (running ??= find(number)) : undefined),
  }
}
