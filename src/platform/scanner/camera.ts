import { onMounted, onScopeDispose, ref, type Ref } from 'vue'
import { readCode } from './read'

const LOOK_AGAIN = 200

/** Shows the rear camera in a video element while the component lives, and reports the first code that it reads. */
export function useCodeCamera(video: Ref<HTMLVideoElement | null>, found: (text: string) => void) {
  const state = ref<'starting' | 'looking' | 'absent'>('starting')
  let stream: MediaStream | undefined
  let isOver = false

  async function look(view: HTMLVideoElement) {
    stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280 } })
    if (isOver) return
    view.srcObject = stream
    await view.play()
    state.value = 'looking'
    while (!isOver) {
      const text = await readCode(view)
      if (text !== undefined && !isOver) return found(text)
      await new Promise((again) => setTimeout(again, LOOK_AGAIN))
    }
  }

  const switchOff = () => stream?.getTracks().forEach((track) => track.stop())

  onMounted(() =>
    look(video.value!)
      .catch(() => (state.value = 'absent'))
      .finally(switchOff),
  )
  onScopeDispose(() => {
    isOver = true
    switchOff()
  })

  return state
}
