import { isAnswer, isSpecial, twoWays } from '#contract/questions'
import type { PlainChart } from '#contract/Reports'
import type { ChartEntry } from '#contract/SurveyReports'
import type { Answer } from '#contract/Surveys'
import type { StoredQuestion } from '../data/surveys'
import type { Submission } from '../data/surveySubmissions'
import { plainly, sum } from '../plans/amounts'
import { namesOf } from '../surveys/answers'
import { groupBy } from '../tools/groupBy'
import { leastMembers } from './filter'
import { periodOf, periodsIn } from './periods'

/** No chart of a survey, and no month in one, describes fewer members, and none ever changes by fewer. */
const leastRespondents = 10

const month = '%Y-%m'
const monthOf = ({ SubmissionDateTime }: Submission) => periodOf(SubmissionDateTime, month)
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

/**
 * Submissions of ten members at a time, in the order of their arrival. Figures are made of whole groups alone: whatever
 * somebody compares, the difference is ten people's. An incomplete group waits for others.
 */
export function groupsOfTen(submissions: Submission[]) {
  const groups: Submission[][] = []
  const [members, months] = [new Set<number>(), new Set<string>()]
  let waiting = new Map<number, Submission>()
  for (const submission of submissions.toSorted((one, other) => one.SubmissionDateTime.localeCompare(other.SubmissionDateTime))) {
    const { EmployeeID } = submission
    // Somebody begins a new round. The rest of a month that already shows would only mix with it.
    if (members.has(EmployeeID)) {
      const isOver = (period: string) => period !== monthOf(submission) && months.has(period)
      waiting = new Map([...waiting].filter(([, each]) => !isOver(monthOf(each))))
    }
    waiting.set(EmployeeID, submission)
    if (waiting.size < leastRespondents) continue
    const group = [...waiting.values()]
    groups.push(group)
    for (const each of group) members.add(each.EmployeeID)
    if (liesInOneMonth(group)) months.add(monthOf(submission))
    waiting = new Map()
  }
  return groups
}

const liesInOneMonth = (group: Submission[]) => new Set(group.map(monthOf)).size === 1

/** The groups whose members have answered in no later one. */
function latestGroups(groups: Submission[][]) {
  const members = new Set<number>()
  return groups.toReversed().filter((group) => {
    const isLatest = !group.some((each) => members.has(each.EmployeeID))
    for (const each of group) members.add(each.EmployeeID)
    return isLatest
  })
}

/** Who has passed a question over isn't among its ten. */
const groupsFor = ({ SurveyQuestionID }: StoredQuestion, submissions: Submission[]) =>
  groupsOfTen(submissions.filter(({ answers }) => isAnswer(answers[SurveyQuestionID])))

/** A member counts once. Nothing where they are too few. */
function answersIn(groups: Submission[][], { SurveyQuestionID }: StoredQuestion) {
  return groups.length ? latestGroups(groups).flatMap((group) => group.map(({ answers }) => answers[SurveyQuestionID]!)) : undefined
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
    (question.Type === 'minmax' ? classesOf(numbersAmong(answers)) : namesOf(question, answers).map((name) => valued(name, name)))
  const special = [...new Set(answers.filter(isSpecial))].sort()
  return [...own, ...special.map((each) => valued(specialLabels[each], each))]
}

/** How many members gave each answer, if the question has a chart. */
export function tallyOf(question: StoredQuestion, submissions: Submission[]) {
  const chartType = kinds[question.Type]
  const answers = answersIn(groupsFor(question, submissions), question)
  if (!chartType || !answers || question.SaveObjectName) return undefined
  const categories = categoriesOf(question, answers)
  return { chartType, categories: categories.map(([label]) => label), data: categories.map(([, holds]) => answers.filter(holds).length) }
}

/** The average of a number or a ten-point scale, else the share of each answer. A month with too few members is a gap. */
function overTime(question: StoredQuestion, submissions: Submission[]): PlainChart | undefined {
  const byMonth = groupBy(groupsFor(question, submissions).filter(liesInOneMonth), ([first]) => monthOf(first!))
  if (!byMonth.size) return undefined
  const shown = [...byMonth.keys()].sort()
  const categories = periodsIn({ start: `${shown[0]}-01`, end: `${shown.at(-1)}-01` }, month)
  const monthly = categories.map((period) => answersIn(byMonth.get(period) ?? [], question))

  if (question.Type === 'minmax' || question.Type === 'tenscale') {
    const data = monthly.map((answers = []) => {
      const numbers = answers.filter((each) => !isSpecial(each)).map(Number)
      // Some of the ten may have had no number to give.
      return numbers.length < leastMembers ? null : Math.round((10 * sum(numbers, Number)) / numbers.length) / 10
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
