/*
 * Exercises the survey runner without a component: factories build pages, start turns them into a
 * run, and the cases give answers or press keys, then read the page index, the counts and what
 * would be sent. Later cases call the helpers for dates, steps, messages and the stepper directly.
 * State builds up within a case, so the order of its calls matters. The clock is faked around
 * them, since an answer can turn the page half a second later.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { Answer, QuestionType, Survey, SurveyPage, SurveyQuestion } from '#contract/Surveys'
import { utility } from '#app/Utility'
import { dayjs } from '#framework/dates'
import { dayOf, roundToStep, validateAns } from '../SurveyPage/checks'
import { pressKey } from './hotkeys'
import { submissionPreview } from './preview'
import { startRun, type RunOptions } from './run'
import { displayPageName, stepperOf } from './stepper'

const ask = (id: number, Type: QuestionType, more: Partial<SurveyQuestion> = {}): SurveyQuestion => ({
  SurveyQuestionID: id,
  Question: `Q${id}`,
  Type,
  ...more,
})
/**
 * An option counts as correct when its name starts with "right", so the answers in the cases tell
 * by themselves whether they score.
 */
const options = (...names: string[]) => ({ options: names.map((name) => ({ name, correct: name.startsWith('right') })) })
const quiz = (id: number) => ask(id, 'multiple_choice', options('right', 'wrong'))
const page = (...fields: SurveyQuestion[]): SurveyPage => ({ name: '', fields })
/**
 * The rule is a string that the run evaluates whenever a turn reaches the page; the page is passed
 * over while it holds.
 */
const unless = (hide: string, ...fields: SurveyQuestion[]) => ({ ...page(...fields), hide })

/**
 * The question list is derived from the pages, so both hold the same objects. Calling give without
 * an answer clears the question, and it works for questions on pages that are not in view.
 */
function start(Pages: SurveyPage[], survey: Partial<Survey> = {}, more?: RunOptions) {
  const SurveyQuestions = Pages.flatMap(({ fields }) => fields)
  const run = startRun(survey as Survey, { Pages, SurveyQuestions, StartTime: '' }, more)
  const give = (id: number, answer?: Answer) =>
    run.answer(
      SurveyQuestions.find((each) => each.SurveyQuestionID === id)!,
      answer,
    )
  return { run, form: run.form, give }
}

// Must be in place before a run starts, because startRun may already set the timer that moves a
// prefilled first page on.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('pages', () => {
  test('what is no date or number does not block its page once the box has forgotten it', () => {
    const { run, form, give } = start([page(ask(1, 'text')), page(ask(2, 'datepicker'), ask(3, 'minmax'), ask(4, 'minmax'))])
    run.nextPage()
    give(2, dayOf('soon'))
    give(3, NaN)
    give(4, 7)
    // Only the 7 counts as an answer; the invalid date and NaN block the page instead.
    expect([run.isBlocked, form.answerCount]).toEqual([true, 1])
    run.previousPage()
    run.nextPage()
    // Turning back drops the unreadable values of the page being left, so the return finds nothing
    // that blocks, and the 7 is kept.
    expect([run.isBlocked, form.model]).toEqual([false, { 4: 7 }])
  })

  test('a hidden page loses its answers and its score, and comes back empty', () => {
    const pages = [
      page(ask(1, 'yes_no')),
      unless('form.model[1] == 0', { ...quiz(2), Required: true }, ask(3, 'text')),
      page(ask(4, 'text')),
    ]
    const { run, form, give } = start(pages, { SaveFirstAnswer: true })
    run.nextPage()
    expect(run.isBlocked).toBe(true)
    give(2, 'right')
    run.previousPage()
    give(1, '0')
    run.nextPage()
    // The "0" makes the rule hold, so the turn goes from page 0 to page 2. Questions 2 and 3 leave
    // the length, 4 becoming 2, and the right answer to question 2 no longer scores.
    expect([run.currentIndex, form.answerCount, form.surveyLength, form.correct]).toEqual([2, 1, 2, 0])

    give(1, '1')
    run.previousPage()
    expect([run.currentIndex, form.answerCount, form.surveyLength]).toEqual([1, 1, 4])
    // First answers are kept in this run, yet "wrong" is sent: the earlier "right" was forgotten
    // when its page was skipped, so this is a first answer again.
    give(2, 'wrong')
    expect(form.answersToSend()[2]).toBe('wrong')
  })

  test('hidden pages at either end leave the member where there is a page', () => {
    const { run, form } = start([unless('true', ask(1, 'text')), page(ask(2, 'text')), unless('true', ask(3, 'text'))])
    // The run starts on page 0 without asking its rule; rules are read only on a turn. The second
    // call finds no page further on and opens the submit page.
    run.nextPage()
    run.nextPage()
    expect(form.submitPage).toBe(true)
    run.previousPage()
    // The first step back only closes the submit page. This one finds nothing but the hidden page
    // 0 and stays on page 1.
    run.previousPage()
    expect([form.submitPage, run.currentIndex]).toEqual([false, 1])
  })

  test('a rule that can not be read is reported without the answers, and its page shown', () => {
    const report = vi.spyOn(utility, 'Error').mockImplementation(() => {})
    // The single "=" is an assignment, which the rule reader rejects with an error. The run then
    // treats the page as not hidden and reports the rule's text with the survey's id.
    const { run, give } = start([page(ask(1, 'text')), unless('form.model[1] = 1', ask(2, 'text'))])
    give(1, 'my secret')
    run.nextPage()
    expect(run.currentIndex).toBe(1)
    expect(report).toHaveBeenCalledOnce()
    expect(JSON.stringify(report.mock.calls)).not.toContain('secret')
  })

  test.each<[QuestionType, Answer, number]>([
    ['yes_no', '0', 1],
    ['multiple_choice', 'a', 1],
    ['text', 'notsure', 1],
    ['tenscale', '3', 0],
    ['text', 'a', 0],
    ['multicheck', ['a'], 0],
  ])('%s answered %s leads to page %i by itself', (type, answer, index) => {
    const { run, give } = start([page(ask(1, type)), page(ask(2, 'text'))])
    give(1, answer)
    // The delay is 500 ms, so one millisecond before its end the page must still be the first.
    vi.advanceTimersByTime(499)
    expect(run.currentIndex).toBe(0)
    vi.advanceTimersByTime(1)
    expect(run.currentIndex).toBe(index)
  })

  test('a prefilled first page moves on, but never a page further than the member already has', () => {
    const prefilled = { 1: '1', 2: '1', 3: 'notsure' }
    const { run, give } = start(
      [page(ask(1, 'yes_no')), page(ask(2, 'yes_no')), page(ask(3, 'text')), page(ask(4, 'text'))],
      {},
      { prefilled },
    )
    vi.runAllTimers()
    // Only the start and an answer set the timer, a turn does not. The prefilled second page
    // therefore stays, although its answer would settle it.
    expect(run.currentIndex).toBe(1)
    give(2, '0')
    run.nextPage()
    // The answer "0" had set a timer, but the turn by hand came first. The timer sees that the
    // number of turns has changed and leaves page 2 in view.
    vi.runAllTimers()
    expect(run.currentIndex).toBe(2)
    // The run works on the record it was handed, so the new answer shows up here. The "notsure" of
    // question 3, which does not allow it, is gone.
    expect(prefilled).toEqual({ 1: '1', 2: '0' })
  })

  test('a question without a way to answer holds nobody up and is not counted; a page that shows nothing is passed over', () => {
    const picture = (id: number) => ask(id, 'image', { Required: true, AllowNotSure: true })
    const choice = (id: number, more = {}) => ask(id, 'multiple_choice', { Required: true, ...options(''), ...more })
    // No number lies between 9 and 5, so this question can't be answered even though it is
    // required.
    const noNumber = ask(7, 'minmax', { Required: true, Min: '9', Max: '5' })
    const pages = [
      page(picture(1)),
      page(picture(2), choice(3), noNumber),
      page(picture(4)),
      { ...page(picture(5)), HeaderHTML: 'Nearly done' },
    ]
    const { run, form } = start(
      [...pages, page(choice(6, { AllowNotSure: true }))],
      {},
      { prefilled: { 2: 'https://pictures.test/2.png' } },
    )
    // Pages 1 and 3 hold only a picture question without a picture and are left out, while the
    // header keeps the one with picture 5. Questions 2 and 6 make up the length, and the prefilled
    // picture is the one answer.
    expect([run.pages.length, run.currentPage.first, form.surveyLength, form.answerCount]).toEqual([3, true, 2, 1])
    run.nextPage()
    run.nextPage()
    expect([run.currentIndex, run.isBlocked]).toEqual([2, true])
  })

  test('0 answers a required question, and a wrong option blocks only where there is a right one', () => {
    // The only correct option has no name and so can't be picked; a wrong answer here must not
    // hold the member up.
    const withoutRight = { options: [{ name: 'any' }, { name: '', correct: true }] }
    const fields = [ask(1, 'minmax', { Required: true, Min: '0' }), quiz(2), ask(3, 'multiple_choice', withoutRight)]
    const { run, give } = start([page(...fields)], { RequireCorrectAnswerToAdvance: true })
    const blockedAfter = (id: number, answer?: Answer) => (give(id, answer), run.isBlocked)
    // The calls build on each other. The first is blocked by the unanswered question 1, 0 then
    // answers it, "wrong" blocks question 2 until "right" replaces it, and clearing question 1
    // blocks again.
    expect([blockedAfter(3, 'any'), blockedAfter(1, 0), blockedAfter(2, 'wrong'), blockedAfter(2, 'right'), blockedAfter(1)]).toEqual([
      true,
      false,
      true,
      false,
      true,
    ])
  })
})

describe('the score', () => {
  test('counts what the member got right, not what was prefilled', () => {
    const { form, give } = start([page(...[1, 2, 3, 4, 5].map(quiz))], { SystemEventsThreshold: 70 }, { prefilled: { 5: 'right' } })
    give(5, 'wrong')
    expect(form.score).toBe(0)
    for (const id of [1, 2, 3, 4]) give(id, 'right')
    give(4, 'notsure')
    // Three of five are right once question 4 turns to "notsure", hence 0.6. Seventy percent of
    // five is 3.5, which takes 4 right answers to reach.
    expect([form.score, form.passingScore]).toEqual([0.6, 4])
    expect(start([page(ask(1, 'text'))]).form.score).toBeNull()
  })

  test('keeps to first answers, which for a box is what it held when its page was left', () => {
    const { run, form, give } = start([page(quiz(1), quiz(2), ask(3, 'multicheck', options('right', 'b')), ask(4, 'text'))], {
      SaveFirstAnswer: true,
    })
    for (const answer of ['right', 'wrong']) give(1, answer)
    for (const answer of ['right', 'notsure']) give(2, answer)
    for (const answer of [['right'], ['b']]) give(3, answer)
    for (const answer of ['h', 'hi']) give(4, answer)
    run.nextPage()
    give(4, 'bye')
    // Question 1 keeps its first "right", but "notsure" replaces the first answer to question 2
    // and takes its point. The ticks and the text stay open until nextPage finishes the page, so
    // "hi" is sent and "bye" comes too late.
    expect([form.correct, form.answersToSend()]).toEqual([1, { 1: 'right', 2: 'notsure', 3: ['b'], 4: 'hi' }])
  })
})

test('the preview words what is sent', () => {
  const fields = [
    ask(1, 'yes_no'),
    ask(2, 'true_false'),
    ask(3, 'multicheck'),
    ask(4, 'minmax', { Step: '0.5' }),
    ask(5, 'dateselect'),
    ask(6, 'text'),
  ]
  const { form, give } = start([page(...fields)])
  ;['noresponse', '0', ['b', 'a'], 5.7, new Date(2020, 2, 1)].forEach((answer, index) => give(index + 1, answer))
  // Question 6 has no answer and so no entry. 5.7 goes to the nearest half, 5.5, ticks keep the
  // order they were given in, and month 2 of a Date is March.
  expect([...submissionPreview(form).values()]).toEqual(['Prefer Not To Say', 'False', 'b,a', '5.5', '03/01/2020'])
})

// A row without a message is a value that may stand. The bounds themselves are allowed, an empty
// bound is none while "0" is one, and today passes but tomorrow does not.
test.each<[Partial<SurveyQuestion>, Answer, string?]>([
  [{ Min: '5', Max: '10' }, 4.9, 'Value must be more than 5'],
  [{ Min: '5', Max: '10' }, 10],
  [{ Min: '', Max: '0' }, 1, 'Value must be less than 0'],
  [{ Min: '', Max: '' }, -3],
  [{}, NaN, 'Invalid number value'],
  [{ Type: 'dateselect' }, dayjs().startOf('day').toDate()],
  [{ Type: 'datepicker' }, dayjs().add(1, 'day').format('MM/DD/YYYY'), 'Please select a valid date'],
  [{ Type: 'datepicker' }, '02/30/2020', 'Please select a valid date'],
])('%j answered %s: %s', (more, answer, message) => expect(validateAns(answer, ask(1, 'minmax', more))).toBe(message))

test('numbers go to their step within their bounds, short years to the nearby one', () => {
  const round = (number: number, more: Partial<SurveyQuestion>) => roundToStep(number, ask(1, 'minmax', more))
  // 0.35 / 0.1 comes out just below 3.5 in binary and would round down to 0.3 if it were not
  // tidied first. 10 in steps of 4 would go to 12, and Max brings it back to 10.
  expect([round(5.7, { step: '0.1' }), round(0.35, { Step: '0.1' }), round(5.7, { Step: '' }), round(10, { step: 4, Max: '10' })]).toEqual([
    5.7, 0.4, 5.7, 10,
  ])
  expect(['3/4/55', '3/04/19'].map(dayOf)).toEqual([new Date(1955, 2, 4), new Date(2019, 2, 4)])
})

test('keys answer a page of one question, and the same key again moves on', () => {
  const scale = ask(1, 'tenscale', { Required: true, SubOptions: [...'abcdefghij'] })
  const ticks = ask(2, 'multicheck', { ...options('a', 'b', 'c'), Max: '2', AllowNotSure: true })
  const { run, form } = start([page(scale), page(ticks), page(ask(3, 'yes_no'), ask(4, 'yes_no'))])
  const press = (...keys: string[]) => (keys.forEach((key) => pressKey(run, key)), [run.currentIndex, { ...form.model }])
  // Going on is blocked while the required scale is empty, "p" is not offered by this question,
  // and "0" stands for 10.
  expect(press('ArrowLeft', 'ArrowRight', 'p', '0')).toEqual([0, { 1: '10' }])
  // The repeated "0" moves on. Then "6" matches no choice, and "2" would be a third tick where Max
  // is 2.
  expect(press('0', '3', '6', '1', '2')).toEqual([1, { 1: '10', 2: ['c', 'a'] }])
  // The first "x" replaces the ticks and the second takes it back, leaving no answer. "y" does
  // nothing because the last page has two questions.
  expect(press('x', 'x', 'ArrowRight', 'y')).toEqual([2, { 1: '10' }])
})

test('the stepper has one entry for a run of pages, and at most seven', () => {
  const named = (names: string) => [...names].map((name) => ({ name }))
  expect(stepperOf(named('AABBC'), 0)).toMatchObject({ entries: [0, 2], showsSubmit: false })
  expect(stepperOf(named('AABBC'), 1)).toMatchObject({ entries: [1, 2], showsSubmit: true })
  expect(stepperOf(named('AABBC'), 4).entries).toEqual([1, 3, 4])
  // Pages 1 to 12 would have entries, the first and last being out of view. Seven of them start
  // three before page 6, and pages 10 to 13 follow the last entry.
  expect(stepperOf(named('ABCDEFGHIJKLMN'), 6)).toMatchObject({ entries: [3, 4, 5, 6, 7, 8, 9], hasEarlier: true, more: 4 })
  expect([displayPageName('Wellbeing now', false), displayPageName('Measurements', true)]).toEqual([
    ['Wellbein...', 'now'],
    ['Measuremen...'],
  ])
})
