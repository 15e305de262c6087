import type { SurveyAnswerRow } from '#contract/Surveys'

/** The choices of a question: which of them was taken, or which were each time that it was answered. */
export interface Answered {
  options: string[]
  chosen: Set<string>
  /** Only where a question was answered several times. */
  times?: { date: string; chosen: Set<string> }[]
}

const twoWays: Record<string, [yes: string, no: string]> = { yes_no: ['Yes', 'No'], true_false: ['True', 'False'] }

/** An answer names its options in a list, or in one text. */
function chosenOf(options: string[], answer: string | string[] = []) {
  if (typeof answer !== 'string') return new Set(answer)
  return new Set(options.includes(answer) ? [answer] : options.filter((option) => answer.includes(option)))
}

/** How an answered question is shown; nothing for one whose answers are no choices. */
export function answered({ Type, Answer, AnswerOptions = [], PreviousAnswers = [] }: SurveyAnswerRow): Answered | undefined {
  const names = AnswerOptions.map(({ name }) => name)
  if (Type === 'multicheck' && PreviousAnswers.length > 1) {
    const times = PreviousAnswers.map((each) => ({ date: each.SubmissionDateTime, chosen: chosenOf(names, each.Answer) }))
    return { options: names, chosen: new Set(), times }
  }
  const ways = twoWays[Type]
  if (ways) return { options: ways, chosen: new Set(Answer === '1' ? [ways[0]] : Answer === '0' ? [ways[1]] : []) }
  if (Type === 'multiple_choice' || PreviousAnswers.length === 1) return { options: names, chosen: chosenOf(names, Answer) }
  return undefined
}
