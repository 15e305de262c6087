/*
 * Pins down how stored answers are read in three places: which options the results mark, where the
 * charts put each answer, and which answers pass an attestation. Most inputs are the raw forms an
 * answer can have, such as `0`, `'0'`, a name or a list of names.
 */
import { expect, test } from 'vitest'
import { attests } from '#contract/questions'
import type { PreviousAnswer, Question, SurveyAnswerRow } from '#contract/Surveys'
import { generateChartConfig } from '#app/Directives/SurveyChart/surveyChartCtrl'
import { resultOf } from './answers'

/**
 * One name begins with the other, so matching by a part of the text would mark both.
 */
const AnswerOptions = [{ name: 'Salad' }, { name: 'Salad bar' }]
/**
 * Each answer gets a day of its own, from March 1 on. The single digit after the zero allows nine
 * at most.
 */
const history = (...answers: PreviousAnswer['Answer'][]) =>
  answers.map((Answer, index) => ({ Answer, SubmissionDateTime: `2024-03-0${index + 1} 17:30:00`, AllowNotSure: true, Min: '3', Max: '' }))

// Numbers are traced to places: a `fivescale` answer of 2 takes index 1, `Rarely`, and a
// `true_false` answer of 0 is second in `['1', '0']`, so it takes the second label.
test.each<[Partial<SurveyAnswerRow>, string[]]>([
  [{ Type: 'yes_no', Answer: 'notsure' }, ["I Don't Know"]],
  [{ Type: 'true_false', Answer: 0 }, ['False']],
  [{ Type: 'fivescale', Answer: '2', SubOptions: ['Never', 'Rarely'] }, ['Rarely']],
  [{ Type: 'minmax', Answer: 0 }, ['0']],
  [{ Type: 'datepicker', Answer: '3/4/2019', AnswerOptions, PreviousAnswers: history('3/4/2019') }, ['3/4/2019']],
  [{ Type: 'multiple_choice', Answer: 'Salad bar', AnswerOptions }, ['Salad bar']],
  [{ Type: 'multicheck', Answer: ['Salad'], AnswerOptions, PreviousAnswers: history(['Salad']) }, ['Salad']],
  [{ Type: 'tenscale', Answer: '7', PreviousAnswers: history('6', '7') }, ['7']],
])('the results of %j mark %j', (row, marked) => {
  const shown = resultOf({ Question: '', Type: '', ...row })
  expect(shown.options.filter((option) => shown.chosen.has(option))).toEqual(marked)
})

test('charts keep decimals, and give the special answers places of their own', () => {
  // Months count from 0, so 2 is March. This is local midnight although the answers came at 17:30:
  // points are placed by day.
  const day = (date: number) => new Date(2024, 2, date).getTime()
  // The empty `Max` must become undefined, not 0, and `notsure` leaves a gap in the line while its
  // own series marks the day.
  expect(generateChartConfig(history(7.9, 'notsure'), 'minmax')!.option).toMatchObject({
    yAxis: [{ min: 3, max: undefined }, { min: 0 }],
    series: [
      {
        data: [
          [day(1), 7.9],
          [day(2), null],
        ],
      },
      { name: "I Don't Know", yAxisIndex: 1, data: [[day(2), 0]] },
    ],
  })
  // The special answers take 0 and 1 here, so the answer 3 is drawn at 4, while the table still
  // says 3.
  expect(generateChartConfig(history('3', 'notsure', 'noresponse'), 'fivescale', 'unknown')).toMatchObject({
    option: {
      series: [
        {
          data: [
            [day(1), 4],
            [day(2), 0],
            [day(3), 1],
          ],
        },
      ],
    },
    table: {
      rows: [
        ['Mar 1, 2024', '3'],
        ['Mar 2, 2024', "I Don't Know"],
        ['Mar 3, 2024', 'Prefer Not to Say'],
      ],
    },
  })
  expect(generateChartConfig(history('1', '0', 'noresponse'), 'yes_no')!.table.rows.map((row) => row[1])).toEqual([
    'Yes',
    'No',
    'Prefer Not To Say',
  ])
})

test('an attestation passes with Yes alone, with one right tick, and with any text', () => {
  const question = (Type: Question['Type'], ...right: string[]): Question => {
    return {
      Question: '',
      Type,
      AnswerOptions: right.length ? ['Yes', 'No'].map((name) => ({ name, correct: right.includes(name) })) : undefined,
    }
  }
  // Only `No` is marked as correct, yet `1` passes: for `yes_no` the marks don't count.
  expect(['1', '0'].map((answer) => attests(question('yes_no', 'No'), answer))).toEqual([true, false])
  // A wrong tick beside the right one does no harm, but the right one must be there.
  expect([['Yes', 'No'], ['Yes']].map((answer) => attests(question('multicheck', 'No'), answer))).toEqual([true, false])
  expect(attests(question('text'), 'anything')).toBeUndefined()
})
