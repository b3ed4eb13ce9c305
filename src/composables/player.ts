import { onScopeDispose, ref } from 'vue'
import { createPlayer } from '@/platform/audio'
import { onHide, onShow } from '@/platform/pages'

/** A player that is silent while its page is covered or the app is away. */
export function usePlayer() {
  const isPlaying = ref(false)
  const { play, stop } = createPlayer({
    started: () => (isPlaying.value = true),
    stopped: () => (isPlaying.value = false),
  })
  let isAway = false
  onShow(() => void (isAway = false))
  onHide(() => {
    isAway = true
    stop()
  })
  onScopeDispose(stop)
  return { isPlaying, play: (url: string) => isAway || play(url), stop }
}
