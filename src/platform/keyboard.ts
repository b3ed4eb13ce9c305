import { setStyleTokens } from './system'

/**
 * For iPhones: keeps the whole app above the keyboard, with the bars at its foot. In the installed app the keyboard plug-in
 * makes the window lower; Safari lays the keyboard over the page and pushes the page up.
 */
export function watchKeyboard() {
  const view = window.visualViewport
  if (!view) return
  function fit() {
    setStyleTokens({ '--view-height': `${view!.height * view!.scale}px` })
    window.scrollTo(0, 0)
  }
  view.addEventListener('resize', fit)
  // In an app that was in the background, iOS 26 may lower the window without that event.
  new ResizeObserver(fit).observe(document.documentElement)
  // Not before the app has its new height, which takes some frames where motion is reduced.
  const showField = () => document.activeElement?.scrollIntoView({ block: 'nearest' })
  new ResizeObserver(showField).observe(document.getElementById('app')!)
}

/**
 * Reports how many px of the app lie under the keyboard, now and whenever that changes. Where the app stays above
 * it, as `watchKeyboard` sees to, that is none.
 */
export function onKeyboardHeight(listener: (height: number) => void) {
  const view = window.visualViewport
  const app = document.getElementById('app')
  const report = () => {
    const seen = view ? view.offsetTop + view.height : window.innerHeight
    listener(Math.max(0, Math.round((app?.getBoundingClientRect().bottom ?? 0) - seen)))
  }
  report()
  view?.addEventListener('resize', report)
  return () => view?.removeEventListener('resize', report)
}
