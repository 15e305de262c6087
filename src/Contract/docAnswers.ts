/*
 * Finds the answer to a document question and the option it chose, and from these works out how
 * early an activity may be dated. The chosen duration moves the start back.
 */
import type { Dayjs, ManipulateType } from 'dayjs'
import type { DocRequirementLists, DocRequirementOption, IPATDocRequirement } from './DocRequirements'
import type { DocAnswer, DocAnswerGroup } from './Documents'
import { sameID } from './Plan'

export const answerTo = ({ IPATDocRequirementID }: IPATDocRequirement, group: DocAnswerGroup | undefined) =>
  group?.Answers.find((each) => sameID(each.IPATDocRequirementID, IPATDocRequirementID))

export const chosenOption = ({ IPATDocRequirementOptions }: IPATDocRequirement, answer: DocAnswer['Answer'] | undefined) =>
  IPATDocRequirementOptions?.find((each) => sameID(each.IPATDocRequirementOptionID, String(answer)))

/** An activity that lasts may begin before the start, as long as it reaches it. Nothing where there is no limit. */
export function earliestDate(start: Dayjs, entries: DocRequirementLists[], groups: DocAnswerGroup[]) {
  const duration = entries.flatMap((entry) => entry.IPATDocRequirements ?? []).find((each) => each.DocRequirement.IsActivityDuration)
  if (!duration) return start
  // Only the first group is asked for the duration.
  const chosen = chosenOption(duration, answerTo(duration, groups[0])?.Answer)
  // Until an option is chosen, all of them count, so the longest one sets the limit.
  const options = chosen ? [chosen] : (duration.IPATDocRequirementOptions ?? [])
  const dates = options.map((each) => before(start, each.DocRequirementOption))
  // Ascending order puts the earliest first; an empty list gives undefined.
  return dates.sort((one, other) => one.diff(other))[0]
}

function before(start: Dayjs, { Timespan, TimespanAmount, TimespanDivisions }: DocRequirementOption) {
  // The larger number counts, and at least 1: amount 2 with 3 divisions goes back 3 timespans.
  return Timespan
    ? start.subtract(Math.max(1, Number(TimespanAmount) || 0, Number(TimespanDivisions) || 0), Timespan as ManipulateType)
    : start
}
