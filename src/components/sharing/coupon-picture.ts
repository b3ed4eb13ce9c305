import type { OfflineCoupon } from '@/api/records/coupon'
import { imgUrl } from '@/utils/pictures'

const PICTURES: Record<string, string | undefined> = {
  '01': 'discount-offline',
  '05': 'discount-offline',
  '02': 'discount-offline2',
  '03': 'discount-offline2',
  '04': 'discount-offline2',
  '06': 'discount-offline2',
  '07': 'discount-offline2',
}

/** What stands for a store coupon without a picture of its own, by its state. */
export const statePicture = ({ status = '' }: Pick<OfflineCoupon, 'status'>) =>
  PICTURES[status] && imgUrl(`coupon/${PICTURES[status]}.png`)
