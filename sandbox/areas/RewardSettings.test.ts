/*
 * Calls the save answer of the reward settings directly, with a bare session, and checks which
 * splits it takes and what a new split does to rewards already earned. The sample members differ
 * in what they are offered and in whether a bank account is linked. Balances are read afresh
 * through balancesOf before and after a save. State is reset before each test, since saves and
 * edited records would otherwise carry over.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Call } from '../server/answers'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { balancesOf } from '../payouts/accounts'
import { resetAll } from '../server/state'
import { answers } from './RewardSettings'

beforeEach(resetAll)

/**
 * Turns a map of type ID to percentage into the array that the answer takes. Object.entries gives
 * the keys as strings, so Number brings the IDs back.
 */
async function save(email: string, shares: Record<number, number>) {
  const empPayPrefsArray = Object.entries(shares).map(([id, DistributionPercentage]) => ({
    DisbursementTypeID: Number(id),
    DistributionPercentage,
  }))
  const call = { session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {} } as Call
  return (await answers['RewardSettings\\SaveRewardSettings']!({ empPayPrefsArray }, call)).success
}

test.each<[string, Record<number, number>, boolean]>([
  ['member@example.com', { 1: 50, 2: 49 }, false],
  ['member@example.com', { 1: 101, 2: -1 }, false],
  ['member@example.com', { 5: 100 }, false],
  ['member@example.com', {}, false],
  ['several@example.com', { 5: 100 }, true],
  ['sso@harbortransit.test', { 1: 100 }, false],
  ['sso@harbortransit.test', { 3: 100 }, true],
])('%s saves %o: %s', async (email, shares, isTaken) => expect(await save(email, shares)).toBe(isTaken))

test('a new split leaves what was earned where it is', async () => {
  const balances = () =>
    balancesOf(personByEmail('bank@example.com')!)
      .filter((each) => each.Balance)
      .map((each) => [each.Type, each.Balance])
  const before = balances()
  expect(await save('bank@example.com', { 3: 100 })).toBe(true)
  // Makes sure that the comparison below is not one of two empty lists.
  expect(before).toHaveLength(3)
  expect(balances()).toEqual(before)
})

test.each<[string, Record<number, number>, boolean]>([
  ['setup', { 1: 100 }, true],
  ['noescrow', { 1: 100 }, true],
  ['member', { 1: 50, 2: 50 }, false],
  ['bank', { 1: 100 }, false],
])("%s@'s new split %o takes what no bank account waits for along: %s", async (name, split, isTaken) => {
  const member = personByEmail(`${name}@example.com`)!
  const balances = () =>
    Object.fromEntries(balancesOf(member).flatMap((each) => (each.Balance ? [[each.DisbursementTypeID, each.Balance]] : [])))
  const { 1: mall = 0, 2: deposit = 0, ...others } = balances()
  await save(member.Email!, split)
  expect(deposit).toBeGreaterThan(0)
  // If the deposit is taken along, key 2 must be gone, because balances() leaves out zeros, and
  // type 1 holds both sums. Otherwise both stay as they were. The sums are compared with closeTo
  // because adding fractions may round.
  expect(balances()).toEqual({ ...others, 1: expect.closeTo(mall + (isTaken ? deposit : 0)), ...(!isTaken && { 2: deposit }) })
})

test('what is deleted after a new split is taken from the ways that got it', async () => {
  const member = personByEmail('shopper@example.com')!
  const waiting = () => balancesOf(member).map((each) => each.Balance)
  await save('shopper@example.com', { 3: 100 })
  const [inMall] = waiting()
  // Takes 1 from a record after the split was changed; the whole 1 must come off the first
  // balance, and the other must stay at 0 instead of going negative.
  recordsOf(member).find((each) => each.BenefitAmount >= 1)!.BenefitAmount -= 1
  expect(waiting()).toEqual([expect.closeTo(inMall! - 1), 0])
})
