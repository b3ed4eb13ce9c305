/** A page of the app. It opens only when its route stands in this table, and its file is the one of that path. */
export interface RouteSettings {
  /** As the page stack reports it, without a leading slash. */
  path: string
  /**
   * The page's name in analytics, and only there: what the user reads is the title of its `PageBar`. A page without one
   * goes by the code of the user who shared it, which reports rely on for the pages that have none.
   */
  title?: string
  /** The page is the tab of this index; a back action on it leaves the app. */
  tab?: number
  /** The pull-down gesture runs the page's refresh. */
  pullDown?: boolean
  /** How near the end of the content, in px, the page pages on. */
  reachBottom?: number
  /** False: the page itself does not scroll, its content does so in areas of its own. */
  scrolls?: boolean
  /** Colour of the status bar's text, where that is not black. */
  statusText?: 'white'
  /**
   * On a tablet an ordinary page has a large phone's sizes, in a centred column. `full-width` keeps those sizes
   * without the column (maps, web pages, goods grids); `scaled` grows with the window, as designed pages do.
   */
  layout?: 'full-width' | 'scaled'
  /** The path of the page that back leads to, wherever this one was opened. Other pages lead to the one below them. */
  backTo?: string
}

const TABLE = [
  { path: 'pages/home/index', layout: 'scaled', title: '微页面', tab: 0, pullDown: true, reachBottom: 400 },
  { path: 'pages/home/dashboard/index' },

  {
    path: 'pages/second-tab/index',
    layout: 'scaled',
    title: '微页面',
    tab: 1,
    pullDown: true,
    reachBottom: 400,
  },

  { path: 'pages/third-tab/index', layout: 'scaled', title: '逛逛', tab: 2, pullDown: true },

  { path: 'pages/shopping-cart/index', title: '购物车', tab: 3 },

  { path: 'pages/tab-personal/index', title: '个人中心', tab: 4 },

  { path: 'pages/micro-page/index', layout: 'scaled', title: '微页面', pullDown: true },

  { path: 'pages/base/search/index', title: '搜索联想页' },

  { path: 'pages/pay/index', title: '订单支付' },

  { path: 'pages/public/webview/webview', layout: 'full-width', title: '' },
  { path: 'pages/public/activity/webview', layout: 'full-width', title: '' },

  { path: 'pages/appraises/form/index', title: '评价商品' },
  { path: 'pages/appraises/list/index', title: '商品评价列表' },

  { path: 'pages/goods/goods-bygroup/index', title: '分组商品列表', pullDown: true, reachBottom: 100 },
  { path: 'pages/goods/goods-category/index', title: '商城分类', scrolls: false },
  { path: 'pages/goods/goods-list/index', title: '搜索过渡页' },
  { path: 'pages/goods/goods-code-list/index', title: '你要找的商品' },
  { path: 'pages/goods/goods-detail/index', title: '商品详情' },
  { path: 'pages/goods/sales-rank/index', title: '商品销量排行榜' },
  { path: 'pages/goods/goodsrules/goodsrules', title: '零钱规则', pullDown: true },

  { path: 'pages/order/order-detail/index', title: '订单详情' },
  { path: 'pages/order/order-logistics/index', title: '订单物流' },
  { path: 'pages/order/order-pay-result/index', title: '订单支付结果' },
  { path: 'pages/order/order-confirm/index', title: '订单确认' },
  { path: 'pages/order/order-refunds/form/index', title: '申请退款' },
  { path: 'pages/order/order-refunds/submit/index', title: '退款确认' },
  { path: 'pages/order/order-list/index', title: '订单列表', pullDown: true },
  { path: 'pages/order/order-refunds/index', title: '退换/售后', pullDown: true },

  { path: 'pages/distribution/distribution-center/index', title: '分销中心' },
  { path: 'pages/distribution/distribution-withdraw/index', title: '分销提现' },
  { path: 'pages/distribution/distribution-card/index' },
  { path: 'pages/distribution/distribution-withdraw-list/index', title: '分销提现列表' },
  { path: 'pages/distribution/distribution-withdraw-detail/index', title: '分销提现详情' },
  { path: 'pages/distribution/distribution-promotion-statistical/index', title: '分销统计' },
  { path: 'pages/distribution/distribution-order-list/index', title: '分销订单列表' },
  { path: 'pages/distribution/distribution-promotion-ranking/index', title: '分销排名' },
  {
    path: 'pages/distribution/distribution-commission-month/distribution-commission-month',
    title: '待结算佣金',
  },
  {
    path: 'pages/distribution/distribution-withdrawn-commission/distribution-withdrawn-commission',
    title: '已提现佣金',
  },
  {
    path: 'pages/distribution/distribution-commodity-center/distribution-commodity-center',
    title: '我的分销',
  },
  { path: 'pages/distribution/distribution-my-client/distribution-my-client', title: '我的客户' },
  { path: 'pages/distribution/bank-card/index', title: '银行卡' },
  { path: 'pages/distribution/my-bank-card/index', title: '我的银行卡' },
  { path: 'pages/distribution/set-password/index', title: '设置密码' },
  { path: 'pages/distribution/set-confirm-password/index', title: '确认设置密码' },
  { path: 'pages/distribution/password/index', title: '交易密码' },
  { path: 'pages/distribution/withdraw-admin/index', title: '提现管理' },
  { path: 'pages/distribution/withdraw-list/index', title: '提现列表' },
  { path: 'pages/distribution/revenue-details/index', title: '收入明细' },

  { path: 'pages/seckill/seckill-list/index', title: '秒杀列表', pullDown: true },
  { path: 'pages/seckill/seckill-detail/index', title: '秒杀详情' },

  { path: 'pages/shop/shop-goods-classify/index', title: '店铺商品分类' },
  { path: 'pages/shop/shop-cart/index', title: '购物车' },
  {
    path: 'pages/shop/shop-detail/index',
    layout: 'scaled',
    title: '店铺首页',
    pullDown: true,
    statusText: 'white',
  },
  { path: 'pages/shop/shop-list/index', title: '店铺列表' },
  { path: 'pages/shop/enter/enter', title: '加入澄枫商业' },
  { path: 'pages/shop/Myrights/Myrights', title: '店铺会员权益' },
  { path: 'pages/shop/InstructionsCard/InstructionsCard', title: '店铺会员卡' },
  { path: 'pages/shop/memberAuthorization/memberAuthorization', title: '店铺会员认证' },
  { path: 'pages/shop/point/index', title: '店铺会员积分' },
  { path: 'pages/shop/lanshanju/index', title: '兰山居' },

  { path: 'pages/article/article-list/index', title: '文章列表' },
  { path: 'pages/article/article-info/index', title: '文章详情' },

  { path: 'pages/login/index' },
  { path: 'pages/login/register' },
  { path: 'pages/login/logout' },
  { path: 'pages/login/blank' },
  { path: 'pages/login/authorization', title: '' },

  { path: 'pages/user/user-info/index', title: '用户信息' },
  { path: 'pages/user/user-hold-address/index', layout: 'full-width' },
  { path: 'pages/user/user-address/list/index', title: '用户地址' },
  { path: 'pages/user/user-address/form/index', title: '地址管理' },
  { path: 'pages/user/user-collect/index', title: '我的收藏' },
  { path: 'pages/user/user-footprint/index', title: '我的足迹' },
  { path: 'pages/user/user-integral-shop/index' },
  { path: 'pages/user/user-appraises/index', title: '我的评价' },
  { path: 'pages/user/user-points-record/index', title: '我的积分' },
  { path: 'pages/user/user-qrcode/index', title: '我的二维码' },
  { path: 'pages/user/user-authentication/index', title: '我的认证' },
  { path: 'pages/user/mycardbag/mycardbag', title: '' },

  { path: 'pages/ranking/goods-ranking/index', title: '商品排名' },

  { path: 'pages/signrecord/signrecord-info/index' },
  { path: 'pages/signrecord/signrecord-list/index' },

  { path: 'pages/coupon/coupon-user-list/index', title: '我的优惠券' },
  { path: 'pages/coupon/coupon-tiktok/index', title: '抖音对券', pullDown: true },
  { path: 'pages/coupon/coupon-shop-list/index', title: '店铺优惠券', pullDown: true },
  { path: 'pages/coupon/coupon-list/index', title: '优惠券列表', pullDown: true },
  { path: 'pages/coupon/coupon-detail/index', title: '优惠券详情', pullDown: true },
  { path: 'pages/coupon/coupon-offline-detail/index', title: '线下优惠券详情', pullDown: true },
  { path: 'pages/coupon/coupon-offline-detail-plus/index', title: '线下优惠券详情', pullDown: true },
  { path: 'pages/coupon/coupon-centre/index', title: '领券中心' },
  { path: 'pages/coupon/coupon-centre-details/index', title: '线下优惠券详情' },
  { path: 'pages/coupon/coupon-nopay-list/index', title: '' },
  { path: 'pages/coupon/coupon-nopay-details/index', title: '' },
  { path: 'pages/coupon/coupon-activation/index', title: '' },
  { path: 'pages/coupon/coupon-give/index', title: '', pullDown: true },
  { path: 'pages/coupon/coupon-give-info-load/index', title: '' },
  { path: 'pages/coupon/coupon-give-details/index', title: '', pullDown: true },
  { path: 'pages/coupon/coupon-give-receive/index', title: '' },
  { path: 'pages/coupon/coupon-give-history/index', title: '', pullDown: true },
  { path: 'pages/coupon/coupon-offline-gebraucht/index', title: '', pullDown: true },

  { path: 'pages/message/list/index', title: '', pullDown: true },
  { path: 'pages/message/typesList/index', title: '', pullDown: true },
  { path: 'pages/message/typeList/index' },

  { path: 'pages/parkinglot/parking-home/index', title: '', pullDown: true },
  { path: 'pages/parkinglot/select-store/index', title: '', pullDown: true },
  { path: 'pages/parkinglot/bind-car/bind-car', title: '' },
  { path: 'pages/parkinglot/park-coupon/park-coupon', title: '', pullDown: true },
  { path: 'pages/parkinglot/parkingrate/parkingrate', title: '', pullDown: true },
  { path: 'pages/parkinglot/eastgate/parkingrate', title: '停车缴费', pullDown: true },
  { path: 'pages/parkinglot/eastgate/pay-success', title: '停车缴费', pullDown: true },
  { path: 'pages/parkinglot/fast-fee/fast-fee', title: '', pullDown: true },
  { path: 'pages/parkinglot/fee-detail/fee-detail', title: '', pullDown: true },
  { path: 'pages/parkinglot/fee-success/fee-success', title: '', pullDown: true },
  { path: 'pages/parkinglot/charging-standard/charging-standard', title: '' },
  { path: 'pages/parkinglot/empty-carquery/empty-carquery', title: '', pullDown: true },
  { path: 'pages/parkinglot/patrol-car/index', title: '' },
  { path: 'pages/parkinglot/searchtime-park/searchtime-park', title: '' },
  { path: 'pages/parkinglot/unlicense/unlicense', title: '' },
  { path: 'pages/parkinglot/open-etc/index', title: '开启etc' },

  { path: 'pages/invoice/parkApply/index' },
  { path: 'pages/invoice/parkApply/orderList' },
  { path: 'pages/invoice/parkApply/openInvoice' },
  { path: 'pages/invoice/parkApply/applyRes' },
  { path: 'pages/invoice/parkApply/againInvoice' },
  { path: 'pages/invoice/parkApply/history', title: '', pullDown: true },
  { path: 'pages/invoice/parkApply/invoiceDetail' },
  { path: 'pages/invoice/parkApply/orderDetail' },
  { path: 'pages/invoice/invoiceCenter/index' },
  { path: 'pages/invoice/invoiceCenter/onlineOrder' },
  { path: 'pages/invoice/invoiceCenter/offlineOrder' },
  { path: 'pages/invoice/invoiceCenter/writeInvoice' },
  { path: 'pages/invoice/invoiceCenter/invoiceDesc' },
  { path: 'pages/invoice/invoiceCenter/posScan' },
  { path: 'pages/invoice/invoiceCenter/applyFinish' },
  { path: 'pages/invoice/userInvoice/index' },
  { path: 'pages/invoice/applicat/index' },
  { path: 'pages/invoice/detail/index' },

  { path: 'pages/myPrize/index', title: '我的奖品' },

  { path: 'pages/camera/index', title: '照片搜索' },
  { path: 'pages/camera/select-list', title: '历史记录' },

  { path: 'pages/backcoupon/backcoupon', title: '' },

  { path: 'pages/bankpay/add-bank/add-bank', title: '添加银行卡' },
  { path: 'pages/bankpay/add-bank/bank-list', title: '银行卡列表' },

  { path: 'pages/questionnaire/answer', title: '问卷调查' },

  { path: 'pages/common/blank-page/index' },

  { path: 'pages/customer-service/customer-service-list/index', title: '客服列表' },

  { path: 'pages/live/room-list/index', title: '直播间列表', pullDown: true },

  { path: 'pages/wallet/wallet-artificial/index', title: '人工审核' },
  { path: 'pages/wallet/wallet-open/index', title: '钱包开通方式' },
  { path: 'pages/wallet/personal-information/index', title: '钱包填写个人信息' },
  { path: 'pages/wallet/upload-bank-card/index', title: '钱包上传银行卡' },
  { path: 'pages/wallet/cust-info/index', title: '钱包客户补充个人信息' },
  { path: 'pages/wallet/verification-phone/index', title: '钱包验证手机号' },
  { path: 'pages/wallet/wallet-pages/index', title: '我的钱包', backTo: 'pages/tab-personal/index' },
  { path: 'pages/wallet/wallet-password/index', title: '钱包密码' },
  { path: 'pages/wallet/my-certificates/index', title: '我的证件' },
  { path: 'pages/wallet/my-balance/index' },
  { path: 'pages/wallet/bill/index' },
  { path: 'pages/wallet/open-success/index' },
  { path: 'pages/wallet/pay/index' },
  { path: 'pages/wallet/webview/index' },
  { path: 'pages/wallet/wallet-settings/index' },

  { path: 'pages/bargain/bargain-list/index', title: '砍价列表' },
  { path: 'pages/bargain/bargain-detail/index', title: '砍价详情' },
  { path: 'pages/bargain/bargain-user-list/index', title: '用户砍价列表', pullDown: true },
  { path: 'pages/bargain/bargin-rules/bargin-rules', title: '砍价规则' },

  { path: 'pages/business-circle/index' },

  { path: 'pages/redirect/index' },

  { path: 'pages/perfect/user-info/index' },

  { path: 'pages/customImage-preview/index' },

  { path: 'pages/memberactivity/list/index' },
  { path: 'pages/memberactivity/activityTimeList/index' },
  { path: 'pages/memberactivity/detail/index' },
  { path: 'pages/memberactivity/application/index' },
  { path: 'pages/memberactivity/application-detail/index' },
  { path: 'pages/memberactivity/my-application-list/index' },
  { path: 'pages/memberactivity/refund/index' },
  { path: 'pages/memberactivity/appraises/form/index' },
  { path: 'pages/memberactivity/appraises/list/index' },

  { path: 'pages/jielong/index', title: '青禾接龙' },

  { path: 'pages/gift/gift-card/index', title: '我的红包和礼品卡' },
  { path: 'pages/gift/my-gift-card/index', title: '我的礼品卡' },
  { path: 'pages/gift/new-card/index', title: '绑定新卡' },
  { path: 'pages/gift/payment-code/index', title: '礼品卡付款码' },
  { path: 'pages/gift/payment-code/gift-payment-code/index', title: '礼品卡付款码' },
  { path: 'pages/gift/set-password/code/index', title: '支付密码设置' },
  { path: 'pages/gift/set-password/password/index', title: '支付密码设置' },
  { path: 'pages/gift/set-password/confirm-password/index', title: '支付密码设置' },
  { path: 'pages/gift/set-password/index', title: '支付密码' },
  { path: 'pages/gift/bill-list/index', title: '礼品卡账单' },
  { path: 'pages/gift/give/index', title: '礼品卡账单' },
  { path: 'pages/gift/give/list/index', title: '赠送' },
  { path: 'pages/gift/give/receive/index', title: '领取礼品卡' },
  { path: 'pages/gift/give/record-list/index', title: '收送记录' },
  { path: 'pages/gift/give/unclaimed-list/index', title: '待领取礼品卡' },
  { path: 'pages/gift/help/index', title: '管理规定与章程' },
  { path: 'pages/gift/diy/select-theme/index', title: '更多主题' },
  { path: 'pages/gift/diy/select-prezzie/index', title: '选礼品' },
  { path: 'pages/gift/diy/select-prezzie2/index', title: '选礼品' },
  { path: 'pages/gift/diy/order-confirm/index', title: '确认订单' },
  { path: 'pages/gift/diy/gift/index', title: '赠送礼物', backTo: 'pages/order/order-list/index' },
  { path: 'pages/gift/diy/receive/index', title: '领取详情', backTo: 'pages/gift/my-gift-card/index' },
  { path: 'pages/gift/diy/my-cardface/index', title: '我的卡面' },
  { path: 'pages/gift/success/index', title: '澄枫电子礼品卡' },
  { path: 'pages/gift/diy/create-gift-card/index', title: '请选择礼品卡背景' },
  { path: 'pages/gift/diy/create-gift-card/add-widget', title: '自定义礼品卡元素' },
  { path: 'pages/gift/diy/create-gift-card/cropper-image', title: '图片裁剪' },

  { path: 'pages/power-bank/home/index', title: '澄枫充电宝' },
  { path: 'pages/power-bank/tab/index', title: '澄枫充电宝' },
  { path: 'pages/power-bank/scan/index', title: '青禾充电' },
  { path: 'pages/power-bank/detail/index', title: '订单详情' },
  { path: 'pages/power-bank/session-card/index', title: '购卡记录' },
  { path: 'pages/power-bank/deposit/index', title: '押金' },
  { path: 'pages/power-bank/coupons/index', title: '优惠券' },
  { path: 'pages/power-bank/borrow/index', title: '青禾充电' },

  { path: 'pages/paycoupon/paycoupon-sh/index' },

  { path: 'pages/qrcodepay/identification/identification', title: '澄枫商业一码付' },
  { path: 'pages/qrcodepay/manage/index', title: '一码付管理' },
  { path: 'pages/qrcodepay/pay-list/index', title: '' },
  { path: 'pages/qrcodepay/webview/webview', title: '' },
  { path: 'pages/qrcodepay/success/index' },

  { path: 'pages/sproutParadise/home/index', title: '' },
  { path: 'pages/sproutParadise/task/browseProduct', title: '' },
  { path: 'pages/sproutParadise/task/placeOrder', title: '' },
  { path: 'pages/sproutParadise/task/rewardList', title: '' },
  { path: 'pages/sproutParadise/task/offlineGuidance', title: '' },
  { path: 'pages/sproutParadise/task/codeResult', title: '' },

  { path: 'pages/activity/lottery/index', title: '大转盘' },
  { path: 'pages/activity/nineGrid/index', title: '九宫格' },
  { path: 'pages/activity/assiatance/index', title: '抽奖助力' },
  { path: 'pages/activity/mycompetition/index', title: '我的竞猜' },
  { path: 'pages/activity/my-gold-medal/index', title: '奥运会竞猜' },
  { path: 'pages/activity/iceWorld/index', title: '星湖游园' },
  { path: 'pages/activity/iceWorld/prize', title: '' },
  { path: 'pages/activity/audio-game/index', title: '' },

  { path: 'pages/pos/agreeauth' },
  { path: 'pages/pos/loginagree' },

  { path: 'pages/prepaid/pay-me/index', title: '帮我付', pullDown: true },
  { path: 'pages/prepaid/prepay/index', title: '帮我付', pullDown: true },

  { path: 'pages/storagelocker/index', title: '自助存取包' },
  { path: 'pages/storagelocker/my', title: '我的' },
  { path: 'pages/storagelocker/choice', title: '请选择寄存柜' },
  { path: 'pages/storagelocker/self-service-cabinet', title: '自选柜' },
  { path: 'pages/storagelocker/neighbourhood', title: '附近柜组' },
  { path: 'pages/storagelocker/success', title: '成功' },
  { path: 'pages/storagelocker/order', title: '我的寄存' },
  { path: 'pages/storagelocker/order-confirmation', title: '订单确认' },
  { path: 'pages/storagelocker/administrator', title: '管理员' },

  { path: 'pages/tiktok/voucher', title: '抖音兑换券' },

  { path: 'pages/jigsaw/startGames', title: '' },
  { path: 'pages/jigsaw/index', title: '' },
  { path: 'pages/jigsaw/myprizes', title: '' },

  { path: 'pages/invite/index', title: '邀请函申请表' },

  { path: 'pages/swellBrowse/swellBrowse', title: '浏览商品', reachBottom: 100 },
] as const satisfies RouteSettings[]

export const routes: readonly RouteSettings[] = TABLE

/** The path of a page, as URLs write it. */
export type Route = `/${(typeof TABLE)[number]['path']}`
