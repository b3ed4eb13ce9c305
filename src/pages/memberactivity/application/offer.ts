import type { ActivityTimeSlot, Invitation, MemberActivityInfo } from '@/api/member-activities'
import type { Amount, Id } from '@/api/records/result'
import { dateFormat } from '@/utils/date'
import { listOf } from '@/utils/values'

interface ActivityDay {
  /** "YYYY-MM-DD" */
  date: string
  /** The activity to sign up for on this day. */
  id: Id
}

/** What a sign-up is for, and what it costs this member. */
export interface Offer {
  activity_id?: Id
  activity_name?: string
  registrationMethod?: Amount | null
  /** Yuan and points for one person. */
  amount?: Amount | null
  points?: Amount | null
  vipInvitationCode?: string
  activityCalendar: ActivityDay[]
  registrationPeopleOnec?: Amount | null
}

/** The days of an activity in the order of its slots, each with the id of its first slot. */
export function daysOf(slots: ActivityTimeSlot[]): ActivityDay[] {
  const days = new Map<string, ActivityDay>()
  for (const { activityDate, activityId: id } of slots) {
    const date = dateFormat(activityDate, 'yyyy-MM-dd')
    if (date && !days.has(date)) days.set(date, { date, id: id ?? '' })
  }
  return [...days.values()]
}

/** Members with an invitation code have prices of their own. */
export const offerOf = (activity: MemberActivityInfo, invitation?: Invitation | null): Offer => ({
  activity_id: activity.id,
  activity_name: activity.name,
  registrationMethod: activity.registrationMethod,
  amount: invitation ? invitation.saleRegistrationAmount : activity.registrationAmount,
  points: invitation ? invitation.saleRegistrationPoints : activity.registrationPoints,
  vipInvitationCode: invitation?.vipInvitationCode,
  activityCalendar: daysOf(listOf(activity.parameterMemberActivitySessionsList)),
  registrationPeopleOnec: activity.registrationPeopleOnec,
})
