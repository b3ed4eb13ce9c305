import { getCurrentTitle } from './titles'
import { senTrack, type Properties } from './track'

/**
 * The events of a marketing activity, whose stay begins with this call. `activity` gives its id and name, and may
 * override the page's names; each event takes further properties of its own.
 */
export function activityEvents(type: string, activity: () => Properties) {
  const enteredAt = Date.now()

  const common = () => ({
    page_name: getCurrentTitle(),
    activity_type_first: '营销活动',
    activity_type_second: type,
    ...activity(),
  })
  const onPage = () => ({ ...common(), page_level: '一级' })
  const trackParams = () => ({ ...onPage(), forward_source: getCurrentTitle() })
  const stay = () => ({ stay_duration: Math.floor((Date.now() - enteredAt) / 1000) })

  return {
    trackParams,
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
