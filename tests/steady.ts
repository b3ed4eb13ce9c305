import type { Page } from 'playwright-core'

declare global {
  interface Window {
    moved: string[]
  }
}

/**
 * Runs in the browser. Collects the controls that were in sight and then stood elsewhere, because something came above
 * or beside them. Layout counts, not transforms: a slide that moves is no fault.
 */
export function watchControls() {
  const CONTROLS = 'a, button, input, [role=link], [role=button], [role=tab]'
  /** Px that nobody notices. */
  const SLACK = 4

  function placeOf(control: HTMLElement) {
    let [left, top] = [0, 0]
    for (let box: Element | null = control; box instanceof HTMLElement; box = box.offsetParent) {
      left += box.offsetLeft - (box === control ? 0 : box.scrollLeft)
      top += box.offsetTop - (box === control ? 0 : box.scrollTop)
    }
    return { left, top }
  }

  const isInSight = (control: HTMLElement) => {
    const { top, bottom, height } = control.getBoundingClientRect()
    return (
      height > 0 &&
      bottom > 0 &&
      top < innerHeight &&
      control.checkVisibility({ visibilityProperty: true, opacityProperty: true })
    )
  }

  window.moved = []
  let before = new Map<HTMLElement, ReturnType<typeof placeOf>>()

  function look() {
    const controls = [...document.querySelectorAll<HTMLElement>(`.page-view.on-top :is(${CONTROLS})`)]
    const now = new Map(controls.filter(isInSight).map((control) => [control, placeOf(control)]))
    for (const [control, { left, top }] of now) {
      const was = before.get(control)
      const by = was && Math.round(Math.max(Math.abs(left - was.left), Math.abs(top - was.top)))
      if (by && by > SLACK)
        window.moved.push(`${control.ariaLabel ?? control.innerText}: ${by} px`.replace(/\s+/g, ' '))
    }
    before = now
    requestAnimationFrame(look)
  }
  requestAnimationFrame(look)
}

/** The controls that have moved since the page was opened with `watchControls`. */
export const movedControls = (page: Page) => page.evaluate(() => window.moved)
