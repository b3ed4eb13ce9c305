import { head, page, paragraphs, pictured, pictures } from '../../design/entries'
import type { Area } from '../../routes'

const TILL = 'buildcode=XL&entid=1&manaunit=01&termno=B1-006'

const LINKS = paragraphs(
  ['青禾钱包', '余额、优惠券、积分和账单', '/pages/wallet/wallet-pages/index'],
  ['认识青禾钱包', '两项权益，三分钟开通', '/pages/wallet/wallet-open/index'],
  ['我的证件', '开通钱包后可查看', '/pages/wallet/my-certificates/index'],
  ['手机号验证', '核对钱包手机号', '/pages/wallet/verification-phone/index'],
  ['添加银行卡', '绑定快捷支付的储蓄卡', '/pages/bankpay/add-bank/add-bank'],
  ['一码付管理', '解除一码付', '/pages/qrcodepay/manage/index'],
  ['一码付账单', '按月查看', '/pages/qrcodepay/pay-list/index'],
  [
    '一码付服务协议',
    '在网页中打开',
    '/pages/qrcodepay/webview/webview?url=%2Fcfshop-h5%2Fagreement%2Fwallet2.html',
  ],
  [
    '收银台请求授权',
    '扫描收银台的二维码后看到的页面',
    `/pages/pos/agreeauth?authkey=88001&${TILL}&type=${encodeURIComponent('退货')}`,
  ],
  ['收银台会员登录', '在收银台出示会员权益', `/pages/pos/loginagree?authkey=88002&${TILL}`],
)

/** A designed page with the ways into pages that no control of the app opens. The store's guide leads to it. */
const links: Area = ({ content }) => {
  content.pages.push(
    page(2814, '钱包与付款', [
      head('钱包与付款', '#3b2d22'),
      pictures({ imageUrl: pictured('wallet/adverts/credit-card') }),
      ...LINKS,
    ]),
  )
}

export default links
