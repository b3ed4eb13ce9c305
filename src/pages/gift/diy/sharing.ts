import { computed, ref, watchEffect } from 'vue'
import type { Id } from '@/api/records/result'
import type { ShareParams } from '@/components/sharing/records'
import { onShareMessage, pageUrl, usePage } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { RECEIVE_GIFT } from './links'

interface SharedGift {
  transferId?: Id
  wishWord?: string
  face?: string
  /** The first gift's. */
  name?: string
  picture?: string
}

/**
 * The share card of a gift, for the page's own menu and for the share sheet. There is none while nothing can be taken.
 * `shared` runs when the page's card was sent.
 */
export function useGiftSharing(gift: () => SharedGift | undefined, shared?: (link: string) => unknown) {
  const page = usePage()
  const showShare = ref(false)
  const link = computed(() => {
    const id = gift()?.transferId
    return id ? pageUrl(RECEIVE_GIFT, { id, sharer_user_code: getUserInfo()?.userCode }) : ''
  })

  watchEffect(() => (page.shareMenu = link.value !== ''))
  onShareMessage(() => {
    const { wishWord, name = '', face, picture = '' } = gift() ?? {}
    return {
      title: wishWord || name,
      path: link.value,
      imageUrl: face ? `${face}-jpg_w360_q90` : picture,
      success: () => shared?.(link.value),
    }
  })

  const shareParams = computed<ShareParams>(() => ({
    title: gift()?.name ?? '',
    desc: '发现一个好物，推荐给你呀',
    imgUrl: gift()?.face,
    scene: link.value,
    page: link.value,
  }))

  function confirm() {
    showShare.value = link.value !== ''
  }

  return { showShare, shareParams, confirm }
}
