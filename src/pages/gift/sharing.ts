import { computed, ref, watchEffect } from 'vue'
import type { Id } from '@/api/records/result'
import type { ShareParams } from '@/components/sharing/records'
import type { Route } from '@/config/routes'
import { onShareMessage, pageUrl, usePage } from '@/platform/pages'
import { getUserInfo } from '@/store/user'

interface SharedGift {
  transferId?: Id
  wishWord?: string
  /** The first card's. */
  name?: string
  picture?: string
  /** Shown instead of `picture`: one that was made for sharing, or the face that the giver has designed. */
  face?: string
}

/**
 * The share card of a gift, for the page's own menu and for the share sheet. There is none while nothing can be taken.
 * `receiving` is the page on which a friend takes it. `shared` runs when the page's card was sent.
 */
export function useGiftSharing(
  receiving: Route,
  gift: () => SharedGift | undefined,
  shared?: (link: string) => unknown,
) {
  const page = usePage()
  const showShare = ref(false)
  const link = computed(() => {
    const id = gift()?.transferId
    return id ? pageUrl(receiving, { id, sharer_user_code: getUserInfo()?.userCode }) : ''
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
    imgUrl: gift()?.face || gift()?.picture,
    scene: link.value,
    page: link.value,
  }))

  function confirm() {
    showShare.value = link.value !== ''
  }

  return { showShare, shareParams, confirm }
}
