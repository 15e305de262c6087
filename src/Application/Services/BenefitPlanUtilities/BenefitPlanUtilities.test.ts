/*
 * Checks how a plan's figures and conditions are put into words, how conditions find their
 * entries, and how a copied plan gets its new ids. Small builders make the data: `entry` and
 * `over` give the explained form that the texts read, `stored` the form with nested conditions
 * that copying and grouping read. Ids appear now as numbers, now as strings, because both forms
 * must name the same object.
 */
import { expect, test } from 'vitest'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { BenefitDetails, ExplainedCondition, ExplainedIPAT, Plan, PlanObjectID, StoredIPAT } from '#contract/Plan'
import * as plans from './BenefitPlanUtilities'

/**
 * A plan with a `Unit` shows the bare number and puts the unit in the text, so this `ShortFormat`
 * must not appear in any result. `money` has no unit, so there the format wraps the amount.
 */
const points = { Unit: 'point', ShortFormat: '%s pts' }
const money = { ShortFormat: '$%s' }
const miles = { UnitSingular: 'mile', UnitPlural: 'miles' }

// Amounts per unit below 0.01 are told for a power of ten: 0.002 has a logarithm of about -2.7,
// rounded down to -3, so it becomes $2 for 1000 steps, and 0.0003 becomes 3 points for 10000
// glasses. 0.015 is large enough to stay as it is, and so does a fixed 0.005, which isn't paid by
// the unit. 0.07 times 100 leaves a binary tail that must not show in "7%".
test.each<[Partial<ExplainedIPAT>, Partial<BenefitDetails>, string, string]>([
  [{ BenefitPerActivity: 5 }, points, '5', 'points / visit'],
  [{ BenefitPerActivity: '1.00' }, points, '1', 'point / visit'],
  [{ BenefitPerActivity: 0.5 }, points, '0.50', 'point / visit'],
  [{ BenefitPerActivity: 5 }, {}, '5', ' / visit'],
  [{ BenefitPerActivity: 0.25, ...miles }, money, '$0.25', ' / mile'],
  [{ BenefitPerActivity: 0.002, UnitSingular: 'step' }, money, '$2', ' / 1000 steps'],
  [{ BenefitPerActivity: 0.0025, UnitSingular: 'step' }, money, '$2.50', ' / 1000 steps'],
  [{ BenefitPerActivity: 0.0003, UnitSingular: 'glass', UnitPlural: 'glasses' }, points, '3', 'points / 10000 glasses'],
  [{ BenefitPerActivity: 0.015, ...miles }, money, '$0.015', ' / mile'],
  [{ BenefitFixedEarning: 0.005 }, money, '$0.005', ' each time'],
  [{ BenefitFixedEarning: 50, MaxBenefitRecordings: 1, MaxBenefitRecordingsTimespan: 'year' }, money, '$50', ' once per year'],
  [
    { BenefitFixedEarning: 10, MinBenefitRecordings: 4, MinBenefitRecordingsTimespan: 'month', EarningTimespan: 'quarter' },
    money,
    '$10',
    ' each time after the first 4 every month in a quarter',
  ],
  [{ BenefitFixedEarning: 10, EarningTimespan: 'month' }, points, '10', 'points each time in a month'],
  [{ BenefitStepEarning: 25, BenefitThreshold: 10 }, money, '$25', ''],
  [{ BenefitPerActivity: 0, BenefitFixedEarning: 20 }, money, '$20', ' each time'],
  [{ BenefitFixedEarning: 5, SecondaryValue: 2, ...miles }, money, '$5', '  for every 2 miles'],
  [{ BenefitFixedEarning: 5, SecondaryValue: '1', ...miles }, money, '$5', '  for every  mile'],
  [{ BenefitPercentageEarning: 0.075, BenefitPerActivity: 1 }, points, '7.5%', 'of purchase value'],
  [{ BenefitPercentageEarning: 0.07 }, money, '7%', 'of purchase value'],
  [{ RequirementValue: 3 }, money, '', ''],
  [{}, money, '', ''],
])('%j is told as it earns', (entry, plan, amt, text) => {
  const info = plans.getIPATInfo(entry, plan)
  expect([info.amt, plans.ipatInfoText(info), info.requirement]).toEqual([amt, text, !!entry.RequirementValue])
})

/**
 * One number serves as the id of the entry and of its activity type, so entries differ in type
 * unless a test overrides one of the two.
 */
const entry = (id: number, Type: string, more?: Partial<ExplainedIPAT>): ExplainedIPAT => ({
  PlanActivityTypeID: id,
  ActivityTypeID: id,
  Type,
  ImageUrl: `/${id}`,
  ...more,
})
/**
 * The first two share a unit and the third has none, which makes a mixed list fall back to
 * "activities". The third name holds characters that must be escaped in markup.
 */
const [walking, running, swimming] = [
  entry(1, 'Walking', miles),
  entry(2, 'Running', miles),
  entry(3, 'Swim <"fast">', { DocRequirementName: 'pool' }),
]
/**
 * The ids stand here twice, as a plain list and as groupings, since a condition carries both.
 */
const over = (...ids: PlanObjectID[]): ExplainedCondition => ({
  ConditionID: 1,
  ConditionOperatorID: 1,
  Value: 1,
  PlanActivityTypeIDs: ids,
  ConditionGroupings: ids.map((PlanActivityTypeID) => ({ PlanActivityTypeID })),
})

test('activities are named in words, or once for each type', () => {
  const all = [walking, running, swimming]
  const icon = '<img src="/3" width="34" height="34" alt="Swim &lt;&quot;fast&quot;&gt;" title="Swim &lt;&quot;fast&quot;&gt;"> '
  // Each title ends in a space and " or " starts with one, hence the two spaces.
  expect(plans.GetMiniActivityIcons(['1', 2], all, false, false, true, true)).toBe('Walking  or Running ')
  expect(plans.GetMiniActivityIcons([1, 2], [walking, running])).toBe('All Activities')
  expect(plans.GetMiniActivityIcons([3], all, true)).toBe('this activity')
  // Entries 3 and 4 have the same activity type, so one icon is left, and with a single part no
  // "or" is added.
  expect(plans.GetMiniActivityIcons([3, 4], [...all, { ...swimming, PlanActivityTypeID: 4 }], true, 1, true)).toBe(icon)
  // One of three earning entries is only a part of the plan, so the icon replaces "this activity".
  // With all three, the next line gets the words.
  expect(plans.GetMiniActivityIconsForPlan(over(3), { ...money, EarningsPlanActivityTypes: all }, true)).toBe(icon)
  expect(plans.GetMiniActivityIconsForPlan(over(1, 2, 3), { ...money, EarningsPlanActivityTypes: all }, true)).toBe('all activities')
  expect(plans.GetDocRequirementPhrase([1, '3'], all)).toBe('pool')
  // The three lists have a shared unit, mixed units and no entries. The last has no first entry to
  // take a unit from, so it reads like the mixed one.
  expect(
    [[walking, running], all, []].flatMap((list) => ['1', 2].map((Value) => plans.GetVerbFromIPATSorCondition(list, { Value }))),
  ).toEqual(['mile', 'miles', 'activity', 'activities', 'activity', 'activities'])
  expect(['week', 'frontloaded quarter', '6 months', '1st quarter'].map(plans.GetArticleAndTimespan)).toEqual([
    'a week',
    'each quarter',
    'the 6 months',
    'the 1st quarter',
  ])
})

// The later of the two starts counts. Eligibility in 2023 leaves the full year 2024, 1 March
// leaves whole months, and 15 March forces exact days. Two full years begin on 1 January too, but
// don't end in the same year, so they are told in months.
test.each([
  ['2023-05-10', '2024-01-01', '2024-12-31', '2024'],
  ['2024-03-01', '2024-01-01', '2024-12-31', 'Mar 2024 - Dec 2024'],
  ['2024-03-15 08:00:00', '2024-01-01', '2024-12-31', 'Mar 15 2024 - Dec 31 2024'],
  ['', '2024-04-01', '2024-04-30', 'Apr 2024'],
  [undefined, '2024-01-01', '2025-12-31', 'Jan 2024 - Dec 2025'],
])('eligible from %s, the period %s to %s is "%s"', (eligible, start, end, label) => {
  expect(plans.formatPlanDateRangeForDisplay(eligible, start, end)).toBe(label)
})

test('a condition finds its entries, whatever the form of their ids', () => {
  // `running` is in both lists. With `true` the condition gives back this shared entry, with
  // `false` the one that only the requirements have.
  const plan = { ...money, EarningsPlanActivityTypes: [walking, running], RequirementsPlanActivityTypes: [running, swimming] }
  expect(plans.getRequirementIPATSfromCondition(plan, over('2', 3, '3'), true)).toEqual([running])
  expect(plans.getRequirementIPATSfromCondition(plan, over('2', 3, '3'), false)).toEqual([swimming])
  // Here a repeated id repeats its entry, and the result follows the plan's order rather than that
  // of the ids.
  expect(plans.getRequirementIPATSfromIPATIDs(plan, [3, '2', 3])).toEqual([running, swimming, swimming])
  // The first grouping brings its own entry, which is used although the plan's earning list lacks
  // it. The second brings a deleted one, so entry 1 of the plan is expected in its place.
  const ConditionGroupings = [
    { PlanActivityTypeID: 3, ipat: swimming },
    { PlanActivityTypeID: '1', ipat: { ...swimming, isDeleted: true } },
  ]
  expect(plans.getEarningsIPATSfromCondition(plan, { ...over(), ConditionGroupings })).toEqual([swimming, walking])
  // The ids 3, 1 and "1", 3 are the same set, so only the first of these conditions stays.
  expect(plans.UniquePlanActivityTypeIDs([over(3, 1), over('1', 3), over(2)])).toEqual([over(3, 1), over(2)])
})

test('bunches are flagged where they begin and end', () => {
  // 1 and "1" are one bunch and get one header. The null in front has no bunch before it and isn't
  // flagged, unlike the undefined after the bunch.
  const entries = [null, 1, '1', undefined, 2].map((BunchID, index) => entry(index, '', { BunchID }))
  plans.setupIPATBunches({ ...money, EarningsPlanActivityTypes: entries })
  const flags = ['requiresBunchHeader', 'firstUnbunched', 'lastBenefitLine'] as const
  expect(entries.map((each) => flags.filter((flag) => each[flag]).join())).toEqual(['', flags[0], '', flags[1], `${flags[0]},${flags[2]}`])
})

/**
 * `SortOrder` is the negative id, so the plan's order is the reverse of the array's, and a result
 * in array order would fail.
 */
const stored = (id: number, ConditionID: PlanObjectID, ConditionOperatorID: number, more?: Partial<StoredIPAT>): StoredIPAT => ({
  PlanActivityTypeID: id,
  ActivityTypeID: id,
  BaseUnitID: 1,
  BunchID: null,
  SortOrder: -id,
  ConditionGroupings: [
    { ConditionGroupingID: id, PlanActivityTypeID: id, ConditionID, Condition: { ConditionID, ConditionOperatorID, Value: 1 } },
  ],
  ...more,
})

test('a copied plan has fresh ids, and what belonged together still does', () => {
  const requirement = { IPATDocRequirementID: 4, IPATDocRequirementOptions: [{ IPATDocRequirementOptionID: 5 }] } as IPATDocRequirement
  // Entries 1 and 2 share condition 7 in two forms, and the bunch is "9" in the entry but 9 in the
  // plan. Both links must survive the new ids.
  const entries = [stored(1, 7, 1, { BunchID: '9', IPATDocRequirements: [requirement] }), stored(2, '7', 1), stored(3, 8, 1)]
  const plan: Plan = { PlanID: 1, BaseUnitID: 1, Bunches: [{ BunchID: 9, Title: '' }], IPATs: entries }
  plans.ClearIDsFromPlan(plan)

  const [one, two, three] = entries.map((each) => each.ConditionGroupings![0]!)
  // Four places name the shared condition, in two groupings and the conditions inside them, and
  // must end up with one id.
  expect(new Set([one, two].flatMap((each) => [each!.ConditionID, each!.Condition.ConditionID])).size).toBe(1)
  expect([...plans.GetUniqueConditions(plan).keys()]).toEqual([one!.ConditionID, three!.ConditionID])
  expect(entries.map((each) => [each.PlanID, each.BunchID])).toEqual([
    [plan.PlanID, plan.Bunches![0]!.BunchID],
    [plan.PlanID, null],
    [plan.PlanID, null],
  ])
  const option = requirement.IPATDocRequirementOptions![0]!
  expect([one!.PlanActivityTypeID, requirement.PlanActivityTypeID, option.IPATDocRequirementID]).toEqual([
    entries[0]!.PlanActivityTypeID,
    entries[0]!.PlanActivityTypeID,
    requirement.IPATDocRequirementID,
  ])
  const ids = [
    plan.PlanID,
    entries[0]!.BunchID,
    one!.ConditionID,
    one!.PlanActivityTypeID,
    one!.ConditionGroupingID,
    option.IPATDocRequirementID,
    option.IPATDocRequirementOptionID,
  ]
  // Taking the five random characters off each id leaves its prefix, so the seven prefixes in a
  // row show that every kind was renewed. An old number such as 9 would remain and spoil the word.
  // The pattern also leaves out i, l, o, 0 and 1.
  expect(ids.map((id) => String(id).replace(/[a-hjkmnp-z2-9]{5}$/, '')).join('')).toBe('pbcigro')
})

test('entries are grouped by what they earn, in the order of the plan', () => {
  // Operator 99 isn't among the earning ones passed below, so entry 2 must be in no group. Entry 4
  // comes first by `SortOrder`, which puts condition 8 before 7.
  const plan = { PlanID: 1, BaseUnitID: 1, IPATs: [stored(1, 7, 1), stored(2, 5, 99), stored(3, '7', 1), stored(4, 8, 1)] }
  const groups = plans.GetIPATsGroupedByEarningConditionID(plan, { 1: { IsEarning: true } })
  expect([...groups].map(([key, entries]) => [key, entries.map((each) => each.PlanActivityTypeID)])).toEqual([
    ['str_8', [4]],
    ['str_7', [3, 1]],
  ])
  // The operator is asked for as a string but stored as a number.
  expect(plan.IPATs.map((each) => plans.GetFirstConditionByOperatorID(each, '99')?.ConditionID)).toEqual([
    undefined,
    undefined,
    5,
    undefined,
  ])
})
