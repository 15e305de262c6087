import { twoWays } from '#contract/questions'
import type { SurveyAnswerRow } from '#contract/Surveys'
import type { Answered } from '../Surveys/answers'

/** An answer names its options in a list, or in one text. */
function chosenOf(options: string[], answer: SurveyAnswerRow['Answer'] = []) {
  if (typeof answer !== 'string') return new Set([answer].flat().map(String))
  return new Set(options.includes(answer) ? [answer] : options.filter((option) => answer.includes(option)))
}

/** How an answered question is shown; nothing for one whose answers are no choices. */
export function answered({ Type, Answer, AnswerOptions, PreviousAnswers = [] }: SurveyAnswerRow): Answered | undefined {
  const names = AnswerOptions?.map(({ name }) => name) ?? []
  if (Type === 'multicheck' && PreviousAnswers.length > 1) {
    const times = PreviousAnswers.map((each) => ({ date: each.SubmissionDateTime, chosen: chosenOf(names, each.Answer) }))
    return { options: names, chosen: new Set(), times }
  }
  const ways = twoWays[Type]
  if (ways) return { options: ways, chosen: new Set(Answer === '1' ? [ways[0]] : Answer === '0' ? [ways[1]] : []) }
  if (Type === 'multiple_choice' || PreviousAnswers.length === 1) return { options: names, chosen: chosenOf(names, Answer) }
  return undefined
}
