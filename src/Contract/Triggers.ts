import type { CrudEndpoint } from './Crud'

/** One communication that the server schedules: it hangs on a record, and goes to those of its people who pass a check. */
export interface Trigger {
  /** Empty until it is saved. */
  TriggerID: number | null
  ObjectName: string
  ObjectID: number | null
  /** The window opens at `StartPoint` and its value of this date of the record, plus the seconds. It closes likewise. */
  ObjectStartDateProperty: string
  StartPoint: string
  StartPointValue: string
  StartPointModifierSeconds: number | null
  ObjectEndDateProperty: string
  EndPoint: string
  EndPointValue: string
  EndPointModifierSeconds: number | null
  /** The period by which it repeats; empty for once. */
  Timespan: string
  TriggerFunction: string
  TriggerTemplate: string
  /** The kind of people it goes to. */
  TriggerObjectName: string
  TriggerObjectPropertyCheck: string
  TriggerTitle: string
  TriggerMessage: string
  /** The activity type that an actionable notification offers. */
  TriggerActivityID: number | null
  IsCompleted: boolean
  IsDeleted: boolean
  DateAdded: string
  DateModified: string
}

/** A trigger in the list of a record's communications. */
export interface ListedTrigger extends Trigger {
  /** The window in Unix seconds, which may come as texts; it may have no end. */
  StartPointTimestamp: number | string
  EndPointTimestamp: number | string | null
  /** The repetition in words. */
  Schedule?: string
  /** How many have been sent. */
  TriggerFires: number
  /** The buttons of an actionable notification. */
  TriggerActions?: string[]
  EmailFrom?: string
  EmailSubject?: string
  EmailHTML?: string
}

declare module './endpoints' {
  interface Endpoints {
    /** A read names whose triggers it wants by its `action`; a written row by `ObjectName` and `ObjectID`. */
    'CRUD\\Triggers': CrudEndpoint<Trigger>
    'Challenges\\ChallengeCommunicationList': { params: { challengeIDLong: string }; payload: ListedTrigger[] }
    'Events\\EventCommunicationList': { params: { eventSeriesIDLong: string }; payload: ListedTrigger[] }
    'Surveys\\SurveyCommunicationList': { params: { surveyIDLong: string }; payload: ListedTrigger[] }
  }
}

/** The values that fields may have; a field without a list is free. */
export type TriggerValues = Partial<Record<keyof Trigger, readonly (string | number)[]>>

const years = ['StartOfThisYear', 'StartOfNextYear']
const challengeDates = ['StartDate', 'EndDate', 'AfterChallengeSyncByDate']
const points = ['Start', 'End', 'Percent']

export const featureSetTriggerValues = (featureSetIDs: number[]): TriggerValues => ({
  ObjectName: ['FeatureSet'],
  ObjectID: featureSetIDs,
  ObjectStartDateProperty: years,
  ObjectEndDateProperty: years,
  Timespan: ['year'],
  TriggerFunction: ['Email'],
  TriggerTemplate: ['GracePeriodReminder', 'Welcome', 'TriggerEmail'],
  TriggerObjectName: ['Individual', 'EmployeeActivityWithEmployee'],
  TriggerObjectPropertyCheck: ['HasMoreBenefitToEarnInMaxTimespan', 'HasNoBenefitEarnedForMaxTimespan', 'EndedWithinSeconds(8208000)'],
})

/** Takes the constants' `Timespans`. */
export const challengeTriggerValues = (timespans: string[]): TriggerValues => ({
  ObjectName: ['Challenge', 'ChallengePlan', 'ChallengeTemplate'],
  ObjectStartDateProperty: ['InviteDate', ...challengeDates],
  StartPoint: points,
  ObjectEndDateProperty: ['JoinByDate', ...challengeDates],
  EndPoint: points,
  Timespan: ['', ...timespans],
  TriggerFunction: [
    'Email',
    'Notification',
    'JoinChallenge',
    'Task',
    'TaskWithEmailWithNotification',
    'TaskWithEmail',
    'TaskWithNotification',
  ],
  TriggerTemplate: [
    '',
    'Challenge_Invite',
    'Challenge_LastChanceToJoin',
    'Challenge_MissingTracker',
    'Challenge_Start',
    'Challenge_Progress',
    'Challenge_End',
    'Challenge_Results',
    'Challenge_PlanStart',
    'Challenge_PlanBeforeEnd',
    'Challenge_TriggerEmail',
    'Challenge_TriggerNotification',
    'TriggerAddActivityNotification',
    'Join',
    'Start',
    'Requirement_Start',
    'Requirement_NoGapsReminder',
    'Requirement_GracePeriodReminder',
  ],
  TriggerObjectName: ['ChallengeInvitee', 'ChallengeTeamMember'],
  TriggerObjectPropertyCheck: [
    '',
    'IsNotJoinedAndChallengeReady',
    'IsMissingTrackerAndJoinedOverADayAgo',
    'ConversionOngoing',
    'ConversionAchieved',
    'ConversionFailed',
    'IndividualConversionOngoing',
    'IndividualConversionAchieved',
    'IndividualConversionFailed',
    'IndividualConversionOngoingOnTrack',
    'IndividualConversionOngoingOffTrack',
    'NextDurationGapInRange(0,259200)',
  ],
})

export const surveyTriggerValues: TriggerValues = {
  ObjectName: ['Survey'],
  ObjectStartDateProperty: ['StartDate'],
  StartPoint: ['Start'],
  ObjectEndDateProperty: ['EndDate'],
  EndPoint: ['End'],
  Timespan: [''],
  TriggerFunction: ['Task'],
  TriggerTemplate: ['Start'],
  TriggerObjectName: ['SurveyInvitee'],
  TriggerObjectPropertyCheck: ['', 'HasNotSubmitted'],
}

const everyChannel = 'In-app notification, email, and mobile-notification to all'
const channelLabels: Record<string, string> = {
  Email: 'Email to all',
  Notification: 'Mobile notification to all',
  Task: everyChannel,
  TaskWithEmailWithNotification: everyChannel,
  TaskWithEmail: 'In-app notification and email to all',
  TaskWithNotification: 'In-app notification and mobile-notification to all',
}

const peopleLabels: Record<string, string> = {
  ChallengeInvitee: 'invitees',
  EventSeriesInvitee: 'invitees',
  SurveyInvitee: 'invitees',
  ChallengeTeamMember: 'participants',
  EventOccurrenceMemberWithEventSeriesRegistrant: 'participants',
  EventSeriesRegistrant: 'registrants',
}

const checkLabels: Record<string, string> = {
  IsNotJoinedAndChallengeReady: 'who have not joined the challenge',
  IsMissingTrackerAndJoinedOverADayAgo: 'who joined the challenge at least a day ago but have not connected a tracker',
  ConversionFailed: 'who have failed the goal',
  ConversionAchieved: 'who achieved the goal',
  ConversionOngoing: 'who are still working towards the goal',
  IndividualConversionFailed: 'who have individually failed the goal',
  IndividualConversionAchieved: 'who individually achieved the goal',
  IndividualConversionOngoing: 'who are individually still working towards the goal',
  IndividualConversionOngoingOffTrack: 'who are individually still working towards the goal but are off track',
  IndividualConversionOngoingOnTrack: 'who are individually still working towards the goal and are on track',
  'NextDurationGapInRange(0,259200)': 'who have coverage ending in the next 3 days',
  IsNotRegisteredAndEventSeriesReady: 'who have not registered for the event',
  HasNotSubmitted: 'who have not submitted the survey',
}

export const isActionable = ({ TriggerTemplate }: Addressing) => TriggerTemplate === 'TriggerAddActivityNotification'

type Addressing = Pick<Trigger, 'TriggerFunction' | 'TriggerTemplate' | 'TriggerObjectName' | 'TriggerObjectPropertyCheck'>

/** How it goes to whom, as in "Email to all invitees who have not joined the challenge". */
export function triggerHeading(trigger: Addressing) {
  const { TriggerFunction, TriggerObjectName, TriggerObjectPropertyCheck } = trigger
  const channel =
    TriggerFunction === 'Notification' && isActionable(trigger) ? 'Mobile notification (actionable) to all' : channelLabels[TriggerFunction]
  // Stored checks have their parameters with and without blanks.
  const check = checkLabels[TriggerObjectPropertyCheck?.replaceAll(' ', '')]
  return [channel, peopleLabels[TriggerObjectName], check].filter(Boolean).join(' ')
}
