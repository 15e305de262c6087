import type { ConditionOperatorName } from '#contract/Constants'
import type { ConditionOperatorInfo } from '#contract/Plan'
import { activityImageUrl } from '../server/content'
import { constants } from './constants'

const earning = { IsEarning: true }
const timed = { CanHaveTimespan: true }
const limit = { IsLimit: true, ...timed }
const maximum = { ...limit, CanHaveReferenceDate: true }

/** In the order in which editors list them. */
const described: Record<ConditionOperatorName, [name: string, symbol: string, Partial<ConditionOperatorInfo>]> = {
  LinearEarning: ['Linear Earning', 'trending_up', earning],
  FixedEarning: ['Fixed Earning', 'paid', { ...earning, ...timed }],
  StepEarningOverTime: ['Step Earning Over Time', 'stairs', { ...earning, ...timed, CanHaveSecondaryValue: true }],
  PercentageEarning: ['Percentage Earning', 'percent', earning],
  Threshold: ['Threshold', 'flag', timed],
  MaxValue: ['Max Value', 'vertical_align_top', maximum],
  MaxValueProRatedDailyByEmployeeStart: ['Max Value, Prorated Daily', 'today', maximum],
  MaxValueProRatedMonthlyByEmployeeStart: ['Max Value, Prorated Monthly', 'calendar_month', maximum],
  MaxValueFamily: ['Family Max Value', 'family_restroom', maximum],
  MaxValueFamilyProRatedDailyByEmployeeStart: ['Family Max Value, Prorated Daily', 'group', maximum],
  MaxValueFamilyProRatedMonthlyByEmployeeStart: ['Family Max Value, Prorated Monthly', 'groups', maximum],
  MaxRecordings: ['Max Recordings', 'repeat_one', limit],
  MinRecordings: ['Min Recordings', 'vertical_align_bottom', limit],
  GracePeriodDays: ['Grace Period Days', 'hourglass_bottom', limit],
  NoEarningsDays: ['No Earnings Days', 'event_busy', limit],
  Requirement: ['Requirement', 'lock', timed],
  RequirementAtFacility: ['Requirement at a Facility', 'location_on', timed],
  RequirementAtPaidFacility: ['Requirement at a Paid Facility', 'receipt_long', timed],
  RequirementDuringFacilityActivityDuration: ['Requirement During a Membership', 'card_membership', {}],
}

export const conditionOperators = Object.entries(described).map(([key, [Name, symbol, traits]], SortOrder): ConditionOperatorInfo => ({
  ConditionOperatorID: constants.ConditionOperator[key as ConditionOperatorName],
  Name,
  ImageUrl: activityImageUrl(symbol, traits.IsEarning ? '47780f' : traits.IsLimit ? 'b3261e' : '55635a'),
  SortOrder,
  ...traits,
}))
