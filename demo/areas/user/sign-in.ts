import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { inDays, perMember, storeTime, timeText } from '../../state/basics'
import type { Member } from '../../state/members'

const REWARDS = [5, 5, 10, 10, 15, 20, 50].map((posts, index) => ({
  id: String(index + 1),
  name: `第${index + 1}天`,
  posts,
  sort: index + 1,
}))

const SIGN_IN = '每日签到'

/** The daily sign-in and the points statement. */
const area: Area = ({ members, points }) => {
  const records = perMember(() => ({ continuDays: 0, cumulateDays: 0, updateTime: '' }))

  function signIn(member: Member, at = storeTime()) {
    const record = records(member)
    const time = timeText(at)
    const daysSince = at.startOf('day').diff(storeTime(record.updateTime).startOf('day'), 'day')
    if (daysSince === 0) return undefined
    record.continuDays = daysSince === 1 ? (record.continuDays % REWARDS.length) + 1 : 1
    record.cumulateDays++
    record.updateTime = time
    const reward = REWARDS[record.continuDays - 1]
    points.add(member, reward.posts, SIGN_IN, { createTime: time })
    return reward
  }

  // Two full weeks and three days. What they earned has been spent, so the balance is that of the common seed.
  const { first } = members
  const balance = points.balance(first)
  for (let age = 17; age > 0; age--) signIn(first, storeTime().subtract(age, 'day'))
  points.spend(first, points.balance(first) - balance, '积分兑换 停车券', {
    createTime: inDays(-0.9),
    orderNo: '202600018842',
  })

  const ledgerOf = (member: Member) =>
    points.ledger(member).toSorted((a, b) => b.createTime.localeCompare(a.createTime))

  return {
    'GET /mallapi/signconfig/page': ({ query }) => pageOf(REWARDS, query),

    'GET /mallapi/signrecord/user': ({ member }) => (records(member()).updateTime ? records(member()) : null),

    'POST /mallapi/signrecord/user': ({ member }) => signIn(member()),

    'GET /mallapi/pointsrecord/page': ({ member, query }) =>
      pageOf(
        ledgerOf(member()).filter(({ description }) => query.recordType !== '7' || description === SIGN_IN),
        query,
      ),

    'GET /mallapi/userinfo/getUserSalePayMessage': ({ member, query }) => ({
      point: points.balance(member()),
      expireinfo: member() === first ? `您有 280 积分将于 ${storeTime().year()}年12月31日 到期` : '',
      cust_accnt_logs: pageOf(ledgerOf(member()), { current: query.page, size: query.pageSize }).records.map(
        ({ createTime, description, orderNo, amount }) => ({
          occur_date: createTime,
          memo: description,
          orderItemId: orderNo,
          amount,
        }),
      ),
    }),
  }
}

export default area
