/*
 * Builds what a member sees of one submission: its answers as rows, grouped by weight category,
 * and a body mass index where it can be worked out. The questions answered in this submission
 * decide which rows there are. The history that all rows share then supplies each with the earlier
 * answers to its question.
 */
import dayjs from 'dayjs'
import type { Individual } from '#contract/Menu'
import { isAnswer, isSpecial, namedOptions } from '#contract/questions'
import type { PreviousAnswer, SurveyAnswerRow, SurveyResults } from '#contract/Surveys'
import { surveyByID, type StoredQuestion } from '../data/surveys'
import { submissionsOf, type Submission } from '../data/surveySubmissions'
import { questionsEverOf, surveyFor } from './access'
import { namesOf } from './answers'

const charted = ['yes_no', 'true_false', 'multiple_choice', 'fivescale', 'minmax']

/** A submission with the member's answers up to it. */
export function resultsOf(member: Individual, submission: Submission, timeZone: string | undefined): SurveyResults {
  const survey = surveyByID(submission.SurveyID)!
  const all = submissionsOf(member, survey.SurveyID)
  // The submission has to be the very object in the list, as indexOf compares by identity. For a
  // copy it would give -1, and the history would be empty.
  const history = all.slice(0, all.indexOf(submission) + 1)
  const questions = questionsEverOf(survey).filter(({ SurveyQuestionID }) => isAnswer(submission.answers[SurveyQuestionID]))
  const AnswersGrouped: SurveyResults['AnswersGrouped'] = {}
  for (const question of questions) (AnswersGrouped[question.WeightCategory || 'General'] ??= []).push(rowOf(question))
  return { Survey: surveyFor(member, survey, timeZone), Biometrics: biometricsOf(questions, submission), AnswersGrouped }

  function rowOf(question: StoredQuestion): SurveyAnswerRow {
    const { SurveyQuestionID, Question, Type, SubType, SubOptions, Min, Max, AllowNotSure, AllowNoResponse } = question
    const PreviousAnswers = history.flatMap(({ answers, SubmissionDateTime }) => {
      const given = answers[SurveyQuestionID] as PreviousAnswer['Answer'] | undefined
      // A submission without this question adds no entry, so the histories of two rows may differ
      // in length.
      if (given === undefined) return []
      const Answer = Type.startsWith('date') && !isSpecial(given) ? dayjs(String(given)).format('M/D/YYYY') : given
      return { Answer, SubmissionDateTime, Type, Min, Max, AllowNotSure, AllowNoResponse }
    })
    const notes = survey.ShowAnswerNotes
      ? namedOptions(question, submission.answers[SurveyQuestionID]).flatMap((option) => option.notes ?? [])
      : []
    // The last entry is this submission's own and gives the row its answer, date and limits. The
    // fields below come later and so win over it.
    return {
      ...PreviousAnswers.at(-1),
      Question,
      Type,
      SubType,
      SubOptions,
      PreviousAnswers,
      AnswerOptions: namesOf(
        question,
        PreviousAnswers.map((each) => each.Answer),
      ).map((name) => ({ name })),
      answerNotes: notes.map((note) => `<p>${note}</p>`).join(''),
      HasChart: survey.Type === 'myhealth' && charted.includes(Type) && PreviousAnswers.length > 1,
    }
  }
}

function biometricsOf(questions: StoredQuestion[], { answers }: Submission): SurveyResults['Biometrics'] {
  const measured = (name: string) => Number(answers[questions.find((each) => each.SavePropertyName === name)?.SurveyQuestionID ?? ''])
  // A weight of 150 and a height of 65 give 105450 / 4225, about 24.96, which is still Healthy.
  const index = (703 * measured('Weight')) / measured('Height') ** 2
  // A measure that is no number makes the index NaN, which is falsy like 0, so there is no entry
  // at all.
  if (!index) return {}
  // Each upper bound belongs to the next label: exactly 25 is Raised.
  const [Label, Severity] =
    index < 18.5 ? ['Low', 'elevated'] : index < 25 ? ['Healthy', 'normal'] : index < 30 ? ['Raised', 'elevated'] : ['High', 'high']
  return { 'Body Mass Index': { Label, Severity } }
}
