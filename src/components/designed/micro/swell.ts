import { computed, nextTick, type Ref } from 'vue'
import { senTrack, type Properties } from '@/analytics/track'
import type { PageBlock } from '@/api/records/design'
import { onPullDownRefresh, onShow, usePage, type ShareCard } from '@/platform/pages'
import { EventBus } from '@/store/event-bus'

/** The page's part in the coupon inflation game: refreshing it, and sharing its invitation. */
export function useSwellGame(entries: Ref<PageBlock[]>) {
  const page = usePage()
  const hasGame = computed(() =>
    entries.value.some(({ componentName }) => componentName === 'swellComponent'),
  )
  let invitation: { card?: ShareCard; senTrackParams?: Properties } = {}

  async function refresh() {
    await nextTick()
    if (hasGame.value) EventBus.emit('divSwell', undefined, page)
  }
  onShow(refresh)
  onPullDownRefresh(refresh)

  /** The game's own card, once it has offered one. */
  function swellShare() {
    if (!hasGame.value) return undefined
    senTrack('ActivityPageShareOrCollect', { ...invitation.senTrackParams, action_type: '分享' })
    return invitation.card
  }

  const swellInvite = (card: ShareCard | undefined, senTrackParams: Properties) =>
    (invitation = { card, senTrackParams })

  return { swellInvite, swellShare }
}
