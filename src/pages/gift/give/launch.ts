import { refusal } from '@/api/errors'
import { myGiftCardList } from '@/api/gift-cards'
import { giftPage, gifttransfer } from '@/api/gift-transfers'
import { succeeded } from '@/api/parts'
import type { GiftCardItem, GiftTransferRecord } from '@/api/records/gift-card'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useDraft } from '@/composables/drafts'
import { useStep } from '@/composables/step'
import { showToast, tell } from '@/platform/dialogs'
import { handOvers } from '@/store/hand-overs'
import { targets } from '@/store/targets'
import { md5 } from '@/utils/md5'
import { createPrivateTexts } from '@/utils/private-texts'
import { validateMobile } from '@/utils/validate'
import { listOf, newSince, numberOf } from '@/utils/values'
import { cardsOf, GIVEN, Status, statusOf } from './transfers'

interface Gift {
  wishWord: string
  /** Undefined when giving by link. */
  phone?: string
}

interface GivenCards {
  /** Without their numbers. */
  cards: GiftCardItem[]
  wishWord: string
  transferId: Id
}

/** The cards of each open page, until they are given. Their numbers must not be stored, only digests of them. */
const cardGifts = handOvers<{ cards: GiftCardItem[]; digests: string[] }>('cards to give')
const cardNumbers = handOvers<string[]>('card numbers', { isSecret: true })

/** Returns the name of the record, for the address of the page that gives these cards. */
export function handOverCards(cards: GiftCardItem[]) {
  const numbers = cards.map(({ cardNo }) => cardNo)
  const name = cardGifts.add({
    cards: cards.map((card) => ({ ...card, cardNo: '' })),
    digests: numbers.map(md5),
  })
  cardNumbers.write(name, numbers)
  return name
}

function objectionTo({ wishWord, phone }: Gift) {
  if (!wishWord) return { message: '请选择或输入转赠语！', duration: 2000 }
  if (phone === '') return { message: '请输入电话号码！', duration: 2000 }
  if (phone && !validateMobile(phone)) return { message: '请输入正确的手机号码', duration: 3000 }
  return undefined
}

async function launch(cards: GiftCardItem[], numbers: string[], { wishWord, phone }: Gift) {
  const response = await gifttransfer({
    wishWord,
    userGiftCardTransferItem: cards.map(({ cdtName, cdtNo, imgUrl, faceValue }, index) => ({
      cardNo: numbers[index],
      name: cdtName,
      cardType: cdtNo,
      picUrl: imgUrl,
      faceValue,
    })),
    phone,
  })
  // When the server refuses, `data` is the reason, not the transfer's id.
  const reason = !succeeded(response) && 'data' in response && response.data
  const transferId = await unwrap(typeof reason === 'string' ? { ...response, msg: reason } : response)
  return { wishWord, transferId: transferId ?? '' }
}

const PAGE_SIZE = 50

/** The numbers of those cards that can still be given. */
async function findNumbers(digests: string[]) {
  const found = new Map<string, string>()
  for (let pageNo = 1; ; pageNo++) {
    const page = await unwrap(myGiftCardList({ status: 'Y', canTransfer: 'Y', pageNo, pageSize: PAGE_SIZE }))
    const cards = listOf(page?.cardList)
    for (const { cardNo } of cards) if (digests.includes(md5(cardNo))) found.set(md5(cardNo), cardNo)
    if (found.size === digests.length || cards.length < PAGE_SIZE)
      return digests.flatMap((digest) => found.get(digest) ?? [])
  }
}

/** Transfers don't contain the numbers of their cards, so they are recognised by name and value. */
const looksOf = (cards: { name?: string; faceValue?: Amount }[]) =>
  cards
    .map(({ name, faceValue }) => `${name} ${numberOf(faceValue)}`)
    .sort()
    .join()

const newestTransfers = async () =>
  listOf((await unwrap(giftPage({ type: GIVEN, current: 1, size: 10 })))?.records)

/** Finds a new transfer of such cards that `isGift` recognises, if the cards are no longer with the giver. */
async function findLaunched(
  { cards, digests }: { cards: GiftCardItem[]; digests: string[] },
  before: string[],
  isGift: (transfer: GiftTransferRecord) => boolean,
) {
  // A transfer takes all of its cards or none, so checking the first one is enough.
  if ((await findNumbers(digests.slice(0, 1))).length) return undefined
  const looks = looksOf(cards.map(({ cdtName, faceValue }) => ({ name: cdtName, faceValue })))
  const found = newSince(before, await newestTransfers()).find(
    (transfer) =>
      [Status.Pending, Status.Received].some((status) => status === statusOf(transfer)) &&
      looksOf(cardsOf(transfer)) === looks &&
      isGift(transfer),
  )
  return found && { wishWord: found.wishWord ?? '', transferId: found.id }
}

/** Gives the cards of this name, once. `launched` follows. */
export function useLaunch(name: string, form: () => Gift, launched: () => unknown) {
  // After a reload the cards must not be offered again.
  const given = useDraft<GivenCards | undefined>('given', undefined, { overLinks: true })
  const chosen = cardGifts.read(name) ?? { cards: [], digests: [] }
  const cards = given.value?.cards ?? chosen.cards

  /** A reload forgets them. */
  async function readNumbers() {
    const numbers = cardNumbers.read(name) ?? (await findNumbers(chosen.digests))
    const words = '部分礼品卡已不能赠送，请重新选择'
    if (numbers.length < cards.length) throw refusal(words, () => tell(words))
    return numbers
  }

  const entered = createPrivateTexts<'wishWord' | 'receivePhone'>()
  const { submit, ...states } = useStep({
    on: targets.givenCards(md5(chosen.digests.join())),
    send: async (gift: Gift) => launch(cards, await readNumbers(), gift),
    note: ({ wishWord, phone = '' }) => entered.digests({ wishWord, receivePhone: phone }),
    before: async () => (await newestTransfers()).map(({ id }) => String(id)),
    readsOnOpen: true,
    /**
     * Another phone may have given the same cards to somebody else. A transfer without a number was given by a link; its
     * receiver is whoever has followed that.
     */
    find: ({ note, before }) =>
      findLaunched(chosen, before, (transfer) => {
        const { wishWord, receivePhone } = transfer
        const numbers = [receivePhone ?? '', ...(statusOf(transfer) === Status.Pending ? [] : [''])]
        return numbers.some((number) => entered.areIn({ wishWord, receivePhone: number }, note))
      }),
    form,
    done(gift) {
      given.value = { ...gift, cards }
      cardGifts.forget(name)
      cardNumbers.forget(name)
      launched()
    },
    said: '礼品卡已送出，请到“收送记录”查看',
    look: {
      content: '礼品卡可能已送出，请先到“收送记录”查看',
      url: '/pages/gift/give/record-list/index',
    },
  })

  return {
    ...states,
    cards,
    given,
    async submit() {
      const gift = form()
      const objection = objectionTo(gift)
      if (objection && !states.unclear.value)
        return void showToast(objection.message, { duration: objection.duration })
      await submit(gift)
    },
  }
}
