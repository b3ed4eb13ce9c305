import type { NewCustomerPop, RainPop } from '@/api/pop-ups'
import { goods } from '../goods'
import { refuse } from '../protocol'
import type { Area } from '../routes'

const welcome: NewCustomerPop = {
  id: '31',
  name: '新客专享价',
  activityType: 1,
  newCustomerGoodsList: goods.slice(2, 4).map(({ id, picUrls, priceDown, skus }) => ({
    id: `31${id}`,
    spuId: id,
    skuId: skus[0].id,
    picUrl: picUrls![0],
    stock: 20,
    newPersonPrice: 19.9,
    priceOriginal: priceDown,
  })),
}

/** What the designed pages ask before they raise a pop-up. */
const popUps: Area = ({ members }) => ({
  'GET /mallmarket/newcustomer/pop': ({ member, query }) =>
    member() && query.id === welcome.id ? welcome : null,

  'GET /mallapi/userinfo/couponNum': ({ member }) => members.profile(member()).couponNum,

  'GET /mallapi/distributionuser/distributionUserInitialLogin': ({ member }) => member() && { isShow: 0 },

  'GET /mallmarket/redpacketrain/game/pop': (): RainPop => ({ isPop: false, dayDrawNum: 0 }),

  'POST /vrm-customer-api/rest?method=vrm.cust.activity.bdayactivity': () => refuse('本月没有生日礼'),
})

export default popUps
