import type { Answer, SurveyAnswers } from '#contract/Surveys'
import { day } from '../tools/dates'
import { colleagues } from './people'
import { sampleSurveys, surveyByID, type StoredQuestion } from './surveys'

export type AnswerSample = [email: string, SurveyID: number, daysAgo: number, answers: SurveyAnswers]

/** Any answer that fits; the higher the `mood`, from 0 to 1, the further up a scale. */
function answerTo({ Type, AnswerOptions, Min, Max }: StoredQuestion, mood: number): Answer {
  const names = (AnswerOptions ?? []).map(({ name }) => name)
  const place = (length: number) => Math.floor(mood * length)
  switch (Type) {
    case 'yes_no':
    case 'true_false':
      return mood > 0.45 ? '1' : '0'
    case 'fivescale':
    case 'tenscale':
      return String(1 + place(Type === 'tenscale' ? 10 : 5))
    case 'multiple_choice':
      return names[place(names.length)]!
    case 'multicheck':
      return names.slice(place(names.length)).slice(0, 2)
    case 'minmax':
      return Number(Min) + place((Number(Max) || 20) - Number(Min))
    case 'dateselect':
    case 'datepicker':
      return day(-400)
    default:
      return 'Nothing to add.'
  }
}

/** The first `count` colleagues answer a survey. Spirits rise from round to round. */
function round(SurveyID: number, count: number, daysAgo: number) {
  const questions = surveyByID(SurveyID)!.SurveyPages.flatMap((page) => page.SurveyQuestions)
  return colleagues()
    .slice(0, count)
    .map(({ Email, EmployeeID }): AnswerSample => {
      const mood = (id: number) => (((EmployeeID * (1 + (id % 97)) * 37 + daysAgo * 11) % 101) / 101) ** (0.5 + daysAgo / 400)
      const answers = questions.map((each) => [each.SurveyQuestionID, answerTo(each, mood(each.SurveyQuestionID))] as const)
      return [Email, SurveyID, daysAgo, Object.fromEntries(answers)]
    })
}

/** What fills the reports: a survey one member short of its charts, and a recurring one with a month of too few. */
export const answersOfColleagues = () => [
  ...round(sampleSurveys.pulse, 9, 4),
  ...round(sampleSurveys.canteen, 17, 35),
  ...[18, 16, 6, 19, 15, 20].flatMap((count, month) => round(sampleSurveys.teamPulse, count, 2 + (5 - month) * 31)),
  ...[14, 12, 16].flatMap((count, month) => round(sampleSurveys.assessment, count, 8 + (2 - month) * 31)),
]
