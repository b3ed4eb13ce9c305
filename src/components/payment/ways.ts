import type { Amount, Id } from '@/api/records/result'
import { BUSINESSES, type Business } from '@/app/payments/businesses'
import { appConfig } from '@/config/settings'
import { imgUrl } from '@/utils/pictures'

export const WECHAT = 1
export const ALIPAY = 2
export const TRANSFER = 4
export const FRIEND = 5

/** What the host says of the payment; the server writes its numbers as texts too. */
export interface Host {
  business: Business
  payType?: Amount | null
  orderType?: Amount | null
  bargainId?: Id | null
  islocker?: boolean
}

export interface Way {
  value: number
  text: string
  icon: string
  isOffered: (host: Host) => boolean
}

export const isEmpty = (value: Amount | null | undefined) =>
  value === null || value === undefined || value === '' || Number(value) === 0

/** Order types that companies may pay by transfer, as the server writes them. */
const TRANSFERABLE = ['0', '1', '2', '7']

const paysAtOnce = ({ payType }: Host) => isEmpty(payType) || [WECHAT, ALIPAY].includes(Number(payType))

/** The ways to pay, in the order in which they are offered. */
export const WAYS: Way[] = [
  { value: WECHAT, text: '微信支付', icon: imgUrl('live/pay/weixinzhifu.png'), isOffered: paysAtOnce },
  {
    value: ALIPAY,
    text: '支付宝支付',
    icon: appConfig.alipayIcon,
    isOffered: (host) => !host.islocker && paysAtOnce(host),
  },
  {
    value: TRANSFER,
    text: '对公转账',
    icon: imgUrl('live/pay/duigongzhuanzhang.png'),
    isOffered: ({ payType, orderType, bargainId, islocker }) =>
      !islocker &&
      (isEmpty(payType) || Number(payType) === TRANSFER) &&
      isEmpty(bargainId) &&
      TRANSFERABLE.includes(String(orderType)),
  },
  {
    value: FRIEND,
    text: '找人代付',
    icon: imgUrl('rank/pay-demand-icon.png'),
    isOffered: ({ islocker, business }) => !islocker && BUSINESSES[business].friendMayPay,
  },
]

/** What the backend calls the ways for which it makes payment data. */
export const WIRE_NAMES: Record<number, string | undefined> = {
  [WECHAT]: 'WX_APP',
  [ALIPAY]: 'ALI_APP',
  [TRANSFER]: 'TRANSFER',
}
