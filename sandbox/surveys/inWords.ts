/*
 * Puts the stored answers of a submission into readable question and answer pairs, in the order of
 * the survey's questions, leaving out those that isAnswer rejects.
 */
import { isAnswer } from '#contract/questions'
import type { GivenAnswer } from '#contract/WishlistEditing'
import { surveyByID } from '../data/surveys'
import type { Submission } from '../data/surveySubmissions'
import { questionsOf } from './access'

const special = new Map([
  ['notsure', 'Not sure'],
  ['noresponse', 'No response'],
])
const labels: Record<string, string[]> = { yes_no: ['No', 'Yes'], true_false: ['False', 'True'] }

/** A submission as staff read it. */
export const answersInWords = ({ SurveyID, answers }: Submission): GivenAnswer[] =>
  questionsOf(surveyByID(SurveyID)!)
    .filter(({ SurveyQuestionID }) => isAnswer(answers[SurveyQuestionID]))
    .map(({ SurveyQuestionID, Question, Type, SubOptions }) => {
      const given = [answers[SurveyQuestionID]].flat().join(', ')
      // SubOptions count from 1, so a 2 reads as the second. Several choices, joined as "2, 3",
      // are no number and stay as they are.
      return { Question, Answer: special.get(given) ?? labels[Type]?.[Number(given)] ?? SubOptions?.[Number(given) - 1] ?? given }
    })
