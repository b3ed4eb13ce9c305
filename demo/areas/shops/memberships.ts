import type { BrandCard, BrandMembership, BrandPointsRecord, BrandVipConfig } from '@/api/shops'
import { BOUTIQUE, brandById, brandOfShop, brandPicture, type Brand } from '../../brands'
import { dataPageOf, pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { idsAfter, inDays, perMember, sum } from '../../state/basics'
import type { Member } from '../../state/members'

interface Membership {
  id: string
  brandMemberId: string
  shopId: string
  name: string
  phone: string
  ledger: BrandPointsRecord[]
}

const WITH_MEMBERSHIP = [shops.beauty.id, shops.sport.id, BOUTIQUE]
const REFUSED_NAME = '拒绝'

const clauses = (...pairs: [title: string, text: string][]) =>
  pairs.map(([title, text]) => `<h4>${title}</h4><p style="margin: 4px 0 12px">${text}</p>`).join('')

function configOf({ id, name }: Brand): BrandVipConfig | undefined {
  if (!WITH_MEMBERSHIP.includes(id)) return undefined
  const cardNotice = clauses(
    ['一、开卡', `${name}会员卡免费开通，一个手机号限开一张，仅限本人使用。`],
    ['二、积分', '在专柜或线上店铺每消费 1 元得 1 分，退货时扣回。积分自获得之日起两年内有效。'],
  )
  return {
    logo: brandPicture('welcome', id),
    vipPic: brandPicture('card', id),
    joinPic: brandPicture('member', id),
    notJoinPic: brandPicture('join', id),
    rightsNavigatePic: brandPicture('rights-title', id),
    rightsPic: brandPicture('rights', id),
    cardNotice: id === shops.sport.id ? '' : cardNotice,
    warrantAgreement: clauses(
      ['一、授权内容', `您同意将昵称与手机号提供给${name}，用于开通会员、累计积分和发放会员权益。`],
      ['二、信息保护', '未经您的同意，品牌不会把上述信息提供给任何第三方。'],
      ['三、撤回授权', '您可以随时联系专柜或客服注销会员，注销后积分与权益同时失效。'],
    ),
  }
}

const MOVEMENTS: [description: string, point: number][] = [
  ['专柜消费 兰山云雾 明前头采', 168],
  ['积分兑换 茶点一份', -50],
  ['线上店铺消费', 59],
  ['参加周末茶会（不计积分）', 0],
]

/** Who is a member of which brand, under the name and phone that the brand holds. */
const memberships: Area = ({ members, storeCoupons }) => {
  const of = perMember<Membership[]>(() => [])
  const nextId = idsAfter(5800000000000000000n)

  function add(member: Member, fields: Omit<Membership, 'id' | 'brandMemberId'>) {
    const id = nextId()
    of(member).push({ id, brandMemberId: `M${id.slice(-6)}`, ...fields })
  }

  const find = (member: Member | undefined, brandId: unknown) =>
    member && of(member).find(({ shopId }) => shopId === brandById(brandId)?.id)

  const viewOf = ({ ledger, ...membership }: Membership) => ({
    ...membership,
    brandPoints: ledger.length ? sum(ledger, ({ point }) => Number(point)) : null,
  })

  const checkedPhone = (phone: unknown) =>
    /^1\d{10}$/.test(String(phone)) ? String(phone) : refuse('手机号有误')

  add(members.first, {
    shopId: BOUTIQUE,
    name: '林女士',
    phone: '13900139000',
    ledger: Array.from({ length: 23 }, (_, index) => {
      const [description, point] = MOVEMENTS[index % MOVEMENTS.length]
      return { description, point, transactionDateTime: inDays(-2 - 6.3 * index) }
    }),
  })

  return {
    'GET /mallapi/brandvipmember/getBrandVipMember': ({ query, user }): BrandMembership => {
      const brand = brandById(query.brandId) ?? refuse('品牌不存在')
      const membership = find(user, query.brandId)
      return {
        userInfo: user && { nickName: user.nickName, phone: user.phone },
        brandVipMember: membership ? viewOf(membership) : null,
        brandVipConfig: configOf(brand),
        brand: { name: brand.name.split(' ')[0], nameEn: brand.nameEn },
      }
    },

    'POST /mallapi/brandvipmember': ({ member, body }) => {
      const brand = brandById(body.brandId)
      if (!brand || !configOf(brand)) return refuse('该品牌暂未开通会员')
      if (find(member(), body.brandId)) refuse('您已是该品牌会员')
      add(member(), {
        shopId: brand.id,
        name: member().nickName ?? '',
        phone: checkedPhone(body.phone),
        ledger: [],
      })
      storeCoupons.issue(member(), { couponName: `${brand.name} 入会礼`, amount: 20, tenantCode: brand.id })
      return true
    },

    'PUT /mallapi/brandvipmember': ({ member, body }) => {
      const membership = find(member(), body.brandId)
      if (!membership || membership.id !== body.id || body.name === REFUSED_NAME) return false
      Object.assign(membership, { name: String(body.name), phone: checkedPhone(body.phone) })
      return true
    },

    'GET /mallapi/brandvipmember/page': ({ member, query }) => {
      const cards = of(member()).map((membership): BrandCard => {
        const { id, name } = brandOfShop(membership.shopId)!
        const pictures = { logo: brandPicture('logo', id), vipPic: brandPicture('card', id) }
        return { ...viewOf(membership), ...pictures, brandName: name }
      })
      return pageOf(cards, query)
    },

    'GET /mallapi/brandvipmember/getTransactionstHistory': ({ member, query }) =>
      dataPageOf(find(member(), query.brandId)?.ledger ?? [], query).datalist,
  }
}

export default memberships
