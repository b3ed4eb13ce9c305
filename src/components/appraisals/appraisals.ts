import type { Tracking } from '@/analytics/v-track'
import type { GoodsAppraisal } from '@/api/records/goods'
import { toPage } from '@/app/navigate'
import { getUserInfo } from '@/store/user'

/** A guest has no id, and neither have some appraisals: that doesn't make the guest their author. */
export function isByUser({ userId }: GoodsAppraisal) {
  const id = getUserInfo()?.id
  return Boolean(id) && String(id) === String(userId)
}

/** Opens the follow-up form for the item that was appraised. */
export function orderAppraise({ id, orderId, orderItemId, orderItem }: GoodsAppraisal) {
  toPage('/pages/appraises/form/index', {
    query: { orderId, parentId: id, orderItemId: orderItemId || orderItem?.id || undefined },
  })
}

interface ListKind {
  /** The words before the time of the seller's reply. */
  seller: string
  picture: (index: number, pictureIndex: number) => Tracking
  followUpPicture: (index: number, pictureIndex: number) => Tracking
  followUpButton: (index: number) => Tracking
}

/** What differs between the appraisals of one goods item and the user's own. */
export const LIST_KINDS: Record<'goods' | 'own', ListKind> = {
  goods: {
    seller: '卖家',
    picture: (index) => ({
      id: `previewImage${index}`,
      name: `预览评价图片${index}`,
      content: `点击预览评价图片${index}`,
    }),
    followUpPicture: (index) => ({
      id: `previewImage${index}`,
      name: `预览追评图片${index}`,
      content: `点击预览追评图片${index}`,
    }),
    followUpButton: () => ({ id: 'orderAppraise', name: '写追评', content: '点击进入写追评页面' }),
  },
  own: {
    seller: '卖家在',
    picture: (index, pictureIndex) => ({
      id: `previewImage${index}_${pictureIndex}`,
      name: '预览评价图片',
      content: '查看评价中的商品图片',
    }),
    followUpPicture: (index, pictureIndex) => ({
      id: `previewReappraiseImage${index}_${pictureIndex}`,
      name: '预览追评图片',
      content: '查看追评中的商品图片',
    }),
    followUpButton: (index) => ({
      id: `writeReappraise${index}`,
      name: '写追评按钮',
      content: '为已评价的订单写追评',
    }),
  },
}
