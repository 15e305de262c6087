/*
 * Looks up the questions of surveys whose Type is 'myhealth' for use in criteria, reads a member's
 * latest answer to a question, and lists the questions that can be offered. The lookup also
 * reaches deleted surveys and removed questions, so that stored criteria stay readable, while the
 * offered list leaves both out. Surveys are read anew at each call.
 */
import type { AssessmentQuestion } from '#contract/Criteria'
import type { Individual } from '#contract/Menu'
import { isAnswer, isSpecial, optionsOf, twoWays } from '#contract/questions'
import { surveyByID, surveys, type StoredQuestion, type StoredSurvey } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { storedQuestions } from '../surveys/pages'
import type { Value } from './parse'

const assessments = () => surveys.current.filter(({ Type }) => Type === 'myhealth')
/**
 * An unknown survey gives an empty list, so latestAnswer passes over its submissions.
 */
const everAsked = (survey?: StoredSurvey) => (survey ? [...storedQuestions(survey.SurveyPages), ...(survey.RemovedQuestions ?? [])] : [])

/** Also one that is no longer asked: its answers stay. */
export const assessmentQuestion = (id: number) =>
  assessments()
    .flatMap(everAsked)
    .find(({ SurveyQuestionID }) => SurveyQuestionID === id)

/** To the question, or to one that is based on it. "I Don't Know" and "Prefer Not to Say" are missing values. */
export function latestAnswer(member: Individual, id: number): Value {
  const given = submissionsOf(member).flatMap(({ SurveyID, answers }) =>
    everAsked(surveyByID(SurveyID))
      .filter(({ SurveyQuestionID, BasedOnQuestionID }) => SurveyQuestionID === id || BasedOnQuestionID === id)
      .map(({ SurveyQuestionID }) => answers[SurveyQuestionID]),
  )
  // The last entry counts as the newest, which relies on submissionsOf listing the oldest first.
  const latest = given.filter(isAnswer).at(-1)
  // Tested after the choice: a special answer given after a "3" yields undefined and doesn't fall
  // back to the "3".
  return isSpecial(latest) ? undefined : (latest as Value)
}

const otherAnswers: Record<string, string> = {
  fivescale: '1 to 5',
  tenscale: '1 to 10',
  minmax: 'a number',
  dateselect: 'a day, as "2026-03-01"',
  datepicker: 'a day, as "2026-03-01"',
}

function answersTo(question: StoredQuestion) {
  const ways = twoWays[question.Type]
  if (ways) return `1 (${ways[0]}), 0 (${ways[1]})`
  const options = optionsOf(question).map(({ name }) => `"${name}"`)
  // Without options the join is empty and falls through to 'a text'.
  return otherAnswers[question.Type] ?? (options.join(', ') || 'a text')
}

export const offeredQuestions = () =>
  assessments()
    .filter(({ IsDeleted }) => !IsDeleted)
    .flatMap(({ Name, Template, SurveyPages }) =>
      storedQuestions(SurveyPages).map((question): AssessmentQuestion => ({
        SurveyQuestionID: question.SurveyQuestionID,
        Question: question.Question,
        Survey: Template ? `${Name} (template)` : Name,
        Answers: answersTo(question),
      })),
    )
