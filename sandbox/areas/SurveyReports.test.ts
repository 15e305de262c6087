/*
 * Checks what the survey reports show an organisation's administrator and, above all, what they
 * hold back until enough people have answered. The tests call the report endpoints through ask and
 * prepare their cases by changing the shared sample data: submissions, eligibility, audiences and
 * recurrence. Figures appear in groups of ten respondents, so much of the arithmetic below is
 * about who makes up the tenth. A survey that doesn't repeat carries its counts in
 * SurveyQuestions, while a recurring one carries them in charts.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CyberFilter } from '#contract/Audiences'
import type { EditableQuestion, EditableSurvey } from '#contract/SurveyEditing'
import { memberKey, saveAudience } from '../data/audiences'
import { colleagues, personByEmail, personByID } from '../data/people'
import { sampleSurveys, surveyByID, surveyIDLong } from '../data/surveys'
import { submissions } from '../data/surveySubmissions'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day, moment } from '../tools/dates'

/**
 * Unwraps the payload of one report page. The assertion only quiets the type checker: a refused
 * call still gives undefined, which the access test relies on.
 */
const details = async (SurveyID: number, page = 1, who: Parameters<typeof ask>[0] = 'admin') =>
  (await ask(who, 'Reports\\GetSurveyDetails', { surveyIDLong: surveyIDLong(SurveyID), page })).payload!

// The tests empty and edit the shared stores in place, so without this reset one test's
// submissions would count in the next.
beforeEach(resetAll)

test("the lists hold the organisation's own surveys of their kind, for its administrators", async () => {
  const names = async (who: string, kind: 'surveys' | 'assessments') =>
    (await ask(who, 'Reports\\GetSurveys', { kind })).payload?.map(({ Name }) => Name)
  expect(await names('admin', 'assessments')).toEqual(['Your Health Profile', 'Monthly Sleep Check'])
  expect(await names('admin', 'surveys')).not.toContain('Sleep Basics')
  // The administrator of another organisation gets an empty list, whereas a plain member is
  // refused and so has no payload.
  expect([await names('large', 'surveys'), await names('member', 'surveys')]).toEqual([[], undefined])
  for (const who of ['large', 'member']) expect(await details(sampleSurveys.canteen, 1, who)).toBeUndefined()
})

test('nobody gets an answer until the tenth member has given one', async () => {
  // Adds one complete run that began 75 seconds ago. The value notsure picks the special answer of
  // the scale, which the chart must count as a category of its own.
  const answer = (who: string) =>
    ask(who, 'Surveys\\SubmitSurvey', {
      surveyIDLong: surveyIDLong(sampleSurveys.pulse),
      answers: { 201: 'notsure', 202: '1', 203: 'More fruit.' },
      startTime: moment(-75, 'second'),
      score: null,
    })
  // Our staff only try it out.
  await answer('staff')
  const { survey, charts } = await details(sampleSurveys.pulse, 1, callOf('staff', 'admin'))
  // The nine empty objects tell how many submissions there are and nothing else. The staff run
  // doesn't make a tenth, so questions and charts stay away.
  expect([survey.SurveySubmissions, survey.SurveyQuestions, charts]).toEqual([Array(9).fill({}), undefined, {}])

  await answer('member')
  const [scale, walk, text] = (await details(sampleSurveys.pulse)).survey.SurveyQuestions!
  // The member's run completes the ten. Their notsure lands in the last category with a count of
  // 1, and the two options of the walking question add up to 10.
  expect([scale!.categories!.at(-1), scale!.data!.at(-1)]).toEqual(["I Don't Know", 1])
  expect(walk!.data![0]! + walk!.data![1]!).toBe(10)
  // The free text question is listed by its wording alone, with no categories, data or texts.
  expect(text).toEqual({ SurveyQuestionID: 203, Question: 'What else should we know?' })
})

test('eligible are those of its time and audience, and no fewer than have answered', async () => {
  const eligible = async () => (await details(sampleSurveys.pulse)).survey.InviteeCount
  const all = await eligible()
  const { EmployeeID: respondent } = submissions.current.find((each) => each.SurveyID === sampleSurveys.pulse)!
  // Both lose their eligibility as of yesterday, which still overlaps the time the survey has run,
  // so the count stays the same.
  personByID(respondent)!.EligibilityEnd = day(-1)
  personByEmail('member@example.com')!.EligibilityEnd = day(-1)
  expect(await eligible()).toBe(all)
  // An end thirty days ago lies before that time, so exactly one person drops out.
  personByEmail('member@example.com')!.EligibilityEnd = day(-30)
  expect(await eligible()).toBe(all! - 1)
  // An audience of one doesn't tell whether that one has answered.
  const limitedTo = (id: number, deleteThis = false) =>
    saveAudience('Survey', sampleSurveys.pulse, [{ AudienceID: memberKey(id), deleteThis } as CyberFilter])
  const { EmployeeID: silent } = personByEmail('health@example.com')!
  // The audience is now one person who hasn't answered. InviteeCount is the larger of 1 invited
  // and 9 respondents, so it reads 9.
  limitedTo(silent)
  expect(await eligible()).toBe(9)
  limitedTo(silent, true)
  // Now the one person invited has answered, and the number is again 9. If the two cases differed,
  // the count would give away whether that person took part.
  limitedTo(respondent)
  expect(await eligible()).toBe(9)
})

test('sixty submissions of one member are too few', async () => {
  const { survey, charts } = await details(sampleSurveys.checkIn)
  // The threshold counts people and not submissions: 60 runs by 1 respondent give neither
  // questions nor response times.
  expect(survey).toMatchObject({ SubmissionCount: 60, UniqueRespondents: 1 })
  expect([survey.SurveyQuestions, survey.AverageResponseTime, charts]).toEqual([undefined, undefined, {}])
})

/** Colleagues by their place, who answer "How Is Work?" one after the other. */
function answerInTurn(date: string, places: number[], answerOf: (place: number) => string) {
  // The index in the list sets the seconds and, past 59, a later submission minute. Index 0 runs
  // from 12:01:00 to 12:03:00, index 65 from 12:01:05 to 12:04:05. It also forms the submission's
  // ID together with the date, so two calls for one survey need different dates to keep the IDs
  // apart.
  for (const [second, place] of places.entries()) {
    const EmployeeID = colleagues()[place]!.EmployeeID
    const at = (minute: number) => `${date} 12:${String(minute).padStart(2, '0')}:${String(second % 60).padStart(2, '0')}`
    // Question 202 follows from 201: whoever answers 1 there gets 1 here, and everybody else gets
    // 0.
    const answers = { 201: answerOf(place), 202: answerOf(place) === '1' ? '1' : '0' }
    const SurveySubmissionIDLong = `${date} ${second}`
    submissions.current.push({
      ...{ SurveyID: sampleSurveys.pulse, SurveySubmissionIDLong, EmployeeID, answers, score: null },
      ...{ StartTime: at(1), SubmissionDateTime: at(3 + Math.floor(second / 60)) },
    })
  }
}
/**
 * Wraps around after 19 colleagues: places(8, 11) gives 11 to 18, and places(19, 7) gives 7 to 18
 * and then 0 to 6.
 */
const places = (count: number, first = 0) => Array.from({ length: count }, (_, index) => (first + index) % 19)
/**
 * Puts what a report says about answers and times into one string, so that two reports can be
 * compared as a whole. The plain counts of submissions and respondents are left out, since they
 * change with every run.
 */
const figures = async () => {
  const { survey, charts } = await details(sampleSurveys.pulse)
  return JSON.stringify([survey.SurveyQuestions, survey.AverageResponseTime, survey.MedianResponseTime, charts])
}

// Adds one submission at a time and looks at the report after each. Whenever it changes, at least
// ten different people must have answered since the last change; otherwise comparing two reports
// could single somebody out.
test.each([false, true])('no two reports differ by fewer than ten people, where a survey repeats: %s', async (repeats) => {
  submissions.current.length = 0
  surveyByID(sampleSurveys.pulse)!.RecurrenceFrequency = repeats ? 'monthly' : ''
  const since = new Set<number>()
  let before = await figures()
  let changes = 0
  for (const [round, date] of (repeats ? ['2026-01-20', '2026-02-20', '2026-03-20'] : ['2026-01-20']).entries()) {
    // The second round starts at place 7 and the third at place 14, so the groups of ten are made
    // up differently each month. The answers shift too: place 3 answers 4 in the first round and 5
    // in the second.
    for (const [index, place] of places(19, round * 7).entries()) {
      // Takes the year and month from the date and the day from the index, so 2026-01-20 with
      // index 0 becomes 2026-01-01.
      answerInTurn(`${date.slice(0, 8)}${String(index + 1).padStart(2, '0')}`, [place], () => String(1 + ((place + round) % 5)))
      // The person whose run brings about the change belongs to those counted, so they are added
      // before the comparison. A set counts somebody who answers in two months once.
      since.add(place)
      const after = await figures()
      if (after === before) continue
      expect(since.size).toBeGreaterThanOrEqual(10)
      since.clear()
      before = after
      changes++
    }
  }
  // With 19 respondents a round completes one group of ten and stops short of a second, hence one
  // change a month.
  expect(changes).toBe(repeats ? 3 : 1)
})

test('a question that somebody has passed over keeps its chart of ten, unless to see it was an answer to another one', async () => {
  submissions.current.length = 0
  const walks = async () => (await details(sampleSurveys.pulse)).survey.SurveyQuestions![1]!.data
  answerInTurn('2026-01-10', places(11), (place) => (place < 5 ? '1' : '2'))
  // Five of the eleven said 1 and six said 2. Taking the walking answer from one of the first five
  // leaves 4 and 6, which are just ten.
  delete submissions.current[2]!.answers[202]
  expect(await walks()).toEqual([4, 6])
  // Eight more bring the question to 18 answers, short of a second ten, so the chart must not
  // move.
  answerInTurn('2026-01-11', places(8, 11), () => '1')
  expect(await walks()).toEqual([4, 6])
  // Behind a hide rule the question is tallied from the ten counted submissions alone. One of
  // those has no answer to it, nine are left, and the chart goes.
  surveyByID(sampleSurveys.pulse)!.SurveyPages[1]!.HideExpression = 'form.model[201] == 3'
  expect(await walks()).toBeUndefined()
})

test('a monthly survey shows each month by its own answers, and nothing of the one who has missed some', async () => {
  submissions.current.length = 0
  surveyByID(sampleSurveys.pulse)!.RecurrenceFrequency = 'monthly'
  // The first one answers in January alone. The others come in another order each month.
  answerInTurn('2026-01-10', places(12), () => '1')
  // Place 0 is absent from here on, and the order differs from January's. A grouping by position
  // within a month would therefore put together different people each time.
  answerInTurn('2026-02-10', [11, 5, 10, 1, 2, 3, 4, 6, 7, 8, 9], () => '2')
  answerInTurn('2026-03-10', [9, 8, 7, 6, 5, 4, 3, 2, 1, 11, 10], () => '3')
  const [latest, overTime] = (await details(sampleSurveys.pulse)).charts[201]!
  // Ten of the eleven March answers count, and they sit on the third option.
  expect(latest!.config!.series[0]!.data).toEqual([0, 0, 10, 0, 0])
  expect(overTime!.config).toMatchObject({ categories: ['2026-01', '2026-02', '2026-03'] })
  // Rows are options and columns are months: the first option has 100 percent in January and
  // nothing later.
  expect(overTime!.config!.series.slice(0, 3).map(({ data }) => data)).toEqual([
    [100, 0, 0],
    [0, 100, 0],
    [0, 0, 100],
  ])
})

test('a corrected option keeps its answers, and no free text becomes one', async () => {
  // Saves a change the way the editor does: it loads the editable form, alters the questions in
  // place, saves, and returns the last question of the new report.
  const edit = async (SurveyID: number, change: (questions: EditableQuestion[]) => void) => {
    const survey = (await ask('admin', 'Surveys\\SurveySingle', { surveyIDLong: surveyIDLong(SurveyID) })).payload as EditableSurvey
    change(survey.SurveyPages!.flatMap((page) => page.SurveyQuestions))
    expect(await ask('admin', 'Surveys\\SurveySave', { survey, forceSave: false, type: 'survey' })).toMatchObject({ success: true })
    return (await details(SurveyID)).survey.SurveyQuestions!.at(-1)!
  }
  const before = (await details(sampleSurveys.canteen)).survey.SurveyQuestions![1]!
  const { categories, data } = await edit(sampleSurveys.canteen, ([, dishes]) => (dishes!.AnswerOptions![1]!.name = 'Salad buffet'))
  // Answers are held under the option's name. After the renaming the new name starts at 0, and the
  // old one is added at the end with the count it had.
  expect(categories).toEqual(['Salad', 'Salad buffet', 'Soup', 'Salad bar'])
  expect(data).toEqual([before.data![0], 0, before.data![2], before.data![1]])

  // The nine sample submissions and this one make the ten that the report needs before it shows
  // questions.
  answerInTurn('2026-01-10', [18], () => '1')
  for (const each of submissions.current) if (each.SurveyID === sampleSurveys.pulse) each.answers[203] = 'My boss shouts.'
  const text = await edit(sampleSurveys.pulse, ([, , text]) =>
    Object.assign(text!, { Type: 'multiple_choice', AnswerOptions: [{ name: 'Nothing' }] }),
  )
  // The old texts match no option of the new multiple choice. Unlike the renamed dish they must
  // not turn up as categories, or the report would print what somebody wrote.
  expect(text.categories).toEqual(['Nothing'])
})

test('a recurring survey comes in pages, counts a member once, and leaves out a month with too few', async () => {
  const last = await details(sampleSurveys.teamPulse, 3)
  // With ten questions to a page, 25 take three pages, and the last holds the remaining five.
  expect(last).toMatchObject({ currentPage: 3, totalPages: 3, totalQuestions: 25 })
  expect(Object.keys(last.charts)).toHaveLength(5)

  const [latest, overTime] = Object.values(last.charts)[0]!
  expect(latest!.config!.series[0]!.data.reduce((all, count) => all! + count!)).toBe(20)
  // A month with too few answers has null for its share, so the filter leaves the five months that
  // can be shown.
  expect(overTime!.config!.series[0]!.data.filter((share) => share !== null)).toHaveLength(5)
})

test('measurements, dates and free texts get no chart', async () => {
  expect(Object.keys((await details(sampleSurveys.assessment)).charts)).toEqual(['104', '105', '107', '108', '109', '110'])
})
