import { block, goodsOf, goodsRow, head, page, pictured, pictures } from '../../design/entries'
import { SEASON } from '../../design/links'
import { faced, type Face } from '../../gift-faces'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { storeTime, timeText } from '../../state/basics'

const UNUSED: [Face, number][] = [
  ['birthday', 200],
  ['thanks', 100],
  ['moon', 500],
  ['child', 100],
  ['spring', 200],
  ['thanks', 300],
  ['birthday', 100],
  ['moon', 200],
  ['spring', 100],
]
const PAYMENTS = 23

/** The first member's cards and this month's payments, the adverts and the page about red packets. */
const story: Area = ({ giftCards, members: { first }, content }) => {
  const minDate = storeTime().subtract(2, 'month').format('YYYY.MM.DD')
  const emptied = giftCards.issue(first, 100, { ...faced('thanks'), minDate })
  const everyday = giftCards.issue(first, 1000, { ...faced('spring'), minDate })
  giftCards.issue(first, 88.8, faced('packet'))
  for (const [face, value] of UNUSED) giftCards.issue(first, value, faced(face))
  giftCards.issue(first, 200, { ...faced('moon'), balance: 36, minDate: '2021.09.01', maxDate: '2024.08.31' })

  const monthStart = storeTime().startOf('month')
  const passed = storeTime().diff(monthStart)
  const counters = Object.values(shops)
  for (let index = 0; index < PAYMENTS; index++) {
    const bill = {
      billNo: String(7000202600100 + index),
      channel: index % 3 ? '门店' : '线上',
      shopName: counters[index % counters.length].name,
      occurDate: timeText(monthStart.add((passed * (index + 1)) / (PAYMENTS + 1), 'ms')),
    } as const
    giftCards.spend(first, 12.5 + ((index * 17) % 40), bill, everyday.cardNo)
    // The last payment takes two cards.
    if (index === PAYMENTS - 1) giftCards.spend(first, emptied.balance, bill, emptied.cardNo)
  }

  content.addAdverts('GIFT_PAGE', { imgUrl: pictured('gift/adverts/home') })
  content.addAdverts('GIFT_CARD', { imgUrl: pictured('gift/faces/spring') })
  content.addAdverts('GIFT_UNCLAIMED', { imgUrl: pictured('gift/faces/heart') })
  content.addAdverts('GIFTCODE_PAY_SUCCESS', { imgUrl: pictured('gift/adverts/paid'), linkUrl: SEASON })

  content.pages.push(
    page(2701, '青禾红包', [
      head('青禾红包', '#8f1a22'),
      pictures({ imageUrl: pictured('gift/adverts/packet') }),
      block('titleTextComponent', { title: '红包当钱花', subTitle: '100 红包抵 1 元，门店和线上商城都能用' }),
      goodsRow('用红包尝鲜', 'cuIcon-present', SEASON, goodsOf('food')),
      goodsRow('用红包添置', 'cuIcon-like', SEASON, goodsOf('home')),
    ]),
  )
}

export default story
