/** What is wrong with a plan, for its editor, its hosts and the server alike. All messages are plain text. */
import type { Constants } from './Constants'
import type { RootData } from './Menu'
import { recordingLabels } from './PlanEditor'
import { conditionsOf, inOrder, sameID, type Condition, type Plan, type StoredIPAT } from './Plan'
import { earningOperatorsOf, requirementOperatorsOf } from './planFigures'
import { figureOf, isScorable } from './questions'

/** The root data will do. */
export type PlanTerms = Partial<Pick<RootData, 'Constants' | 'ActivityTypes'>> | undefined

export const hasDecimals = (number: number, most: number) => Number(number.toFixed(most)) === number

const nameOf = ({ ActivityTypeID }: StoredIPAT, terms: PlanTerms) =>
  terms?.ActivityTypes?.find((each) => each.ActivityTypeID === ActivityTypeID)?.Type ?? `Activity type ${ActivityTypeID}`
export const questionsOf = (entry: StoredIPAT) => (entry.AttestationQuestions ?? []).filter((each) => !each.IsDeleted)
const said = (...messages: unknown[]) => [...new Set(messages.filter((each) => !!each && typeof each === 'string'))] as string[]

/** What is wrong with each field of a condition. */
export function conditionFaults(condition: Condition, operators: Constants['ConditionOperator'] | undefined) {
  const { ConditionOperatorID: operator, Value, SecondaryValue, ReferenceDate } = condition
  // Days can count from the end.
  const isDays = !!operators && [operators.NoEarningsDays, operators.GracePeriodDays].includes(operator)
  function faultOf(name: string, number: number | undefined, most = Infinity) {
    if (number === undefined) return `${name} is missing.`
    if (number < 0 && !isDays) return `${name} must be 0 or more.`
    if (number > most) return `${name} can be ${most} at most.`
    if (!hasDecimals(number, 6)) return `${name} can have six decimals at most.`
  }
  return {
    Value: faultOf('The value', figureOf(Value), operator === operators?.PercentageEarning ? 1 : undefined),
    SecondaryValue:
      operator === operators?.StepEarningOverTime &&
      (figureOf(SecondaryValue) === 0 ? 'The 2nd value must be more than 0.' : faultOf('The 2nd value', figureOf(SecondaryValue))),
    ReferenceDate: !!ReferenceDate && !/^\d{4}-\d\d-\d\d/.test(ReferenceDate) && 'The reference date is not a date.',
  }
}

function entryErrors(entry: StoredIPAT, terms: PlanTerms) {
  const isAskingLimit = questionsOf(entry).some(
    ({ editAttestationQuestion, SurveyQuestion: { Type, Max } }) =>
      editAttestationQuestion && Type === 'multicheck' && figureOf(Max) === undefined,
  )
  return said(
    !entry.BaseUnitID && 'The base unit is missing.',
    entry.RequireApproval &&
      Number(entry.ApprovalGroupParentRecursiveLimit ?? 0) % 1 !== 0 &&
      'The group hierarchy limit must be a whole number.',
    entry.editAttestation && isAskingLimit && 'A multi-check question needs its maximum number of answers.',
  ).map((message) => `${nameOf(entry, terms)}: ${message}`)
}

function conditionErrors(entries: StoredIPAT[], terms: PlanTerms) {
  return entries.flatMap(conditionsOf).flatMap((condition) => {
    const faults = said(...Object.values(conditionFaults(condition, terms?.Constants?.ConditionOperator)))
    if (!faults.length) return []
    const linked = entries.filter((entry) => conditionsOf(entry).some((each) => sameID(each.ConditionID, condition.ConditionID)))
    const names = linked.length > 3 ? `${linked.length} activities` : linked.map((entry) => nameOf(entry, terms)).join(', ')
    return faults.map((fault) => `A condition of ${names}: ${fault}`)
  })
}

/** What keeps a plan from being saved. */
export function errorsOf(plan: Plan, terms: PlanTerms) {
  const entries = inOrder(plan)
  return said(
    !entries.length && 'The plan needs at least one activity.',
    !plan.BaseUnitID && 'The plan unit is missing.',
    (figureOf(plan.DollarConversionFactor) ?? -1) < 0 && 'The dollar conversion factor must be 0 or more.',
    plan.Bunches?.some((bunch) => !bunch.Title?.trim()) && 'Each bunch needs a title.',
    ...entries.flatMap((entry) => entryErrors(entry, terms)),
    ...conditionErrors(entries, terms),
  )
}

export const isValid = (plan: Plan | null | undefined, terms: PlanTerms) => !!plan && !errorsOf(plan, terms).length

/** An entry's conditions of a kind. */
const ofKind = (entry: StoredIPAT, kind: typeof earningOperatorsOf, terms: PlanTerms) =>
  conditionsOf(entry).filter((each) => terms?.Constants && kind(terms.Constants.ConditionOperator).includes(each.ConditionOperatorID))

/** What a requirement asks for are its activities that earn nothing themselves. */
const isNeverMet = (plan: Plan, { ConditionID }: Condition, terms: PlanTerms) =>
  inOrder(plan)
    .filter((entry) => conditionsOf(entry).some((each) => sameID(each.ConditionID, ConditionID)))
    .every((entry) => ofKind(entry, earningOperatorsOf, terms).length)

const waysToRecord = Object.keys(recordingLabels) as (keyof typeof recordingLabels)[]
const isRecordedWithoutUpload = (entry: StoredIPAT) => waysToRecord.some((way) => way !== 'AllowDocUploadActivity' && entry[way])

/** What is probably not meant. */
export const warningsOf = (plan: Plan, terms: PlanTerms) =>
  inOrder(plan).flatMap((entry) =>
    said(
      !conditionsOf(entry).length && 'It has no condition, so it earns nothing.',
      ofKind(entry, earningOperatorsOf, terms).length > 1 && 'It has several earning conditions, of which only the first pays.',
      ofKind(entry, requirementOperatorsOf, terms).some((each) => isNeverMet(plan, each, terms)) &&
        'Its requirement applies to no activity without an earning condition, so nothing meets it and the reward stays locked.',
      entry.RequireApproval &&
        isRecordedWithoutUpload(entry) &&
        'Only uploaded documents wait for an approval. Whatever is recorded in another way earns at once.',
      ...questionsOf(entry).map(
        ({ SurveyQuestion: asked }) =>
          ['multiple_choice', 'multicheck'].includes(asked.Type) &&
          !isScorable(asked) &&
          `“${asked.Question}” has no correct answer, so nobody can pass it.`,
      ),
    ).map((message) => `${nameOf(entry, terms)}: ${message}`),
  )
