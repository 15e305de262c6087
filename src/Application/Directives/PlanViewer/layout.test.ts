/*
 * Checks how a plan's details are laid out and put into words for employees and for staff. Small
 * builders make entries, conditions and whole plans; `layOut`, `rulesOf`, `amountOf` and
 * `recordingOf` turn them into rows, rules and texts. The helpers flatten the markup, so each
 * expectation is a plain sentence. Ids are given now as numbers, now as text, because the layout
 * has to match them either way.
 */
import { expect, test } from 'vitest'
import type { BenefitDetails, ExplainedCondition, ExplainedIPAT, PlanObjectID } from '#contract/Plan'
import { layOut } from './layout'
import type { Operators } from './maxima'
import { recordingOf } from './recording'
import { amountOf, rulesOf, words } from './sentences'

/**
 * The tables below use these numbers: operator 5 there is `MaxRecordings`, for example.
 */
const operators = {
  MaxValue: 1,
  MaxValueFamily: 2,
  AllMaxValues: [1, 2],
  Requirement: 3,
  RequirementAtFacility: 4,
  MaxRecordings: 5,
  MinRecordings: 6,
  GracePeriodDays: 7,
  NoEarningsDays: 8,
} as NonNullable<Operators>
/**
 * The type name follows from the id, so entry 2 appears as "T2" in the expected texts. What is in
 * `more` wins over the defaults.
 */
const entry = (id: number, more?: Partial<ExplainedIPAT>): ExplainedIPAT => ({
  PlanActivityTypeID: id,
  ActivityTypeID: id,
  Type: `T${id}`,
  ImageUrl: '',
  UnitSingular: 'visit',
  UnitPlural: 'visits',
  ...more,
})
/**
 * The ids go in twice, as a plain list and as groupings, since a condition names its entries in
 * both forms.
 */
const condition = (
  ConditionID: PlanObjectID,
  ConditionOperatorID: number,
  Value: number,
  Timespan: string,
  ids: PlanObjectID[],
): ExplainedCondition => ({
  ConditionID,
  ConditionOperatorID,
  Value,
  Timespan,
  PlanActivityTypeIDs: ids,
  ConditionGroupings: ids.map((PlanActivityTypeID) => ({ PlanActivityTypeID })),
})
/**
 * An icon becomes its title in brackets, and runs of white space become one space, so the
 * expectations do not depend on the layout of the markup. No markup gives an empty text.
 */
const named = (markup = '') =>
  markup
    .replace(/<img[^>]* title="(\w+)">/g, '[$1]')
    .replace(/\s+/g, ' ')
    .trim()

/** The first two entries earn together, the third alone; each is under every maximum that names it. */
function planWith(MaxConditions: ExplainedCondition[], first?: Partial<ExplainedIPAT>): BenefitDetails {
  // Compares ids as numbers because the conditions mix `'1'` and `2`. The entry's copy gets its
  // condition id as text while the plan keeps the number, so the layout must match the two across
  // types.
  const under = (id: number) =>
    MaxConditions.filter((each) => each.PlanActivityTypeIDs!.map(Number).includes(id)).map((each) => ({
      ...each,
      ConditionID: `${each.ConditionID}`,
    }))
  return {
    ShortFormat: '$%s',
    EarningsPlanActivityTypes: [1, 2, 3].map((id) =>
      entry(id, { BenefitPerActivity: 2, ConditionGroupings: under(id), ...(id === 1 && first) }),
    ),
    EarningsConditions: [condition(90, 0, 2, '', [1, 2]), condition(91, 0, 2, '', ['3'])],
    MaxConditions,
  }
}
/**
 * A family maximum ends in the word "family", which makes the flag visible in the compared text.
 */
const linesOf = (plan: BenefitDetails, known: Operators, isStaff = false) =>
  layOut(plan, known, isStaff).maxima.map((line) => words(line.amount, line.text, named(line.activities), line.isForFamily && 'family'))

test('a maximum is told inside its rows or below them, never in both places and never in neither', () => {
  // Condition 1 covers exactly the two entries that earn together, so it is told inside their
  // rows. Conditions 2 and 3 reach across panels and go below. Condition 4 has a title and
  // condition 5 is hidden from employees; neither is expected below. Condition 6 belongs to entry
  // 1, which is itself hidden from employees.
  const plan = planWith(
    [
      condition(1, 1, 5, 'day', ['1', 2]),
      condition(2, 1, 20, 'week', [2, 3]),
      condition(3, 2, 500, 'year', [1, 2, 3]),
      { ...condition(4, 1, 7, 'month', [1]), BenefitTitle: 'Shoes' },
      { ...condition(5, 1, 8, 'month', [1]), HideFromEmployee: true },
      condition(6, 1, 9, 'day', [1]),
    ],
    { HideFromEmployee: true },
  )
  const below = ['$20 maximum per week for [T2] [T3]', '$500 maximum per year for All Activities family']
  expect(linesOf(plan, operators, true)).toEqual(below)
  // Staff see the row of entry 1 and find the $9 maximum in it. For others that row is hidden, so
  // the maximum has to move below.
  expect(linesOf(plan, operators)).toEqual([...below, '$9 maximum per day for [T1]'])
  // While the operators are unknown, even the $5 maximum that fits its rows is listed below.
  expect(linesOf(plan, undefined)[0]).toBe('$5 maximum per day for [T1] [T2]')

  // The second row takes the maximum from `inlineMaxima`, which completes the check that it is
  // told in one of the two places.
  const { entry: second, inlineMaxima } = layOut(plan, operators, false).earnings[0]!.rows[1]!
  expect(rulesOf(second, inlineMaxima, plan, operators).map((rule) => words(rule.start, named(rule.activities)))).toEqual([
    'You can earn up to $5 per day for [T1] [T2]',
  ])
})

// Hiding entry 1 passes both the first place and the amount to entry 2. Staff still see entry 1,
// so there it keeps them.
test('the first row that shows tells what its panel earns', () => {
  const rows = (isStaff: boolean) =>
    layOut(planWith([], { HideFromEmployee: 1 }), operators, isStaff).earnings[0]!.rows.map((row) => [
      row.isShown,
      row.isFirst,
      row.amount?.figure,
    ])
  expect(rows(true)).toEqual([
    [true, true, '$2'],
    [true, false, undefined],
  ])
  expect(rows(false)).toEqual([
    [false, false, undefined],
    [true, true, '$2'],
  ])
})

// Operator 4 adds the facility, "to a gym" or "of a gym", and operator 3 does not. The value picks
// singular or plural, and an empty timespan reads as the timeframe.
test.each<[number, number, string, string]>([
  [4, 4, 'frontloaded quarter', '4 visits in each quarter to a gym'],
  [3, 1, 'year', '1 visit in a year'],
  [4, 2, '', '2 visits during the timeframe of a gym'],
])('a requirement of operator %i and value %i over "%s" reads "%s"', (operator, value, timespan, text) => {
  const [locked, required] = [entry(1, { DocRequirementName: 'gym' }), entry(2)]
  // The second condition names the same two entries in reverse order, yet one requirement is
  // expected, worded by the first. Entry 1 also earns, so it is what gets unlocked, and only entry
  // 2 remains as a row.
  const plan = {
    ShortFormat: '$%s',
    EarningsPlanActivityTypes: [locked],
    RequirementsPlanActivityTypes: [locked, required],
    RequirementConditions: [condition(1, operator, value, timespan, [1, 2]), condition(2, 3, 9, 'day', [2, 1])],
    LongestTimespanName: 'Plan',
    MaxBenefitTimespan: 'year',
    LongestTimespanReferenceDate: '2024-03-22',
  }
  const { requirements, restart } = layOut(plan, operators, false)
  expect(requirements.map((each) => [named(each.unlocks), `${each.count} ${each.text}`, each.rows.map((row) => row.entry)])).toEqual([
    ['[T1]', text, [required]],
  ])
  // Month and day come from the reference date, 2024-03-22; its year is not told.
  expect(restart).toBe('The Plan Year restarts every March 22nd')
})

// The rows cover a linear earning, a fixed one, a bare requirement and one point per point. The
// text '0.00' must count as no linear earning although it is a non-empty string, and a threshold
// given as '4' must read like a number.
test.each<[Partial<ExplainedIPAT>, string]>([
  [{ BenefitPerActivity: 2, BenefitThreshold: 10 }, '2 points / visit after 10 visits per month'],
  [{ BenefitFixedEarning: 1, BenefitPerActivity: '0.00', BenefitThreshold: 1 }, '1 point for 1 or more visit per month'],
  [{ RequirementValue: 1, BenefitThreshold: '4' }, 'Requires 4 or more visits per month for credit'],
  [{ BenefitPerActivity: 1, UnitSingular: 'point', UnitPlural: 'points' }, 'points'],
])('%j is headed "%s"', (more, text) => {
  const amount = amountOf(entry(1, { BenefitThresholdTimespan: 'month', ...more }), { Unit: 'point', ShortFormat: '%s' }, true)
  expect(words(amount?.figure, amount?.text)).toBe(text)
})

const late = 'To receive credit, this activity must be reported'
// For operator 7, a value of 0 means the same day or the end of the plan year, and -1 gives no
// rule. Nor is there one when the activity cannot be self-reported. For operator 8 the sign picks
// the side: -5 counts back from the end of the month, 5 onward from its beginning.
test.each<[number, number, string, string | undefined, Partial<ExplainedIPAT>?]>([
  [5, 1, 'day', 'You can earn credit for this activity up to once per day'],
  [6, 3, 'week', 'To receive credit, report this activity at least 3 times per week'],
  [7, 7, 'day', `${late} within 7 days after completing it (Jan 5)`],
  [7, 0, 'day', `${late} on the same day as completing it (Jan 5)`],
  [7, 0, 'year', `${late} before the end of the Plan year (Jan 5)`],
  [7, 1, 'year', `${late} within 1 day after the end of the Plan year (Jan 5)`],
  [7, -1, 'day', undefined],
  [7, 7, 'day', undefined, { AllowSelfReportedActivity: false, AllowQRCodeActivity: true }],
  [8, -5, 'month', 'No credit will be granted for activities within 5 days of the end of the month (after Jan 5)'],
  [8, 5, 'month', 'No credit will be granted for activities within 5 days of the beginning of the month (before Jan 5)'],
])('operator %i with %i a %s reads "%s"', (operator, value, timespan, text, more?) => {
  const rule = condition(1, operator, value, timespan, [1])
  // The deadline stands on the entry's own grouping, not on the plan's condition, so the rule must
  // take it from there.
  const own = entry(1, { AllowSelfReportedActivity: true, ConditionGroupings: [{ ...rule, DeadlineFormatted: 'Jan 5' }], ...more })
  const plan = {
    ShortFormat: '$%s',
    LongestTimespanName: 'Plan',
    EarningsPlanActivityTypes: [entry(2)],
    RequirementsPlanActivityTypes: [own],
    RecordingConditions: [rule],
  }
  // Only the first rule is compared. Without any rule the result is undefined, which is what the
  // rows without a text expect.
  expect(
    rulesOf(own, [], plan, operators).map((each) => words(each.start, each.activities, each.end, each.deadline && `(${each.deadline})`))[0],
  ).toBe(text)
})

// Peer reporting alone yields no method. An administrator's credit is told to staff, or to
// employees when there is no other way. Where a single method is left its text is a whole
// sentence, as in the third row; the article follows the document's name, as in "an invoice".
test.each<[Partial<ExplainedIPAT>, boolean, string[]]>([
  [{ AllowPeerReportedActivity: 1 }, false, []],
  [{ AllowPeerReportedActivity: 1, AllowSelfReportedActivity: 1 }, false, ['Manually report it']],
  [{ AllowAdminReportedActivity: 1, AllowSelfReportedActivity: 1 }, false, ['To earn credit for this activity you can manually report it']],
  [
    { AllowAdminReportedActivity: 1, AllowSelfReportedActivity: 1 },
    true,
    ['Manually report it', 'Your company administrator can grant you credit'],
  ],
  [{ AllowAdminReportedActivity: 1 }, false, ['Your company administrator can grant you credit for this activity']],
  [{ AllowAdminReportedActivity: 1, AllowSystemReportedActivity: 1 }, false, ['This activity will be reported automatically']],
  [
    { AllowDocUploadActivity: 1, DocName: 'invoice' },
    false,
    ['To earn credit for this activity upload an invoice that matches the following criteria:'],
  ],
])('%j, for staff: %s', (flags, isStaff, texts) => {
  expect(recordingOf(entry(1, flags), isStaff).methods.map((each) => each.text)).toEqual(texts)
})
