import type { Benefit, MemberProfile } from '@/api/customers'
import { Refusal, refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'

/** What an SMS code is for. */
const REAL_NAME = '1'
const NEW_PHONE = '2'
/** A refusal that the app shows by itself. */
const NOT_CERTIFIED = 90000
const ID_NUMBER = /^\d{17}[\dX]$/i

const POINTS_FOR: Record<string, number> = { custName: 100, birthDay: 200, sex: 100, addr: 200 }

const BENEFITS: Benefit[] = [
  { groupId: '02', balance: 500, typeName: '会员积分', simpleUsageRule: '完善资料后即时到账' },
  { groupId: '01', balance: 20, typeName: '全馆代金券', simpleUsageRule: '满199元可用' },
]

/** The mall's profile, real-name authentication, and the profile that the middle platform keeps. */
const area: Area = ({ members, points, storeCoupons }) => {
  members.first.sex = '2'
  members.first.addr = '柳浪小区 3 幢 502'

  const customers = perMember(() => ({
    onFile: { custName: '', birthDay: '', sex: '', addr: '' } as MemberProfile,
    claimed: new Set<string>(),
  }))
  customers(members.first).onFile.custName = '林小禾'
  customers(members.first).claimed.add('custName')

  return {
    'PUT /mallapi/userinfo': ({ member, body }) => {
      const { nickName, sex, headimgUrl, birthday } = body as Record<string, string | undefined>
      if (!nickName || nickName.length > 20) refuse('昵称须为 1 到 20 个字')
      if (member().birthday && birthday !== member().birthday) refuse('生日不可修改')
      Object.assign(member(), { nickName, sex, headimgUrl, birthday })
    },

    'POST /mallapi/userinfo/phone': ({ member, body }) => {
      members.checkCode(String(body.phone), NEW_PHONE, body.code)
      members.changePhone(member(), String(body.phone))
    },

    'POST /mallapi/usercertified': ({ member, body }) => {
      const { phone = '', code, name, idCardNo = '' } = body as Record<string, string | undefined>
      if (!ID_NUMBER.test(idCardNo)) throw new Refusal(NOT_CERTIFIED, '姓名与身份证号不匹配，请核对后重试')
      members.checkCode(phone, REAL_NAME, code)
      member().userCertified = { country: '中国', cardType: '居民身份证', name, idCardNo }
    },

    'POST /vrm-customer-api/rest?method=vrm.customer.auth': ({ member, body }) => {
      // Asked with the member id, this returns what is about to expire.
      if (body.authType === 'C') {
        if (String(body.authKey) !== String(member().erpCid)) refuse('会员不存在')
        return { couponExpiring: 2, grade: { pointExpire: Math.min(280, points.balance(member())) } }
      }
      if (body.authKey !== member().phone) refuse('会员不存在')
      return {
        custId: member().erpCid,
        custType: member().erpCustType,
        custmbmer: customers(member()).onFile,
      }
    },

    'POST /vrm-customer-api/rest?method=vrm.customer.update': ({ member, body }) => {
      const { custId, custName, birthDay, sex, addr } = body
      if (String(custId) !== String(member().erpCid)) refuse('会员不存在')
      Object.assign(customers(member()).onFile, { custName, birthDay, sex, addr })
    },

    'POST /vrm-customer-api/rest?method=vrm.cust.activity.realtime': ({ member, body }) => {
      const { claimed } = customers(member())
      const open = Object.keys(POINTS_FOR).filter((field) => !claimed.has(field))
      if (body.act === 'BENEFIT-BASE') return open.length ? BENEFITS : []

      const fields = open.filter((field) => String(body.inviter).split(',').includes(field))
      if (!fields.length) refuse('礼品已经领取过了')
      for (const field of fields) claimed.add(field)
      points.add(
        member(),
        fields.reduce((total, field) => total + POINTS_FOR[field], 0),
        '完善资料奖励',
      )
      storeCoupons.issue(member(), { couponName: '完善资料礼 全馆代金券', amount: 20, condAmount: 199 })
      return []
    },
  }
}

export default area
