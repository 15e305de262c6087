import { computed, reactive, watch } from 'vue'
import { settleConditions } from '#app/Directives/PlanBuilder/edits'
import { isSame } from '#app/Services/Forms/changes'
import { lacksTeamSize, type EditedChallenge } from '#contract/ChallengeEditing'
import type { ChallengePlan } from '#contract/Challenges'
import { inOrder } from '#contract/Plan'
import { errorsOf, isValid } from '#contract/planChecks'
import { root } from '#framework/root'
import { EndDateGeneralChange, minDateOf, StartDateGeneralChange } from './schedule'

/** Nothing could be done about a plan that can't be edited. */
export const isPlanValid = ({ IsEditable, IncentivePlan }: ChallengePlan) => !IsEditable || isValid(IncentivePlan, root.RootData)

/** What is wrong with each plan that can't stay so, and its place. */
export const planFaults = ({ ChallengePlans }: EditedChallenge) =>
  ChallengePlans.flatMap((each, index) => {
    if (isPlanValid(each)) return []
    const plan = each.IncentivePlan
    const errors = plan && inOrder(plan).length ? errorsOf(plan, root.RootData) : [noActivity]
    return { index, text: `${ChallengePlans.length > 1 ? `Part ${index + 1}: ` : ''}${errors.join(' ')}` }
  })
const noActivity = 'Please select at least one activity to be included in this challenge'

/** What follows from the rest of a challenge. */
const settled = {
  StartDateGeneral: ({ ChallengePlans }: EditedChallenge) => ChallengePlans[0]?.StartDate,
  EndDateGeneral: ({ ChallengePlans }: EditedChallenge) => ChallengePlans.at(-1)?.EndDate,
  isValid: (challenge: EditedChallenge) => !lacksTeamSize(challenge),
}

const consistent = (challenge: EditedChallenge): EditedChallenge => ({
  ...challenge,
  StartDateGeneral: settled.StartDateGeneral(challenge),
  EndDateGeneral: settled.EndDateGeneral(challenge),
  isValid: settled.isValid(challenge),
})

/** Whether something was changed since `before`, apart from what follows from the rest. */
export const isEdited = (challenge?: EditedChallenge, before?: EditedChallenge) =>
  !!challenge && !!before && !isSame(challenge, consistent(before))

/** For a save that has laid edits over the `stored` challenge. */
export function settle(challenge: EditedChallenge, stored: EditedChallenge, loaded: EditedChallenge): EditedChallenge {
  for (const { ChallengePlanID: id, IncentivePlan } of challenge.ChallengePlans) {
    const planOf = ({ ChallengePlans }: EditedChallenge) => ChallengePlans.find((each) => each.ChallengePlanID === id)?.IncentivePlan
    const [now, before] = [planOf(stored), planOf(loaded)]
    if (IncentivePlan && now && before) settleConditions(IncentivePlan, now, before)
  }
  return consistent(challenge)
}

/** What comes from a template moves only as a whole, but for staff. */
export const movesAsWhole = (
  { BasedOnSteerwise, BasedOnBrivance, BasedOnTemplateID }: EditedChallenge,
  templateID: number | false | null | undefined = BasedOnTemplateID,
) => !root.ShowKestrovaAdminTools && !!(BasedOnSteerwise || BasedOnBrivance || templateID)

/** What the editor and the wizard share: the record that the panels edit, kept consistent in itself. */
export function useEditing(storedStart: () => string | undefined) {
  const editing = reactive({
    challenge: undefined as EditedChallenge | undefined,
    datepicker: computed(() => ({ minDate: storedStart() && minDateOf(storedStart(), !!root.ShowKestrovaAdminTools) })),
    isChallengeValid: (): boolean => !!editing.challenge?.ChallengePlans.every(isPlanValid),
    StartDateGeneralChange: (): void => editing.challenge && StartDateGeneralChange(editing.challenge),
    EndDateGeneralChange: (): void => editing.challenge && EndDateGeneralChange(editing.challenge),
  })

  follow('StartDateGeneral', settled.StartDateGeneral)
  follow('EndDateGeneral', settled.EndDateGeneral)
  follow('isValid', settled.isValid)
  return editing

  function follow<Name extends keyof EditedChallenge>(name: Name, valueOf: (challenge: EditedChallenge) => EditedChallenge[Name]) {
    watch([() => editing.challenge, () => editing.challenge && valueOf(editing.challenge)], () => {
      const challenge: EditedChallenge | undefined = editing.challenge
      if (challenge) challenge[name] = valueOf(challenge)
    })
  }
}
