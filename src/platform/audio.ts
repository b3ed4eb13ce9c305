/**
 * Plays one sound after the other. Phones play without a tap only through an element that a tap has started before, so
 * keep one player for sounds that follow each other.
 */
export function createPlayer({ started, stopped }: { started?: () => void; stopped?: () => void } = {}) {
  const audio = new Audio()
  audio.addEventListener('playing', () => started?.())
  for (const end of ['ended', 'error', 'pause']) audio.addEventListener(end, () => stopped?.())

  return {
    /** Plays a sound from its start, in place of the current one. */
    play(url: string) {
      // To set the same address again would begin its download anew, at each tap of somebody who waits for it.
      if (audio.getAttribute('src') === url && !audio.error) audio.currentTime = 0
      else audio.src = url
      // Rejects when the sound can't be played, or is stopped before it starts.
      audio.play().catch(() => stopped?.())
    },

    /** Stops, and lets go of the sound. */
    stop() {
      audio.pause()
      audio.removeAttribute('src')
      stopped?.()
    },
  }
}
