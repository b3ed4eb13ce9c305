import { computed, watchEffect, type Ref } from 'vue'
import type { GiftCardItem } from '@/api/records/gift-card'
import type { ShareParams } from '@/components/sharing/records'
import { showToast } from '@/platform/dialogs'
import { onShareMessage, usePage } from '@/platform/pages'
import { receiveLink } from './launch'

/** Fills the page's own share card, and returns what the share sheet sends. Neither works before the launch. */
export function useTransferSharing(
  first: GiftCardItem | undefined,
  orderId: Ref<string>,
  blessing: Ref<string>,
) {
  const page = usePage()
  const link = computed(() => receiveLink(orderId.value))

  watchEffect(() => (page.shareMenu = Boolean(orderId.value)))
  onShareMessage(() => ({
    title: blessing.value,
    path: link.value,
    imageUrl: first?.sharePic ? `${first.sharePic}-jpg_w360_q90` : (first?.imgUrl ?? ''),
    success: () => void showToast('分享成功', { icon: 'success' }),
    fail: () => void showToast('分享失败'),
  }))

  return computed<ShareParams>(() => ({
    title: first?.cdtName ?? '',
    desc: '发现一个好物，推荐给你呀',
    imgUrl: first?.sharePic || first?.imgUrl,
    scene: link.value,
    page: link.value,
  }))
}
