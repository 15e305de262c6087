/*
 * Tests which answers to document questions are accepted, how far back an activity may have begun,
 * and which files a drop zone keeps. The questions come from `asked`, which fills in just the
 * fields a test needs and casts the rest away. Dates around today are computed at run time, so the
 * tests hold on any day.
 */
import { expect, test } from 'vitest'
import type { DocRequirement, DocRequirementOption, IPATDocRequirement } from '#contract/DocRequirements'
import type { DocAnswer } from '#contract/Documents'
import { serverDay, startOfDay } from '#framework/dates'
import { isAccepted, warningFor } from './answers'
import { createDropZone } from './dropZone'

/**
 * Options are numbered from 1 and the first is unavailable, so with two of them 2 can be chosen, 1
 * cannot, and 3 does not exist.
 */
const asked = (id: number, requirement: Partial<DocRequirement>, options: Omit<DocRequirementOption, 'Option'>[] = []) =>
  ({
    IPATDocRequirementID: id,
    DocRequirement: requirement,
    IPATDocRequirementOptions: options.map((DocRequirementOption, index) => ({
      IPATDocRequirementOptionID: index + 1,
      Available: index > 0,
      DocRequirementOption,
    })),
  }) as IPATDocRequirement

// Each row gives a type, the answers it accepts and the answers it refuses.
test.each<[DocRequirement['InputType'], DocAnswer['Answer'][], DocAnswer['Answer'][]]>([
  ['double', [0.5], [0, '']],
  ['text', ['Ada'], ['', ' ']],
  ['boolean', [1], [0, '']],
  ['option', [2], [1, 3, '']],
  ['date', ['2023-03-01', '2023-03-01T08:00:00.000Z'], ['', 'invalid']],
  ['dates', [['2023-03-01T08:00:00.000Z'], '03/01/2023,03/08/2023'], [['2023-03-01T08:00:00.000Z', ''], '03/01/2023,02/31/2023', '']],
])('answers of the type %s', (InputType, good, bad) => {
  const question = asked(1, { InputType }, [{}, {}])
  // Filtering both lists together catches a good answer that is refused as well as a bad one that
  // is accepted.
  expect([...good, ...bad].filter((answer) => isAccepted(question, answer, [], []))).toEqual(good)
})

const date = asked(1, { InputType: 'date', IsActivityDate: true, StartDate: '2023-03-01' })
/**
 * Counted back from 2023-03-01, the third is the longest: three months reach 2022-12-01, while 40
 * days only reach January.
 */
const lengths = [
  {},
  { Timespan: 'week', TimespanAmount: 2 },
  { Timespan: 'month', TimespanDivisions: 3 },
  { Timespan: 'day', TimespanAmount: 40 },
]
/**
 * Its number, 2, is the one that the recorded answer below refers to.
 */
const duration = asked(2, { InputType: 'option', IsActivityDuration: true }, lengths)

test.each([
  ['the chosen duration', [duration], 2, '2023-02-15'],
  ['a choice without a time span', [duration], 1, '2023-03-01'],
  ['the longest duration while none is chosen', [duration], '', '2022-12-01'],
  ['the start where nothing lasts', [], '', '2023-03-01'],
])('the earliest date follows from %s', (_, IPATDocRequirements, Answer, earliest) => {
  const passes = (day: string) =>
    isAccepted(date, day, [{ IPATDocRequirements }], [{ PlanActivityTypeID: 1, Answers: [{ IPATDocRequirementID: 2, Answer }] }])
  // The day and the one before it pin the limit from both sides.
  expect([earliest, serverDay(startOfDay(earliest).subtract(1, 'day'))].map(passes)).toEqual([true, false])
})

test('a duration without choices sets no limit, and a day to come only warns', () => {
  // The activity starts in 2023, so a day in 2001 passes only where no limit applies.
  expect(isAccepted(date, '2001-01-01', [{ IPATDocRequirements: [asked(2, { IsActivityDuration: true })] }], [])).toBe(true)
  const tomorrow = serverDay(startOfDay().add(1, 'day'))
  expect([isAccepted(date, tomorrow, [], []), !!warningFor(date, tomorrow), !!warningFor(date, serverDay())]).toEqual([true, true, false])
})

test('a zone for one file takes 20,000,000 bytes and no more, and keeps its file beside a refused one', () => {
  const zone = createDropZone({ accept: 'image/*,.pdf', wrongType: 'Wrong type', most: 1 })
  const add = (name: string, size: number) => zone.add({ name, size, type: '' } as File)
  add('first.pdf', 1)
  add('second.PDF', 20_000_000)
  add('third.pdf', 20_000_001)
  // The second file took the place of the first, and its capitals still match ".pdf"; the third is
  // one byte too large and stays beside it as refused.
  expect([zone.taken.map((each) => each.filename), zone.files.length, !!zone.sizeError]).toEqual([['second.PDF'], 2, true])
  add('notes.txt', 1)
  // A newly refused file replaces the earlier refused one, so the size error goes, but the good
  // file remains.
  expect([zone.files.map((each) => each.refusal), zone.sizeError]).toEqual([[undefined, 'Wrong type'], ''])
})
