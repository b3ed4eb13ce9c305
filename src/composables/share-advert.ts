import { advertisementinfo, type Advert, type Placement } from '@/api/adverts'
import { unwrap } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { onShareMessage, withQuery } from '@/platform/pages'
import { getUserInfo, type UserInfo } from '@/store/user'
import { useLoader } from './loader'

/** The card that a share advert describes. Its path names the user who shares it. */
export function shareCardOf({ name = '', linkUrl, imgUrl }: Advert = {}, { id, userCode }: UserInfo = {}) {
  const sharer = userCode ? { type: 1, sharer_user_code: userCode } : {}
  return {
    title: name,
    path: linkUrl ? withQuery(linkUrl, { userId: id || undefined, ...sharer }) : '',
    imageUrl: imgUrl ? `${imgUrl}-jpg_w360_q90` : '',
  }
}

/** Lets the page be shared with the advert of a placement, and returns the advert. */
export function useShareAdvert(bigClass: Placement) {
  const shareUser = useLoader(() => unwrap(advertisementinfo({ bigClass })))

  onShareMessage(() => ({
    ...shareCardOf(shareUser.data, getUserInfo()),
    success: () => void showToast('分享成功', { icon: 'success' }),
  }))
  return shareUser
}
