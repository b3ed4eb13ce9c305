import { computed, watchEffect, type Ref } from 'vue'
import type { ShareParams } from '@/components/sharing/records'
import { showToast } from '@/platform/dialogs'
import { onShareMessage, usePage } from '@/platform/pages'
import { receiveLink, type GivenCards } from './launch'

/** Fills the page's own share card, and returns what the share sheet sends. Neither works before the launch. */
export function useTransferSharing(given: Ref<GivenCards | undefined>) {
  const page = usePage()
  const first = computed(() => given.value?.cards[0])
  const link = computed(() => receiveLink(given.value?.transferId ?? ''))

  watchEffect(() => (page.shareMenu = Boolean(given.value?.transferId)))
  onShareMessage(() => ({
    title: given.value?.wishWord ?? '',
    path: link.value,
    imageUrl: first.value?.sharePic ? `${first.value.sharePic}-jpg_w360_q90` : (first.value?.imgUrl ?? ''),
    success: () => void showToast('分享成功', { icon: 'success' }),
  }))

  return computed<ShareParams>(() => ({
    title: first.value?.cdtName ?? '',
    desc: '发现一个好物，推荐给你呀',
    imgUrl: first.value?.sharePic || first.value?.imgUrl,
    scene: link.value,
    page: link.value,
  }))
}
