import type { StateName } from '#contract/states'
import type { SurveyKind, SurveyType } from '#contract/Surveys'
import { navigation, type GoOptions, type Params } from '#framework/navigation'

type Role = 'single' | 'list' | 'edit' | 'create' | 'results'

const survey = {
  single: 'app.survey',
  list: 'app.surveys',
  edit: 'app.surveys.edit',
  create: 'app.surveys.create',
  results: 'app.surveyresults',
} as const

/** The screens of each kind of survey. */
export const routes: Record<SurveyKind, Record<Role, StateName>> = {
  myhealth: {
    single: 'app.myhealth-survey',
    list: 'app.myhealth',
    edit: 'app.myhealth.edit',
    create: 'app.myhealth.create',
    results: 'app.myhealthresults',
  },
  survey,
  quiz: { ...survey, list: 'app.learn' },
  feedback: survey,
  feature: survey,
}

/** Nothing for a kind that we don't know. */
export const routeOf = (kind: SurveyKind | undefined, role: Role): StateName | undefined => routes[kind!]?.[role]

export function openSurveyScreen(kind: SurveyKind | undefined, role: Role, params?: Params, options?: GoOptions) {
  const state = routeOf(kind, role)
  if (state) void navigation.go(state, params, options)
  return !!state
}

/** What people call a survey of this type, also where the type has no title. */
export const titleOf = ({ Type, Title }: SurveyType) => Title || (Type === 'myhealth' ? 'Health Assessment' : 'Survey')

/** The same within a sentence. */
export const nounOf = (type: SurveyType) => type.SingularNoun || titleOf(type).toLowerCase()

/** What the link to the list of a kind says. */
export const allOfKind = (type: SurveyType) => (type.Type === 'quiz' ? 'All Quizzes' : `All ${titleOf(type)}s`)
