import { isAnswer, isSpecial, optionsOf, twoWays } from '#contract/questions'
import type { PlainChart } from '#contract/Reports'
import type { ChartEntry } from '#contract/SurveyReports'
import type { Answer } from '#contract/Surveys'
import type { StoredQuestion } from '../data/surveys'
import type { Submission } from '../data/surveySubmissions'
import { plainly, sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import { latestOfEach } from './filter'
import { periodOf, periodsIn } from './periods'

/** No chart of a survey, and no month in one, describes fewer members. */
export const leastRespondents = 10

const month = '%Y-%m'
const mostClasses = 8
const specialLabels = { notsure: "I Don't Know", noresponse: 'Prefer Not to Say' }

/** Free texts, pictures and dates can't be counted. */
const kinds: Partial<Record<StoredQuestion['Type'], PlainChart['kind']>> = {
  yes_no: 'pie',
  true_false: 'pie',
  fivescale: 'bar',
  tenscale: 'column',
  minmax: 'column',
  multiple_choice: 'bar',
  multicheck: 'bar',
}

/** A member counts once, with the latest answer. Nothing where they are too few. */
function answersTo({ SurveyQuestionID }: StoredQuestion, submissions: Submission[]) {
  const answered = submissions.filter(({ answers }) => isAnswer(answers[SurveyQuestionID]))
  const latest = latestOfEach(answered, (each) => each.SubmissionDateTime)
  return latest.length < leastRespondents ? undefined : latest.map(({ answers }) => answers[SurveyQuestionID]!)
}

const numbersAmong = (answers: Answer[]) => answers.filter((each) => typeof each === 'number')

/** A label under which answers are counted. */
type Category = [label: string, holds: (answer: Answer) => boolean]

/** Numbers fall into a few classes of a round width. */
function classesOf(numbers: number[]): Category[] {
  if (!numbers.length) return []
  const [lowest, highest] = [Math.min(...numbers), Math.max(...numbers)]
  const least = Math.max(1, (highest - lowest) / mostClasses)
  const width = [1, 2, 5, 10].map((step) => step * 10 ** Math.floor(Math.log10(least))).find((each) => each >= least)!
  const first = Math.floor(lowest / width)
  return Array.from({ length: Math.floor(highest / width) - first + 1 }, (_, index) => {
    const from = (first + index) * width
    const label = width === 1 && numbers.every(Number.isInteger) ? plainly(from) : `${plainly(from)} to <${plainly(from + width)}`
    return [label, (answer) => typeof answer === 'number' && Math.floor(answer / width) === first + index]
  })
}

function categoriesOf(question: StoredQuestion, answers: Answer[]): Category[] {
  const valued = (label: string, value: string): Category => [label, (answer) => [answer].flat().includes(value)]
  const own =
    twoWays[question.Type]?.map((label, index) => valued(label, index ? '0' : '1')) ??
    question.SubOptions?.map((label, index) => valued(label, String(index + 1))) ??
    (question.Type === 'minmax' ? classesOf(numbersAmong(answers)) : optionsOf(question).map(({ name }) => valued(name, name)))
  const special = [...new Set(answers.filter(isSpecial))].sort()
  return [...own, ...special.map((each) => valued(specialLabels[each], each))]
}

/** How many members gave each answer, if the question has a chart. */
export function tallyOf(question: StoredQuestion, submissions: Submission[]) {
  const chartType = kinds[question.Type]
  const answers = answersTo(question, submissions)
  if (!chartType || !answers || question.SaveObjectName) return undefined
  const categories = categoriesOf(question, answers)
  return { chartType, categories: categories.map(([label]) => label), data: categories.map(([, holds]) => answers.filter(holds).length) }
}

/** The average of a number or a ten-point scale, else the share of each answer. A month with too few members is a gap. */
function overTime(question: StoredQuestion, submissions: Submission[]): PlainChart | undefined {
  const byMonth = [...groupBy(submissions, (each) => periodOf(each.SubmissionDateTime, month))]
  const answersIn = new Map(byMonth.map(([period, own]) => [period, answersTo(question, own)]))
  const shown = [...answersIn.keys()].filter((period) => answersIn.get(period)).sort()
  if (!shown.length) return undefined
  const categories = periodsIn({ start: `${shown[0]}-01`, end: `${shown.at(-1)}-01` }, month)
  const monthly = categories.map((period) => answersIn.get(period))

  if (question.Type === 'minmax' || question.Type === 'tenscale') {
    const data = monthly.map((answers = []) => {
      const numbers = answers.filter((each) => !isSpecial(each)).map(Number)
      return numbers.length < leastRespondents ? null : Math.round((10 * sum(numbers, Number)) / numbers.length) / 10
    })
    return { kind: 'line', title: 'Average by Month', categories, series: [{ name: 'Average', data }] }
  }
  const all = monthly.flatMap((answers) => answers ?? [])
  const series = categoriesOf(question, all).map(([name, holds]) => ({
    name,
    data: monthly.map((answers) => (answers ? Math.round((1000 * answers.filter(holds).length) / answers.length) / 10 : null)),
  }))
  // Where several may be ticked, the shares are no parts of a whole.
  return { kind: question.Type === 'multicheck' ? 'line' : 'stacked', title: 'Share by Month', suffix: '%', categories, series }
}

/** The two charts of a question in a recurring survey; it must have a tally. */
export function chartsOf(question: StoredQuestion, submissions: Submission[]): ChartEntry[] {
  const { chartType: kind, categories, data } = tallyOf(question, submissions)!
  const latest = { kind, title: 'Latest Answers', categories, series: [{ name: 'Respondents', data }] }
  return [latest, overTime(question, submissions)].map((config) => ({ question: question.Question, display: !!config, config }))
}
