import { refuse } from '../../protocol'
import type { Area, Asked } from '../../routes'
import { cash, parking } from './kinds'

const CONTENTS = [cash('团购 100 元代金券', 100), parking('团购赠 1 小时停车券', 1)]
const NOTES = '<p><b>有效期</b>：兑换后 30 天</p><p>限所选门店使用，不与其他优惠同享。</p>'

/** Vouchers of the short-video platform, exchanged at the stores that have a car park. */
const vouchers: Area = ({ parking: { carParks }, storeCoupons }) => {
  const unused = new Set(['DY20260001', 'DY20260002'])

  function check({ store }: Asked['body'], code: unknown) {
    if (!carParks.some((each) => each.store === store)) refuse('门店不存在')
    if (!unused.has(String(code))) refuse('券码无效或已兑换')
  }

  return {
    'POST /vrm-accnt-api/rest?method=vrm.coupon.checkdouyin': ({ body }) => {
      check(body, body.qrcode)
      return {
        couponNo: body.qrcode,
        couponTypeCode: 'DY100',
        couponTypeName: '88 元团 100 元代金券',
        qty: 1,
        details: CONTENTS.map(({ couponName }) => ({ typeName: couponName, detailUsageDesc: NOTES })),
      }
    },

    'POST /vrm-accnt-api/rest?method=vrm.coupon.exchangedouyin': ({ member, body }) => {
      check(body, body.couponNo)
      for (const kind of CONTENTS) storeCoupons.issue(member(), { ...kind, marketStore: String(body.store) })
      unused.delete(String(body.couponNo))
    },
  }
}

export default vouchers
