import { onScopeDispose } from 'vue'
import { onAppHide, onAppShow } from '@/platform/launch'
import { onShow, onUnload } from '@/platform/pages'
import { getCurrentTitle } from './titles'
import { senTrack, type Properties } from './track'

/** How long the app has been in the background, in ms. */
let away = 0
let leftAt: number | undefined
/** A clock that stands still in the background: nobody stays on a page while the phone sleeps. */
export const timeInFront = () => (leftAt ?? Date.now()) - away
onAppHide(() => (leftAt = Date.now()))
onAppShow(() => {
  away = Date.now() - timeInFront()
  leftAt = undefined
})

/**
 * The events of a marketing activity on the current page. `activity` gives its id and name, and may override the page's
 * name and level; each event takes further properties of its own.
 */
export function activityEvents(type: string, activity: () => Properties) {
  // Read now: when the page is being left, the stack has changed already.
  const title = getCurrentTitle()
  let enteredAt = timeInFront()

  const common = () => ({
    page_name: title,
    activity_type_first: '营销活动',
    activity_type_second: type,
    ...activity(),
  })
  const onPage = () => ({ page_level: '一级', ...common() })
  const trackParams = () => ({ ...onPage(), forward_source: title })
  const stay = () => ({ stay_duration: Math.floor((timeInFront() - enteredAt) / 1000) })

  return {
    trackParams,
    /** Begins a new stay. The first one begins by itself. */
    enter() {
      enteredAt = timeInFront()
    },
    exposure: () => senTrack('ActivityGuidePopExposure', common()),
    view: (more?: Properties) => senTrack('ActivityPageView', { ...trackParams(), ...more }),
    click: (more?: Properties) => senTrack('ActivityClick', { ...onPage(), ...more }),
    prize: (more: Properties) => senTrack('ActivityResult', { ...onPage(), is_obtain_prize: true, ...more }),
    share: (more: Properties = { action_type: '分享' }) =>
      senTrack('ActivityPageShareOrCollect', { ...onPage(), ...more }),
    leave: (more?: Properties) => senTrack('ActivityPageLeave', { ...trackParams(), ...more, ...stay() }),
  }
}

export type ActivityEvents = ReturnType<typeof activityEvents>

interface Stay {
  /** "show" begins a new stay whenever the page comes on screen. Otherwise there is one, from the setup on. */
  beginOn?: 'show'
  /** Properties to add to the leave event; undefined while there is no activity to leave. */
  leaving?: () => Properties | undefined
}

/** The events of an activity that fills a page or a part of it. The leave event is sent when that closes. */
export function useActivityStay(
  type: string,
  activity: () => Properties,
  { beginOn, leaving = () => ({}) }: Stay = {},
) {
  const events = activityEvents(type, activity)
  let isInside = true
  let isViewed = false

  /** For a record that may load again: a second load is not another page view. */
  function viewOnce() {
    if (!isViewed) events.view()
    isViewed = true
  }

  function enter() {
    isInside = true
    events.enter()
  }

  function leave() {
    const more = isInside ? leaving() : undefined
    isInside = false
    if (more) events.leave(more)
  }

  if (beginOn === 'show') onShow(enter)
  // A closed page slides out before its components unmount, so the leave event doesn't wait for that.
  onUnload(leave)
  onScopeDispose(leave)

  return { ...events, enter, leave, viewOnce }
}
