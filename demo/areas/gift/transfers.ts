import { faced, type Face } from '../../gift-faces'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { idsAfter, inDays, removeFrom, storeTime, sum, timeText } from '../../state/basics'
import { isGivable, type GiftCard } from '../../state/gift-cards'
import { LineStatus, type Gift } from '../../state/gift-orders'
import type { Member } from '../../state/members'

const Status = { Pending: '0', Received: '1', SentBack: '2', Withdrawn: '3', TimedOut: '4' }

const WISH_WORDS = ['一点心意，愿你天天开心', '生日快乐，万事胜意', '谢谢你一直都在', '新年快乐，阖家安康']

interface Transfer {
  id: string
  status: string
  giver: Member
  /** Who has accepted or declined the transfer. */
  receiver?: Member
  /** Set when it was given by SMS. */
  phone?: string
  cards: GiftCard[]
  wishWord: string
  createTime: string
  updateTime: string
}

const secondsLeft = ({ createTime }: Transfer) =>
  storeTime(createTime).add(24, 'hour').diff(storeTime(), 'second')

/** Cards that members give each other. They stay frozen with the giver until somebody takes them. */
const transfers: Area = ({ giftCards, giftOrders, members }) => {
  /** Newest first. */
  const all: Transfer[] = []
  const nextId = idsAfter(1790000000000000000n)

  function launch(giver: Member, cards: GiftCard[], fields: Partial<Transfer>) {
    const createTime = fields.createTime ?? timeText()
    const transfer = {
      id: nextId(),
      status: Status.Pending,
      giver,
      cards,
      wishWord: WISH_WORDS[0],
      createTime,
      updateTime: createTime,
      ...fields,
    }
    for (const card of cards) card.isFrozen = true
    all.unshift(transfer)
    return transfer
  }

  function settle(transfer: Transfer, status: string, receiver?: Member) {
    if (transfer.status !== Status.Pending) refuse('该赠送已失效')
    Object.assign(transfer, { status, receiver, updateTime: timeText() })
    for (const card of transfer.cards) card.isFrozen = false
    if (!receiver || status !== Status.Received) return
    removeFrom(giftCards.of(transfer.giver), (card) => transfer.cards.includes(card))
    giftCards.of(receiver).push(...transfer.cards)
  }

  /** All transfers, after those of more than a day have gone back. */
  function current() {
    for (const transfer of all) {
      if (transfer.status === Status.Pending && secondsLeft(transfer) <= 0) settle(transfer, Status.TimedOut)
    }
    return all
  }

  const get = (id: unknown) =>
    current().find((transfer) => transfer.id === String(id)) ?? refuse('该赠送不存在')
  const receiverOf = ({ receiver, phone }: Transfer) => receiver ?? members.ofPhone(phone ?? '')

  function recordOf(transfer: Transfer) {
    const { id, status, giver, cards, wishWord, createTime, updateTime } = transfer
    return {
      ...{ id, status, wishWord, createTime, updateTime },
      nickName: giver.nickName,
      headimgUrl: giver.headimgUrl,
      userPhone: giver.phone,
      receiveUserName: receiverOf(transfer)?.nickName,
      receivePhone: receiverOf(transfer)?.phone ?? transfer.phone,
      totalFaceValue: sum(cards, (card) => card.faceValue),
      quantity: cards.length,
      timestamp: status === Status.Pending ? secondsLeft(transfer) : 0,
      listUserGiftCardTransferItem: cards.map(({ cardNo, cdtName, imgUrl, faceValue }) => ({
        id: cardNo,
        name: cdtName,
        picUrl: imgUrl,
        faceValue,
      })),
    }
  }

  /** A gift with a card face, as the viewer gets it. */
  function giftRecordOf(gift: Gift, viewer?: Member) {
    const { id, giver, lines, faceUrl, wishWord, createTime } = gift
    const isOpen = lines.some(({ status }) => status === LineStatus.Pending)
    const isLate = lines.some(({ status }) => status === LineStatus.TimedOut)
    const mine = lines.filter(({ receiver }) => receiver && receiver === viewer)
    const settled = isLate ? Status.TimedOut : Status.Received
    return {
      ...{ id, wishWord, createTime, diyCardUrl: faceUrl, quantity: lines.length },
      status: isOpen ? Status.Pending : settled,
      userStatus: viewer === giver ? '1' : mine.length ? '2' : '3',
      isGiveSelf: lines.some(({ receiver }) => receiver === giver) ? '1' : '0',
      userPhone: giver.phone,
      nickName: giver.nickName,
      headimgUrl: giver.headimgUrl,
      totalFaceValue: sum(mine.length ? mine : lines, ({ faceValue }) => faceValue),
      listUserGiftCardTransferItem: lines.map(({ receiver, ...line }) => ({
        ...line,
        receiveNickName: receiver?.nickName,
        receiveHeadImgUrl: receiver?.headimgUrl,
      })),
    }
  }

  const { first, second } = members
  function seed(giver: Member, days: number, faces: Face[], status = Status.Pending, receiver?: Member) {
    const cards = faces.map((face) => giftCards.issue(giver, 100, faced(face)))
    const transfer = launch(giver, cards, { createTime: inDays(days) })
    if (status !== Status.Pending) settle(transfer, status, receiver)
    transfer.updateTime = inDays(days + 0.1)
  }
  seed(second, -20, ['birthday'], Status.Received, first)
  seed(first, -12, ['moon'], Status.TimedOut)
  seed(first, -9, ['thanks'], Status.SentBack, second)
  seed(first, -5, ['child'], Status.Received, second)
  seed(first, -0.2, ['spring', 'heart', 'thanks', 'moon'])

  return {
    'GET /mallapi/wishword/get': () => WISH_WORDS.map((content) => ({ content })),

    'POST /mallapi/gifttransfer/launch': ({ member, body }) => {
      const { wishWord, phone, userGiftCardTransferItem } = body as Pick<Transfer, 'wishWord' | 'phone'> & {
        userGiftCardTransferItem: { cardNo: string }[]
      }
      if (phone === member().phone) refuse('不能赠送给自己')
      const cards = userGiftCardTransferItem.map(
        ({ cardNo }) => giftCards.usable(member(), cardNo).find(isGivable) ?? refuse('该礼品卡不可赠送'),
      )
      return launch(member(), cards, { wishWord, phone }).id
    },

    'GET /mallapi/gifttransfer/:id': ({ params, user }) => {
      const gift = giftOrders.find(params.id)
      if (gift) return giftRecordOf(gift, user)
      const transfer = get(params.id)
      const isReceiver = user && user === receiverOf(transfer)
      return { ...recordOf(transfer), userStatus: user === transfer.giver ? '1' : isReceiver ? '2' : '3' }
    },

    'POST /mallapi/gifttransfer/receive': ({ member, body }) => {
      const gift = giftOrders.find(body.transferId)
      // The cards go to the owner of this phone number, whichever member sends the request.
      if (gift)
        return (
          member() && giftOrders.take(gift, members.ofPhone(String(body.mobile)) ?? refuse('手机号未注册'))
        )
      const transfer = get(body.transferId)
      if (member() === transfer.giver) refuse('不能领取自己送出的礼品卡')
      if (transfer.phone && transfer.phone !== member().phone) refuse('该礼品卡不是送给您的')
      settle(transfer, body.operType === 1 ? Status.Received : Status.SentBack, member())
    },

    'POST /mallapi/gifttransfer/revoke': ({ member, body }) => {
      const transfer = get(body.transferId)
      if (member() !== transfer.giver) refuse('只能撤销自己的赠送')
      settle(transfer, Status.Withdrawn)
    },

    'GET /mallapi/gifttransfer/page': ({ member, query }) => {
      const me = member()
      const found = current()
        .filter((transfer) => me === (query.type === '1' ? transfer.giver : receiverOf(transfer)))
        .filter(({ status }) => !('status' in query) || status === query.status)
      return pageOf(found.map(recordOf), query)
    },

    'GET /mallapi/gifttransfer/getByReceivePhones': ({ member }) => {
      const { phone } = member()
      return current()
        .filter((transfer) => transfer.status === Status.Pending && transfer.phone === phone)
        .map(recordOf)
    },
  }
}

export default transfers
