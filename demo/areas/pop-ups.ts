import type { NewCustomerPop } from '@/api/pop-ups'
import { refuse } from '../protocol'
import type { Area } from '../routes'
import type { DemoGoods } from '../state/goods'

const WELCOME = '31'

/** Offers what new customers get for less, at the price that they then pay. */
const welcome = (goods: DemoGoods[]): NewCustomerPop => ({
  id: WELCOME,
  name: '新客专享价',
  activityType: 1,
  skipMicropage: '/pages/micro-page/index?id=2503',
  newCustomerGoodsList: goods
    .filter(({ newCustomerGoods }) => newCustomerGoods)
    .map(({ id, picUrls, skus: [sku] }) => ({
      id: WELCOME + id,
      spuId: id,
      skuId: sku.id,
      picUrl: picUrls[0],
      stock: sku.stock,
      newPersonPrice: sku.salesPrice,
      priceOriginal: sku.marketPrice,
    })),
})

/** The data of the designed pages' pop-ups. Only the second member gets those of the tabs. */
const popUps: Area = ({ catalogue, coupons, members }) => {
  coupons.addOffer({ id: '751', name: '生日礼券50元', reduceAmount: 50, premiseAmount: 199, isShow: '0' })
  coupons.grant(members.second, '751')
  /** The birthday gift shows once, in place of the advert, which then shows at the next start. */
  const birthdays = new Set([members.second])
  const MEMBER_CODE = '2'

  return {
    'GET /mallmarket/newcustomer/pop': ({ member, query }) =>
      member() && query.id === WELCOME ? welcome(catalogue.goods) : null,

    'POST /mallmarket/newcustomeruser/add': ({ member }) => member() && true,

    'GET /mallapi/userinfo/couponNum': ({ member, query }) =>
      query.type === MEMBER_CODE || member() === members.second ? members.profile(member()).couponNum : 0,

    'GET /mallapi/distributionuser/distributionUserInitialLogin': ({ member }) => ({
      isShow: Number(member() === members.second || member() === members.third),
    }),

    'POST /vrm-customer-api/rest?method=vrm.cust.activity.bdayactivity': ({ user }) =>
      user && birthdays.delete(user) ? { totalAmount: 50 } : refuse('本月没有生日礼'),

    /** The stages of the new-person gift that a member has reached. */
    'POST /vrm-customer-api/rest?method=vrm.cust.tags.getByCust': ({ user }) => ({
      list: user ? [{ tag: user === members.first || user === members.second ? '1' : '0' }] : [],
    }),
  }
}

export default popUps
