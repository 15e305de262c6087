/*
 * Checks which conditions become header bars, plain lines or neither, how an amount is read out of
 * formatted text, and how a period is labelled. The conditions come from small factories, and each
 * expected layout is one string in the order of the input.
 */
import { expect, test } from 'vitest'
import type { Constants } from '#contract/Constants'
import type { EarningsConditionRow } from '#contract/MyBenefits'
import { amountIn, prepareConditions } from './conditions'
import { getFormattedDateFromTimespan } from './earningsRowCtrl'

const operators = { MaxValue: 1, Requirement: 2, Threshold: 3 } as Constants['ConditionOperator']
/**
 * Adds one requirement after the `types` earning entries; it must not count toward "all
 * activities".
 */
const row = (conditionOperatorID: number, types: number, maxAmount: number, benefitAmount = 0): EarningsConditionRow => ({
  conditionOperatorID,
  maxAmount,
  benefitAmount,
  formattedBenefit: '',
  formattedMaxBenefit: '',
  ipatDisplayInfo: [...Array.from({ length: types }, () => false), true].map((isRequirement) => ({
    Type: '',
    ImageUrl: '',
    isRequirement,
  })),
})
const all = row(1, 3, 100)
const some = (most: number, earned?: number) => row(1, 2, most, earned)

test.each<[string, EarningsConditionRow[]]>([
  ['header header line', [some(10), some(20), some(15)]],
  ['header header line', [some(20), some(10, 1), some(10, 0.99)]],
  ['header header line', [all, some(10, 1), some(500)]],
  ['line nowhere header', [some(10, 5), all, all]],
  ['line line', [row(2, 3, 1, 1), row(3, 3, 5, 5)]],
])('conditions stand in: %s', (places, conditions) => {
  const before = structuredClone(conditions)
  expect(
    prepareConditions(conditions, operators, 3)
      .map((each) => (each.showInHeader ? 'header' : each.show ? 'line' : 'nowhere'))
      .join(' '),
  ).toBe(places)
  expect(conditions).toEqual(before)
})

test('a locked amount is read out of its text', () => {
  expect(['$1,250.50', '1,250 pts.', '$.50', '', null].map(amountIn)).toEqual([1250.5, 1250, 0.5, 0, 0])
})

// 2024-03-06 is a Wednesday, so its week runs from Sunday, March 3.
test.each([
  ['2024-01-01', 'year', '2024'],
  ['2024-06-30', '6 months', 'H1 2024'],
  ['2024-07-01', '6 months', 'H2 2024'],
  ['2024-10-01', 'frontloaded quarter', 'Q4 2024'],
  ['2024-03-01', 'month', 'March 2024'],
  ['2024-03-06', 'week', 'Mar 3 - Mar 9'],
  ['2024-03-06', 'day', undefined],
])('%s as a %s is "%s"', (date, timespan, label) => {
  expect(getFormattedDateFromTimespan(date, timespan)).toBe(label)
})
