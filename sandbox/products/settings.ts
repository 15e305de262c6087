import type { FeatureSet } from '#contract/Menu'
import type { PlanObjectID } from '#contract/Plan'
import type { GroupWithPlan } from '#contract/Products'
import { isBlank } from '#contract/rows'
import { planByID } from '../data/plans'
import { planComplaint, savePlan } from '../plans/save'
import type { Call } from '../server/answers'
import { remembered } from '../server/state'
import { isStaff } from '../server/who'
import type { GroupSettings } from '../shares/groupSettings'
import { noteChanges } from './changes'
import { AvailableBiometricForms } from './groups'

/** By the id that the editor gave a new plan: what has become of it. The same save may come again after a lost reply. */
const madeOf = remembered(() => new Map<PlanObjectID | undefined, PlanObjectID>())

/** What a save asks of a group's plan: the one that stays with it, if any, and the edited one. */
function planChange(before: FeatureSet, sent: FeatureSet, call: Call) {
  const { PlanID, Plan } = isStaff(call) ? (sent as GroupWithPlan) : ({} as GroupWithPlan)
  const isSentAgain = !!Plan && !!before.PlanID && madeOf.current.get(Plan.PlanID) === before.PlanID
  const isRemoved = PlanID !== undefined && !PlanID && !!before.PlanID && !isSentAgain
  return { isRemoved, stored: isRemoved ? undefined : planByID(before.PlanID), edited: Plan }
}

const isWholeFrom = (least: number, value: unknown) => isBlank(value) || (Number.isInteger(value) && (value as number) >= least)

/** An option that is not in effect holds no save back. */
function optionComplaints(group: FeatureSet) {
  const { AnyoneCanCreateChallengesMax, MaxAllowedActiveGoals, BiometricFormID } = group
  const limitsInvitees = group.AllowChallenges && group.AnyoneCanCreateChallenges
  const isKnownForm = !BiometricFormID || AvailableBiometricForms.some((each) => each.BiometricFormID === BiometricFormID)
  return [
    limitsInvitees && !isWholeFrom(-1, AnyoneCanCreateChallengesMax) && 'The number of invitees must be a whole number, at least -1.',
    group.AllowGoals && !isWholeFrom(0, MaxAllowedActiveGoals) && 'The maximum of active goals must be a whole number, at least 0.',
    !isKnownForm && 'There is no such biometric form.',
  ]
}

export const productSettings: GroupSettings = {
  fields: [
    'AllowBiometrics',
    'AllowChallenges',
    'AllowDiscounts',
    'AllowEvents',
    'AllowGoals',
    'AllowHealthcard',
    'AllowLearn',
    'AllowRequirements',
    'AllowSteerwise',
    'AllowSurveys',
    'AnyoneCanCreateChallenges',
    'AnyoneCanCreateChallengesMax',
    'BiometricFormID',
    'MaxAllowedActiveGoals',
  ],

  complaints(group, { before, sent, call }) {
    const { stored, edited } = planChange(before, sent, call)
    return [...optionComplaints(group), edited && planComplaint(edited, stored, call)].filter((each): each is string => !!each)
  },

  afterSave(group, { before, sent, call }) {
    // Members' screens would read an empty text as 0.
    if ((group.MaxAllowedActiveGoals as unknown) === '') group.MaxAllowedActiveGoals = null
    const { isRemoved, stored, edited } = planChange(before, sent, call)
    if (edited) {
      group.PlanID = Number(savePlan(edited, stored, call).PlanID)
      if (!stored) madeOf.current.set(edited.PlanID, group.PlanID)
    } else if (isRemoved) group.PlanID = null
    if (!group.PlanID !== !before.PlanID) group.AllowBenefit = !!group.PlanID
    noteChanges(group, before, call, edited && stored ? ['Rewards plan edited'] : [])
  },
}
