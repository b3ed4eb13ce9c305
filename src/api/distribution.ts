import { segment } from './parts'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* What affiliates earn by sharing, and how they get it paid out */

type Page<Entry> = Records<Entry> | null

/** Codes and flags that come as number or text. */
type Code = number | string

/** What others see of an affiliate. */
interface PersonInfo {
  headimgUrl?: string | null
  nickName?: string | null
}

/** The affiliate's commission in sums. */
export interface DistributionUser {
  commissionNoWithdrawable?: Amount
  commissionNoSettlement?: Amount
  /** What this month's orders are expected to earn. */
  commissionMonthtEstimate?: Amount
  commissionTotal?: Amount
  commissionWithdrawal?: Amount
  commissionWithDrawabling?: Amount
  /** A withdrawal account is bound. */
  showBankCard?: boolean | Code
  /** The transaction password is set. */
  showPassWord?: boolean | Code
}

/** Nothing for a user who is no affiliate. */
export const distributionuser = () => request<DistributionUser | null>('/mallapi/distributionuser', 'get')

export interface DistributionConfig {
  /** Who makes an affiliate: 1 the mall's staff, 2 a friend's first order, 3 having spent `fullAmount`. */
  distributionModel?: Code
  fullAmount?: Amount
}

export const distributionConfig = () =>
  request<DistributionConfig | null>('/mallapi/distributionconfig', 'get')

/** What the user has spent in the mall. */
export const userRecord = () => request<{ totalAmount?: Amount } | null>('/mallapi/userrecord', 'get')

/** Turnover, orders and buyers: in all, and in one period, each with how it compares with the period before. */
export interface DistributionData {
  transactionAmountTotal?: Amount
  orderNumTotal?: Amount
  numTotal?: Amount
  transactionAmount?: Amount
  orderNum?: Amount
  num?: Amount
  /** Stands before each trend: "较昨日". */
  compareName?: string
  amountCompareStatus?: string
  orderCompareStatus?: string
  numCompareStatus?: string
}

/** Today, yesterday, the last 7 and the last 30 days. */
export type Period = '1' | '0' | '2' | '3'

export const getDistributionData = (query: { type?: Period } = {}) =>
  request<DistributionData | null>('/mallapi/distributionuser/distributionData', 'get', query)

/* Orders and customers */

/** What one line of an order earns. It has no id, and the lines of an order share its number. */
export interface CommissionLine {
  orderNo?: string
  /** "0" none, "1" refunded, "2" partly refunded. */
  refountStatus?: Code
  spuName?: string
  quantity?: Amount
  createTime?: string
  paymentPrice?: Amount
  /** The line's commission, in every list. */
  commissionNoSettlement?: Amount
}

const ORDERS = '/mallapi/distributionorder'

const commissionLines =
  (list: string) =>
  (query: PageQuery = {}) =>
    requestApi<Page<CommissionLine>>(`${ORDERS}/${list}`, 'get', query)

export const getCommissionNoSettlementList = commissionLines('getCommissionNoSettlementList')
export const getCommissionMonthtEstimateList = commissionLines('getCommissionMonthtEstimateList')
/** Despite its path, the lines whose commission can be withdrawn. */
export const getWithdrawableList = commissionLines('getCommissionNoWithdrawableList')

/** The commission that becomes withdrawable in a month. */
export interface WithdrawalPlanMonth {
  month?: string
  monthlyCommission?: Amount
}

export const withdrawalPlanPage = (query: PageQuery = {}) =>
  request<Page<WithdrawalPlanMonth>>(`${ORDERS}/withdrawalPlanPage`, 'get', query)

export interface DistributionOrder {
  userInfo?: PersonInfo | null
  /** "1" frozen, "2" unfrozen. */
  commissionStatus?: Code
  commission?: Amount
  orderInfo?: { orderNo?: string } | null
  createTime?: string
  spuNameSpecInfo?: string
  quantity?: Amount
  salesPrice?: Amount
  totalAmount?: Amount
}

export const distributionorderPage = (query: PageQuery & { orderId?: string; userId?: Id }) =>
  request<Page<DistributionOrder>>(`${ORDERS}/page`, 'get', query)

export interface AffiliateCustomer extends PersonInfo {
  customerId: Id
  sumSalePrice?: Amount
  sumQuantity?: Amount
  sumCommission?: Amount
}

export const distributionCustom = (query: PageQuery) =>
  requestApi<Page<AffiliateCustomer>>('/mallapi/distributionuser/distributionCustom', 'get', query)

/* Goods */

export type AffiliateGoodsQuery = PageQuery & { categorySecond?: Id; type?: number }

/** The goods on which affiliates earn a commission. */
export const distributionpage = (query: AffiliateGoodsQuery) =>
  request<Page<GoodsSpu>>('/mallapi/distribution/page', 'get', query)

/** The affiliate's own goods: those that their customers have bought. */
export const distributionorderitempage = (query: AffiliateGoodsQuery) =>
  requestApi<Page<GoodsSpu>>('/mallapi/distributionorderitem/page', 'get', query)

type CategoryTabs = { id: Id; name?: string }[] | null

/** The categories to filter `distributionpage` by. */
export const redesCategorySecond = () =>
  requestApi<CategoryTabs>('/mallapi/distribution/redesCategorySecond', 'get')
/** The categories to filter `distributionorderitempage` by. */
export const myCategorySecond = () =>
  requestApi<CategoryTabs>('/mallapi/distribution/myCategorySecond', 'get')

/* Affiliates and the people whom they have invited */

/** The affiliates, those with the highest commission first. */
export const distributionuserPage = (query: PageQuery) =>
  request<Page<{ userId: Id; userInfo?: PersonInfo | null; commissionTotal?: Amount }>>(
    '/mallapi/distributionuser/page',
    'get',
    query,
  )

export interface PromotedPerson extends PersonInfo {
  id: Id
  /** Empty when the person is no affiliate. */
  distributionUser?: object | null
}

/** The people whom the affiliate has invited (level 1), or whom those have invited (level 2). */
export const distributionPromotionPage = (query: PageQuery & { level: 1 | 2; nickName?: string }) =>
  request<Page<PromotedPerson>>('/mallapi/userinfo/page', 'get', query)

/* The account that commission is paid to */

export interface UserWithdrawBankAccount {
  id: Id
  bankCardNo?: string
  bankName?: string
  /** The bank's review: "0" running, "1" passed, "2" refused. */
  examineStatus?: Code
  /** The transaction password is set. */
  existsPassWord?: boolean | Code
}

const ACCOUNT = '/mallapi/userwithdrawbankaccount'

/** Nothing, or the text "null", while none is bound. */
export const getUserWithdrawBankAccount = (options?: RequestOptions) =>
  requestApi<UserWithdrawBankAccount | 'null' | '' | null>(
    `${ACCOUNT}/getUserWithdrawBankAccount`,
    'get',
    undefined,
    options,
  )

export const saveUserWithdrawBankAccount = (data: {
  userName?: string
  cardId?: string
  phone?: string
  code?: string
  bankCardNo?: string
}) => requestApi<UserWithdrawBankAccount | null>(`${ACCOUNT}/saveOrUpdateWithdrawBankAccount`, 'post', data)

/** The bank may refuse although the call succeeds: then there is a message. */
export const deleteWithdrawbankaccount = (id: Id) => requestApi(`${ACCOUNT}/${segment(id)}`, 'delete')

/* Withdrawals */

export interface WithdrawSummary {
  commissionTotalAmount?: Amount
  /** The least that one withdrawal may ask for. */
  commissionMinAmount?: Amount
  /** The latest withdrawal: "0" running, "1" paid, "2" failed. Empty when there is none to report. */
  userWithdrawStatus?: Code | null
  applyAmount?: Amount
  reason?: string
  userWithdrawBankAccount?: { bankCardNo?: string; bankName?: string } | null
}

/** How much can be withdrawn, and how the latest withdrawal went. */
export const getBankDistributionTotalAmount = () =>
  requestApi<WithdrawSummary | null>(`${ACCOUNT}/getBankDistributionTotalAmount`, 'get')

export interface UserWithdrawRecord {
  id: Id
  bankName?: string
  bankCardNo?: string
  withdrawalTime?: string
  applyAmount?: Amount
  /** The account as it was typed: name and card number. */
  paymentDetail?: string
  createTime?: string
  /** The same codes as in `userWithdrawStatus`. */
  status?: Code
  paymentMethod?: Code
  withdrawType?: Code
  remarks?: string
  verifyDetail?: string
}

/** What is applied for. Without `paymentDetail` the money goes to the bound account. */
export interface WithdrawalForm {
  withdrawType: '1'
  applyAmount: Amount
  paymentDetail?: string
  bankName?: string
  remarks?: string
}

const WITHDRAWALS = '/mallapi/userwithdrawrecord'

export const userwithdrawRecordPage = (query: PageQuery & { userWithdrawStatus?: string } = {}) =>
  requestApi<Page<UserWithdrawRecord>>(`${WITHDRAWALS}/page`, 'get', query)

export const userwithdrawRecord = (id: Id) =>
  request<UserWithdrawRecord | null>(`${WITHDRAWALS}/${segment(id)}`, 'get')

/** Applies for a withdrawal. */
export const userwithdrawRecordSave = (data: WithdrawalForm) => requestApi(WITHDRAWALS, 'post', data)

export const userwithdrawRecordUpdate = (data: WithdrawalForm & { id: Id }) =>
  requestApi(WITHDRAWALS, 'put', data)
