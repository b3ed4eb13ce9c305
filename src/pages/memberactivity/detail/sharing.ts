import { shallowRef } from 'vue'
import { senTrack, type Properties } from '@/analytics/track'
import type { MemberActivityInfo } from '@/api/member-activities'
import type { ShareParams } from '@/components/sharing/records'
import { showToast } from '@/platform/dialogs'
import { onShareMessage, pageUrl } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { formatImg360 } from '@/utils/filters'
import { DETAIL } from '../links'
import { posterOf } from './poster'

/** The card for the share menu, and what the page's own share sheet offers. */
export function useSharing(activity: () => MemberActivityInfo | undefined, trackParams: () => Properties) {
  onShareMessage(() => {
    const { id, name = '', sharePicUrl, activityPicUrl = '' } = activity() ?? {}
    const user = getUserInfo()
    const sharer = user?.id ? { type: 1, sharer_user_code: user.userCode } : {}
    return {
      title: name,
      path: pageUrl(DETAIL, { id, ...sharer }),
      imageUrl: sharePicUrl ? `${sharePicUrl}-jpg_w360_q90` : activityPicUrl,
      success: () => void showToast('分享成功'),
    }
  })

  const shareParams = shallowRef<ShareParams>()

  function share(shared: MemberActivityInfo) {
    const params = { ...trackParams(), action_type: '分享' }
    senTrack('ActivityPageShareOrCollect', params)
    shareParams.value = {
      title: '发现一个好物，推荐给你呀',
      desc: shared.name,
      imgUrl: formatImg360(shared.activityPicUrl),
      scene: shared.id,
      page: DETAIL.slice(1),
      posterConfig: posterOf(shared, getUserInfo()),
      trackParams: params,
    }
  }

  return { shareParams, share }
}
