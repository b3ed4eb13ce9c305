import type { Background, Spacing } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'

export interface GiftCardValue extends Spacing, Background {
  title?: string
  subtitle?: string
  /** The pay-code icon, its colour and that of its caption. */
  showQrCode?: Flag
  qrCodeColor?: string
  qrCodeTextColor?: string
  /** Text and background of the buy button. */
  btnColor?: string
  btnBgColor?: string
}

export const PLAIN_GIFT_CARD: GiftCardValue = {
  title: '我的兰山居礼品卡',
  subtitle: '美好生活值得拥有，美好生活应有尽有',
  showQrCode: '1',
  qrCodeColor: '#000000',
  qrCodeTextColor: '#000000',
  btnColor: '#FFFFFF',
  btnBgColor: '#CE151B',
  paddingTopSpacing: '10',
  paddingBottomSpacing: '10',
  paddingLeftSpacing: '10',
  paddingRightSpacing: '10',
}
