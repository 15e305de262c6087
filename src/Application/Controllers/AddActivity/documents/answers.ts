/*
 * Finds or creates the record that holds a question's answer, and judges answers by the input type
 * of their question. A date is also held against the longest time the activity may have lasted,
 * which is why `isAccepted` takes the other questions and answers as well. A warning, unlike a
 * refusal, leaves the answer accepted.
 */
import { answerTo, chosenOption, earliestDate } from '#contract/docAnswers'
import type { DocRequirementLists, IPATDocRequirement } from '#contract/DocRequirements'
import type { DocAnswer, DocAnswerGroup } from '#contract/Documents'
import { sameID } from '#contract/Plan'
import { dayjs, readDate } from '#framework/dates'

type Answer = DocAnswer['Answer']

/** How the console writes each of several days. */
export const dayInList = 'MM/DD/YYYY'

/** The record of a question's answer; it and its group are added where they are missing. */
export function placeOfAnswer(question: IPATDocRequirement, groups: DocAnswerGroup[], blank: Answer) {
  const { PlanActivityTypeID, IPATDocRequirementID } = question
  // Looked up anew at each use, so that a group pushed below is found too, and in a reactive array
  // is reached through its proxy.
  const group = () => groups.find((each) => sameID(each.PlanActivityTypeID, PlanActivityTypeID))
  if (!group()) groups.push({ PlanActivityTypeID, Answers: [] })
  if (!answerTo(question, group())) group()!.Answers.push({ IPATDocRequirementID, Answer: blank })
  return answerTo(question, group())!
}

/** `entries` and `groups` tell how long the activity lasts, and so how early it may have begun. */
export function isAccepted(question: IPATDocRequirement, answer: Answer, entries: DocRequirementLists[], groups: DocAnswerGroup[]) {
  const { InputType, IsActivityDate, StartDate } = question.DocRequirement
  switch (InputType) {
    case 'double':
    case 'integer':
      // Zero, blank and text that is no number are refused.
      return !!Number(answer)
    case 'boolean':
      return answer === 1
    case 'option':
      return !!chosenOption(question, answer)?.Available
    case 'date': {
      const [date, start] = [readDate(String(answer)), readDate(StartDate)]
      const earliest = IsActivityDate && start && earliestDate(start, entries, groups)
      // The earliest day itself passes; without a start day there is no limit.
      return !!date && !(earliest && date.isBefore(earliest, 'day'))
    }
    case 'dates':
      // Text is read strictly, so 02/31/2023 is refused instead of rolling over into March, and a
      // blank text counts as one invalid day.
      return Array.isArray(answer)
        ? answer.every(readDate)
        : String(answer)
            .split(',')
            .every((day) => dayjs(day, dayInList, true).isValid())
    default:
      return !!String(answer).trim()
  }
}

export function warningFor({ DocRequirement: { InputType, IsActivityDuration } }: IPATDocRequirement, answer: Answer) {
  const isAhead = InputType === 'date' && !IsActivityDuration && readDate(String(answer))?.isAfter(dayjs())
  return isAhead ? 'Heads up, looks like you picked a date in the future! Are you sure that is correct?' : ''
}
