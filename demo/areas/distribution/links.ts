import { head, page, paragraphs, pictured, pictures } from '../../design/entries'
import type { Area } from '../../routes'

const LINKS = paragraphs(
  ['我的分销', '佣金、客户和工具', '/pages/distribution/distribution-center/index'],
  ['推广统计', '您带来的两级会员', '/pages/distribution/distribution-promotion-statistical/index'],
  ['推广名片', '把好物海报发给好友', '/pages/distribution/distribution-card/index'],
  [
    '已提现佣金',
    '每一笔到账的佣金',
    '/pages/distribution/distribution-withdrawn-commission/distribution-withdrawn-commission',
  ],
  ['提现记录', '查看进度，或修改待处理的提现', '/pages/distribution/distribution-withdraw-list/index'],
  ['提现到其他银行卡', '自己填写收款账号', '/pages/distribution/distribution-withdraw/index'],
)

/** A designed page with the ways into the affiliate pages. The store's guide leads to it. */
const links: Area = ({ content }) => {
  content.pages.push(
    page(2836, '分享赚佣金', [
      head('分享赚佣金', '#3b2d22'),
      pictures({ imageUrl: pictured('distribution/banner') }),
      ...LINKS,
    ]),
  )
}

export default links
