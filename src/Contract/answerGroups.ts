/** What the answers of a document's review mean: the screen adds them up by the rules by which the server credits them. */
import dayjs from 'dayjs'
import { chosenOption, earliestDate } from './docAnswers'
import type { IPATDocRequirement } from './DocRequirements'
import type { EmployeeDocAnswer, EmployeeDocAnswerGroup as Group, ReviewEntry } from './DocReview'
import { sameID } from './Plan'
import { isBlank } from './rows'

/** A question with the place of its answer. */
export interface Field {
  question: IPATDocRequirement
  answer: EmployeeDocAnswer
}

export const entryOf = (group: Group, entries: ReviewEntry[]) =>
  entries.find((each) => sameID(each.PlanActivityTypeID, group.PlanActivityTypeID))

export const isDecided = (group: Group) => group.IsCredited || typeof group.Accepted === 'boolean'

/** A single line question needs no grid, and stands among the full-width ones. */
export function questionsOf({ EnforcedIPATDocRequirements: all, LineItemQuestions }: ReviewEntry) {
  const taxes = all.filter((each) => each.DocRequirement.IsTax)
  const perLine = all.filter((each) => LineItemQuestions > 1 && each.DocRequirement.LineItem && !taxes.includes(each))
  return { fullWidth: all.filter((each) => !taxes.includes(each) && !perLine.includes(each)), perLine, taxes }
}

export const emptyAnswer = ({ IPATDocRequirementID }: IPATDocRequirement, LineNumber?: number): EmployeeDocAnswer => ({
  IPATDocRequirementID,
  Answer: null,
  LineNumber,
})

/** A group as it is laid out. An answer that it lacks is an empty one, which isn't the group's until `complete` has run. */
export function fieldsOf({ EmployeeDocAnswers: answers }: Group, entry: ReviewEntry) {
  const { fullWidth, perLine, taxes } = questionsOf(entry)
  const isTo = (question: IPATDocRequirement, answer: EmployeeDocAnswer) =>
    sameID(question.IPATDocRequirementID, answer.IPATDocRequirementID)
  const among = (questions: IPATDocRequirement[], given: EmployeeDocAnswer[], line?: number) =>
    questions.map((question): Field => ({ question, answer: given.find((each) => isTo(question, each)) ?? emptyAnswer(question, line) }))

  const byLine = new Map<number, EmployeeDocAnswer[]>()
  for (const answer of answers.filter((each) => perLine.some((question) => isTo(question, each)))) {
    const line = answer.LineNumber ?? 1
    byLine.set(line, [...(byLine.get(line) ?? []), answer])
  }
  const lines = [...byLine].sort(([one], [other]) => one - other).map(([line, given]) => among(perLine, given, line))
  return { fullWidth: among(fullWidth, answers), lines, taxes: among(taxes, answers) }
}

/** Gives the group one answer for each question and each cell, and counts its lines from 1. */
export function complete(group: Group, entry: ReviewEntry, keepsLine: (line: Field[], index: number) => boolean = () => true) {
  const { fullWidth, lines, taxes } = fieldsOf(group, entry)
  const cells = lines.filter(keepsLine).flatMap((line, index) => line.map(({ answer }) => Object.assign(answer, { LineNumber: index + 1 })))
  group.EmployeeDocAnswers = [...fullWidth.map(({ answer }) => answer), ...cells, ...taxes.map(({ answer }) => answer)]
  return group
}

export const isGiven = ({ Answer, NotInDocument }: EmployeeDocAnswer) => !!NotInDocument || !isBlank(Answer)
export const isUsed = (line: Field[]) => line.some(({ answer }) => isGiven(answer))

export const daysIn = (Answer: EmployeeDocAnswer['Answer']) => String(Answer).split(',')

/** 0, "0" and "Not in document" are answers; what its field would not take is none. */
export function isAnswered({ question: { DocRequirement }, answer: { Answer, NotInDocument } }: Field) {
  if (NotInDocument) return true
  if (!String(Answer ?? '').trim()) return false
  if (DocRequirement.IsTax) return Number.isFinite(Number(Answer))
  switch (DocRequirement.InputType) {
    case 'double':
      return Number.isFinite(Number(Answer)) && Number(Answer) >= 0
    case 'integer':
      return Number.isInteger(Number(Answer)) && Number(Answer) >= 0
    case 'date':
    case 'dates':
      return daysIn(Answer).every((day) => dayjs(day).format('YYYY-MM-DD') === day)
    default:
      return true
  }
}

/** Every question has its answer; line questions have at least one line. */
export function isComplete(group: Group, entry: ReviewEntry) {
  const { fullWidth, lines, taxes } = fieldsOf(group, entry)
  const used = lines.filter(isUsed)
  return [...fullWidth, ...used.flat(), ...taxes].every(isAnswered) && (used.length > 0 || !questionsOf(entry).perLine.length)
}

function qualifies(field: Field, group: Group, entry: ReviewEntry) {
  const { question, answer } = field
  if (answer.NotInDocument || !isAnswered(field)) return false
  switch (question.DocRequirement.InputType) {
    case 'double':
    case 'integer':
      return Number(answer.Answer) > 0
    case 'boolean':
      return String(answer.Answer) === '1'
    case 'option':
      return !!chosenOption(question, answer.Answer!)?.Available
    case 'date':
    case 'dates':
      return !isAhead(field, entry) && !daysIn(answer.Answer).some((day) => earliestFor(question, group, entry)?.isAfter(day, 'day'))
    default:
      return true
  }
}

/** What lasts may begin later. The member's day can be a day ahead of the reader's. */
function isAhead({ question: { DocRequirement }, answer: { Answer } }: Field, entry: ReviewEntry) {
  const { EnforcedIPATDocRequirements: all, ServerDate } = entry
  const tomorrow = dayjs(ServerDate).add(1, 'day')
  return (
    !!DocRequirement.IsActivityDate &&
    !all.some((each) => each.DocRequirement.IsActivityDuration) &&
    daysIn(Answer).some((day) => dayjs(day).isAfter(tomorrow, 'day'))
  )
}

function earliestFor({ DocRequirement: { IsActivityDate, StartDate } }: IPATDocRequirement, group: Group, entry: ReviewEntry) {
  if (!IsActivityDate || !StartDate) return undefined
  const Answers = group.EmployeeDocAnswers.map((each) => ({ ...each, Answer: each.Answer ?? '' }))
  const { PlanActivityTypeID, EnforcedIPATDocRequirements: IPATDocRequirements } = entry
  return earliestDate(dayjs(StartDate), [{ IPATDocRequirements }], [{ PlanActivityTypeID, Answers }])
}

/** What a group describes, as far as it is answered. `amount` is nothing for an entry that asks for none. */
export function outcomeOf(group: Group, entry: ReviewEntry) {
  const { fullWidth, lines, taxes } = fieldsOf(group, entry)
  const counts = (field: Field) => qualifies(field, group, entry)
  const counted = lines.filter((line) => line.every(counts))
  const given = [...fullWidth, ...counted.flat()].filter(({ answer }) => !answer.NotInDocument && !isBlank(answer.Answer))
  const values = given.filter(({ question }) => question.DocRequirement.IsActivityValue)
  const cents = [...values, ...taxes].map(({ answer }) => (answer.NotInDocument ? 0 : Math.round(Number(answer.Answer) * 100) || 0))
  const amount = values.length ? cents.reduce((sum, each) => sum + each) / 100 : undefined
  return {
    /** It is dated on a day that is still to come. */
    liesAhead: fullWidth.some((field) => isAhead(field, entry)),
    isAcceptable: fullWidth.filter(isAnswered).every(counts) && (!lines.length || counted.length > 0) && (amount ?? 1) > 0,
    amount,
    /** The plan asks for an amount that isn't answered. */
    lacksAmount: !values.length && entry.EnforcedIPATDocRequirements.some(({ DocRequirement }) => DocRequirement.IsActivityValue),
    /** The answers of which the amount is made, but for taxes. */
    values: values.map(({ answer }) => answer),
    BaseUnitID: values[0]?.answer.SubmittedBaseUnitID ?? entry.BaseUnitID,
    days: [...new Set(given.flatMap(({ question, answer }) => (question.DocRequirement.IsActivityDate ? daysIn(answer.Answer) : [])))],
  }
}
