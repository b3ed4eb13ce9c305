import { faced, FACES, type Face } from '../../gift-faces'
import { pageOf } from '../../paging'
import { Refusal } from '../../protocol'
import type { Area } from '../../routes'
import { giftCardShop } from '../../shops'
import { isGiftCard, isOnSale, sortGoods, SpuType } from '../../state/goods'

const ON_SALE: [Face, number][] = [
  ['spring', 500],
  ['birthday', 200],
  ['thanks', 300],
  ['moon', 1000],
  ['child', 50],
]
const KINDS = ['实体卡', '电子卡']
const SOLD_OUT = '5707'

/** A refusal with this code reaches the page, which shows it in its own dialog. */
const HANDED_OVER = 90001

/** The cards on sale, and printed cards that wait to be bound. */
const shop: Area = ({ catalogue, giftCards, prices }) => {
  ON_SALE.flatMap(([face, price]) => KINDS.map((kind) => ({ face, price, kind }))).forEach(
    ({ face, price, kind }, index) => {
      const id = String(5701 + index)
      const isElectronic = kind === '电子卡'
      catalogue.add({
        id,
        shop: 'beauty',
        name: `${FACES[face].name} ${kind}`,
        art: FACES[face].art,
        price,
        stock: id === SOLD_OUT ? 0 : 200,
        fields: {
          spuType: SpuType.GiftCard,
          productType: isElectronic ? '2' : '1',
          shopId: giftCardShop.id,
          shopName: giftCardShop.name,
          picUrls: [`/pictures/gift/goods/${face}-${isElectronic ? 'phone' : 'box'}.png`],
          saleNum: 40 + ((index * 137) % 900),
          ...(isElectronic && { distributionMode: '' }),
        },
      })
    },
  )

  const unbound = new Map(
    ON_SALE.map(([face, value], index) => [String(660001 + index), giftCards.make(value, faced(face))]),
  )
  const bound = new Set<string>()

  return {
    'GET /mallapi/giftCard/suggest': ({ query, user }) => {
      const found = catalogue.goods
        .filter((goods) => isGiftCard(goods) && isOnSale(goods) && !goods.isForDiy)
        .filter((goods) => !query.type || String(goods.productType) === query.type)
        .filter((goods) => query.ifAvailable !== '0' || !goods.inventoryState)
      const sorted = sortGoods(found, query.columns, query.sortType === '1')
      return pageOf(sorted, query, (goods) => prices.priced(goods, user))
    },

    'GET /mallapi/giftCard/bind': ({ member, query: { cardpwd } }) => {
      const held = giftCards.of(member())
      const card = unbound.get(cardpwd)
      if (!card) throw new Refusal(HANDED_OVER, '卡密有误，请核对后重试')
      if (bound.has(cardpwd)) throw new Refusal(HANDED_OVER, '该卡已被绑定')
      bound.add(cardpwd)
      held.unshift(card)
    },
  }
}

export default shop
