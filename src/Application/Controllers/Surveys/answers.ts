import { isSpecial, twoWays } from '#contract/questions'
import type { SurveyAnswerRow } from '#contract/Surveys'
import { specialLabel } from '#app/Directives/SurveyPage/choices'

/** The choices of a question: which of them was taken, or which were each time that it was answered. */
export interface Answered {
  options: string[]
  chosen: Set<string>
  /** Only where a question was answered several times. */
  times?: { date: string; chosen: Set<string> }[]
}

const namesIn = (answer: SurveyAnswerRow['Answer']) => new Set([answer ?? []].flat().map(String))
const alone = (line: string): Answered => ({ options: [line], chosen: new Set([line]) })
const oneOf = (options: string[], index: number): Answered => ({ options, chosen: new Set(options.filter((_, each) => each === index)) })

/** How the results show an answer that has no chart. An option is marked by its exact name alone. */
export function resultOf({ Type, Answer = '', AnswerOptions, SubOptions, PreviousAnswers = [] }: SurveyAnswerRow): Answered {
  const options = AnswerOptions?.map(({ name }) => name) ?? []
  if (isSpecial(Answer)) return alone(specialLabel(Answer))
  if (Type === 'multicheck' && PreviousAnswers.length > 1) {
    return {
      options,
      chosen: new Set(),
      times: PreviousAnswers.map((each) => ({ date: each.SubmissionDateTime, chosen: namesIn(each.Answer) })),
    }
  }
  if (Type === 'fivescale') return oneOf(SubOptions ?? [], Number(Answer) - 1)
  if (['minmax', 'text', 'dateselect', 'datepicker', 'tenscale'].includes(Type)) return alone(String(Answer))
  const ways = twoWays[Type]
  if (ways) return oneOf(ways, ['1', '0'].indexOf(String(Answer)))
  return options.length || Type === 'image' ? { options, chosen: namesIn(Answer) } : alone(String(Answer))
}
