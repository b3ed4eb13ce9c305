import { readFileSync } from 'node:fs'
import { BACKGROUNDS, GIFTS, LETTERING, STICKERS, THEMES } from '../../card-designs'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { giftCardShop } from '../../shops'
import { idsAfter, inDays, perMember, removeFrom } from '../../state/basics'
import { SpuType } from '../../state/goods'

interface SavedFace {
  id: string
  content: string
  cardType: string
  /** The background or the saved face that it was made from. */
  cardFaceId?: string
}

const PHYSICAL_CARD = '5711'

const FONTS = {
  站酷快乐体: 'zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular',
  马善政楷书: 'ma-shan-zheng/400Regular/MaShanZheng_400Regular',
  站酷小薇体: 'zcool-xiaowei/400Regular/ZCOOLXiaoWei_400Regular',
}

const picture = (path: string) => `/pictures/gift/diy/${path}.png`

/** Cards with a face of the buyer's own: what faces are made of, the saved ones, and the gifts that they carry. */
const faces: Area = ({ catalogue, giftOrders, members: { first, second }, uploads }) => {
  const card = {
    spuType: SpuType.GiftCard,
    spuCode: 'diy',
    shopId: giftCardShop.id,
    shopName: giftCardShop.name,
  }
  catalogue.add({
    id: PHYSICAL_CARD,
    shop: 'beauty',
    name: 'DIY实体卡 自己设计卡面',
    art: 'artist-palette',
    price: 10,
    stock: 9999,
    fields: { ...card, productType: '1', picUrls: [picture('covers/card')] },
  })
  catalogue.add({
    id: '5712',
    shop: 'kids',
    name: 'DIY电子卡 做一张卡面，送一份礼',
    art: 'artist-palette',
    price: 10,
    stock: 9999,
    fields: { ...card, productType: '2', distributionMode: '', picUrls: [picture('covers/phone')] },
  })
  const gifts = GIFTS.map(([name, art, price], index) =>
    catalogue.add({
      id: String(5721 + index),
      shop: 'food',
      name,
      art,
      price,
      stock: 9999,
      fields: {
        spuType: SpuType.GiftCard,
        productType: '2',
        distributionMode: '',
        isForDiy: true,
        shopId: giftCardShop.id,
        shopName: giftCardShop.name,
        picUrls: [picture(`gifts/${art}`)],
      },
    }),
  )

  for (const file of Object.values(FONTS)) {
    uploads.set(`gift/diy/fonts/${file.split('/')[0]}.ttf`, {
      type: 'font/ttf',
      // Some megabytes each: read when the editor asks for them.
      get data() {
        return readFileSync(`node_modules/@expo-google-fonts/${file}.ttf`)
      },
    })
  }

  const nextId = idsAfter(7300)
  const saved = perMember<SavedFace[]>(() => [])
  const save = (member: typeof first, face: Omit<SavedFace, 'id'>) =>
    void saved(member).unshift({ id: nextId(), ...face })
  save(first, { content: picture('themes/7112'), cardType: '1' })
  for (const { id } of THEMES.slice(0, 11).reverse())
    save(first, { content: picture(`themes/${id}`), cardType: '2' })
  save(first, { content: picture('backgrounds/blossom'), cardType: '2', cardFaceId: '7003' })

  const faceUrl = picture('themes/7131')
  const [tea, , film, cake] = gifts.map(({ name, picUrls, skus }) => ({
    name,
    picUrl: picUrls[0],
    faceValue: skus[0].salesPrice,
  }))
  const toGroup = { faceUrl, wishWord: '这一年多谢大家', cardSendType: '1' }
  // The first gift went back unclaimed, the second waits, the third is on its way to the first member.
  giftOrders.launch(first, toGroup, [tea, film, cake], inDays(-3))
  giftOrders.launch(first, toGroup, [tea, film, cake, film], inDays(-0.1))
  giftOrders.launch(second, { ...toGroup, cardSendType: '0', wishWord: '生日快乐' }, [cake], inDays(-0.1))

  return {
    'GET /mallapi/cardFaceDiy/face-info/diy': ({ user }) =>
      BACKGROUNDS.map((background, index) => {
        const id = String(7001 + index)
        const isSaved = user && saved(user).some(({ cardFaceId }) => cardFaceId === id)
        return { id, cardImg: picture(`backgrounds/${background}`), collected: isSaved ? 1 : 0 }
      }),

    'GET /mallapi/cardFaceDiy/face-info': ({ query: { categoryId } }) => {
      const categories = [...new Set(THEMES.map(({ category }) => category))]
      const wanted = categories[Number(categoryId) - 1]
      return {
        categoryList: categories.map((categoryName, index) => ({ id: String(index + 1), categoryName })),
        cardFaceList: THEMES.filter(({ category }) => !categoryId || category === wanted).map(({ id }) => ({
          id,
          cardImg: picture(`themes/${id}`),
        })),
      }
    },

    'GET /mallapi/cardFaceDiy/card-paster': ({ query: { pasterType } }) => {
      if (pasterType === '2') {
        const fonts = Object.entries(FONTS).map(([name, file]) => ({
          name,
          fontUrl: `/pictures/gift/diy/fonts/${file.split('/')[0]}.ttf`,
        }))
        // The last one's file is gone.
        const pasterList = [...fonts, { name: '手写体', fontUrl: '/pictures/gift/diy/fonts/gone.ttf' }]
        return [{ categoryName: '字体', pasterList }]
      }
      const [room, groups] =
        pasterType === '1'
          ? [
              'lettering',
              Object.entries(LETTERING).map(([name, words]) => [name, Object.keys(words)] as const),
            ]
          : ['stickers', Object.entries(STICKERS).map(([name, list]) => [name, list.split(' ')] as const)]
      return (groups as [string, string[]][]).map(([categoryName, names]) => ({
        categoryName,
        pasterList: names.map((name) => ({ cardPasterImg: picture(`${room as string}/${name}`) })),
      }))
    },

    'POST /mallapi/cardFaceDiy/collect': ({ member, body }) => {
      const content = String(body.content ?? '')
      const cardType = String(body.cardType)
      if (!content || !['1', '2'].includes(cardType)) refuse('卡面信息有误')
      const isSame = (face: SavedFace) => face.content === content && face.cardType === cardType
      if (saved(member()).some(isSame)) refuse('该卡面已收藏')
      save(member(), { content, cardType, cardFaceId: body.cardFaceId ? String(body.cardFaceId) : undefined })
    },

    'GET /mallapi/cardFaceDiy/collect-list': ({ member, query }) =>
      pageOf(
        saved(member())
          .filter(({ cardType }) => cardType === query.cardType)
          .map(({ id, content, cardType }) => ({ id, content, cardType })),
        { current: query.current, size: query.pageSize },
      ),

    /** The id is that of the saved face. */
    'DELETE /mallapi/cardFaceDiy/cancel-collect/:id': ({ member, params: { id } }) => {
      const mine = saved(member())
      const face = mine.find((each) => each.id === id) ?? refuse('该卡面不在收藏中')
      removeFrom(mine, (other) => other === face)
    },

    'GET /mallapi/cardFaceDiy/diy-list': ({ query }) =>
      pageOf(gifts, { current: query.current, size: query.pageSize }).records.map(
        ({ id, name, picUrls, skus }) => ({
          id,
          spuId: id,
          skuId: skus[0].id,
          name,
          picUrl: picUrls[0],
          salePrice: skus[0].salesPrice.toFixed(2),
        }),
      ),

    'GET /mallapi/giftCard/substance': () => {
      const { id, skus } = catalogue.get(PHYSICAL_CARD)
      return { id, skus: skus.map((sku) => ({ id: sku.id })) }
    },

    'GET /mallapi/orderinfo/getGiftCardInfo/:orderNo': ({ member, params }) =>
      giftOrders.infoOf(member(), params.orderNo),
  }
}

export default faces
