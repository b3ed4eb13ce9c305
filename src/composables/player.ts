import { onScopeDispose, ref } from 'vue'
import { createPlayer } from '@/platform/audio'
import { onHide } from '@/platform/pages'

/** A player that is silent while its page is covered or the app is away. */
export function usePlayer() {
  const isPlaying = ref(false)
  const { play, stop } = createPlayer({
    started: () => (isPlaying.value = true),
    stopped: () => (isPlaying.value = false),
  })
  onHide(stop)
  onScopeDispose(stop)
  return { isPlaying, play, stop }
}
