/** What the editors of surveys and attestations do with a question's options. */
import { twoWays } from '#contract/questions'
import type { AnswerOption, Question } from '#contract/Surveys'

export const hasOwnAnswers = ({ Type }: Pick<Question, 'Type'>) => Type === 'multiple_choice' || Type === 'multicheck'

/** Whether members choose among its options. One of another type may still hold those of the type that it had. */
export const hasOptions = (question: Pick<Question, 'Type'>) => hasOwnAnswers(question) || !!twoWays[question.Type]

/** The options that a question of its type starts with, if that has any. */
export const usualOptions = (question: Question): AnswerOption[] | null =>
  (hasOwnAnswers(question) ? ['Answer', 'Another Answer'] : twoWays[question.Type])?.map((name) => ({ name })) ?? null

export function addAnswer(question: Question) {
  question.AnswerOptions = [...(question.AnswerOptions ?? []), { name: '' }]
}

/** By its place, since two options may read the same. */
export function removeAnswer(question: Question, index: number) {
  question.AnswerOptions?.splice(index, 1)
}
