/*
 * Checks the answers sent with a report against the questions of its entries, and gives either the
 * groups to keep or one refusal text. readAnswers goes through the entries in order: it finds the
 * answer to a question, has it put into the form the server keeps, and then applies the rules on
 * dates and amounts. The first fault ends the run, so no partial result comes back. Nothing is
 * stored here; the groups are built anew in each call.
 */
import dayjs from 'dayjs'
import type { IPAT } from '#contract/AddActivity'
import { answerTo, chosenOption, earliestDate } from '#contract/docAnswers'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { DocAnswer, DocAnswerGroup } from '#contract/Documents'
import { sameID } from '#contract/Plan'
import { activityTypeByID } from '../data/activities'
import { unitByID } from '../data/units'
import { isDay } from '../tools/dates'
import { endRefusal, isTooMuch, tooMuch } from './reportRules'

/** The calendar day that the member picked, in whichever way it was sent. */
function dayOf(sent: unknown, timeZone: string) {
  const text = String(sent).trim()
  // A text ending in Z is a moment, so its day depends on the zone: 2026-03-25T02:00:00Z is still
  // 2026-03-24 in Los Angeles. The en-CA locale writes the day as year-month-day.
  if (text.endsWith('Z') && dayjs(text).isValid()) return new Date(text).toLocaleDateString('en-CA', { timeZone })
  const day = text.replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$1-$2')
  return isDay(day) ? day : undefined
}

/** An answer as the server keeps it; nothing for one that does not qualify. */
function accepted(question: IPATDocRequirement, answer: DocAnswer['Answer'], timeZone: string) {
  const given = (holds: unknown) => (holds ? answer : undefined)
  switch (question.DocRequirement.InputType) {
    case 'double':
    case 'integer':
      return given(typeof answer === 'number' && answer > 0)
    case 'boolean':
      return given(answer === 1)
    case 'option':
      return given(chosenOption(question, answer)?.Available)
    case 'date':
      return dayOf(answer, timeZone)
    case 'dates': {
      const days = (Array.isArray(answer) ? answer : String(answer).split(',')).map((each) => dayOf(each, timeZone))
      // An empty array or one unreadable day voids the whole answer.
      return days.length && days.every(isDay) ? days : undefined
    }
    default:
      return given(typeof answer === 'string' && answer.trim())
  }
}

function isTooEarly(
  { DocRequirement: { IsActivityDate, StartDate } }: IPATDocRequirement,
  day: unknown,
  entries: IPAT[],
  groups: DocAnswerGroup[],
) {
  const earliest = IsActivityDate && StartDate && earliestDate(dayjs(StartDate), entries, groups)
  return !!earliest && isDay(day) && earliest.isAfter(day, 'day')
}

/** The limits of a report by hand. */
export function exceedsLimit(
  { ActivityTypeID, BaseUnitID }: Pick<IPAT, 'ActivityTypeID' | 'BaseUnitID'>,
  { Answer, SubmittedBaseUnitID = BaseUnitID }: { Answer: unknown; SubmittedBaseUnitID?: number },
) {
  const unit = unitByID(SubmittedBaseUnitID)
  return !!unit && isTooMuch(Number(Answer), unit, unitByID(BaseUnitID)!, activityTypeByID(ActivityTypeID)!)
}

/** The answers to all that the entries ask, or why they are refused. */
export function readAnswers(entries: IPAT[], sent: DocAnswerGroup[], timeZone: string): { groups: DocAnswerGroup[] } | { refusal: string } {
  const groups: DocAnswerGroup[] = []
  for (const entry of entries) {
    const { PlanActivityTypeID, AskedIPATDocRequirements = [] } = entry
    const given = sent.find((group) => sameID(group.PlanActivityTypeID, PlanActivityTypeID))
    const Answers: DocAnswer[] = []
    for (const asked of AskedIPATDocRequirements) {
      const answer = answerTo(asked, given)
      const Answer = answer && accepted(asked, answer.Answer, timeZone)
      // A missing answer and one that doesn't qualify get the question's own message. The earliest
      // day is worked out from the groups as sent, not from those accepted so far.
      if (!Answer || isTooEarly(asked, Answer, entries, sent)) return { refusal: asked.DocRequirement.ValidationMessage }
      // One day or several, the latest decides: year-month-day sorts as text in order of time.
      const isOver = asked.DocRequirement.IsActivityDate && endRefusal(entry, [Answer].flat().map(String).sort().at(-1)!)
      if (isOver) return { refusal: isOver }
      if (asked.DocRequirement.IsActivityValue && exceedsLimit(entry, answer)) return { refusal: tooMuch }
      // The rest of the answer stays as sent, but 03/25/2026 is kept as 2026-03-25.
      Answers.push({ ...answer, Answer })
    }
    if (Answers.length) groups.push({ PlanActivityTypeID, Answers })
  }
  return { groups }
}
