/*
 * Tests how organisations set up their sign-in pages and invitation codes, and what visitors can
 * then do with them. Most cases save changed feature sets as staff or as an admin, then act as a
 * visitor who signs up or opens a page. The saved settings carry over from step to step within a
 * test, so the order of the calls matters; state is reset between tests.
 */
import { beforeEach, expect, test } from 'vitest'
import type { FeatureSet } from '#contract/Menu'
import { organizationOf } from '../data/organizations'
import { personByEmail } from '../data/people'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { todayIn } from '../tools/dates'

/**
 * A member's call with its session emptied, so that nobody is signed in.
 */
const visitor = (): Call => ({ ...callOf('member'), session: { handle: '', notes: {} } })
const staff = () => callOf('staff', 'admin')
/**
 * Sends all groups of organisation 1, with the changes merged in by FeatureSetID.
 */
const save = (who: string | Call, changes: Record<number, Partial<FeatureSet>>) =>
  ask(who, 'CompanySettings\\Products\\SaveOrganizationFeatureSets', {
    featuresets: organizationOf(1)!.FeatureSets.map((group) => ({ ...group, ...changes[group.FeatureSetID] })),
  })
const signUp = (email: string, featuresetCode: string, employeeid?: string) =>
  ask(visitor(), 'Auth\\AuthSignUp', { employeeid, featuresetCode, email, password: 'secret1', firstName: 'Ann', lastName: 'Poe' })

beforeEach(resetAll)

test('each fault of a slug or a code is a line', async () => {
  const { message } = await save(staff(), {
    1: { Slug: 'HARBOR', ShortCode: '' },
    2: { CustomLoginChoice: 'on' },
    9: { Slug: 'a/b', ShortCode: 'summer' },
  })
  // Faults come in the order of the groups, the suffix before the code. Group 2 has its page
  // switched on without a suffix, hence the third line.
  expect(message!.split('\n')).toEqual([
    'All employees: Custom Login suffix "HARBOR" is taken.',
    'All employees: Invitation code is required.',
    'Seasonal staff: Custom Login suffix is required.',
    'Complete health: Custom Login suffix may only have letters, digits and hyphens.',
    'Complete health: Invitation code "summer" is taken.',
  ])
})

test('only staff change a code and the confirmation; who claims a listed account confirms all the same', async () => {
  const change = { 1: { ShortCode: 'SUNNY', needsRegistrationConfirmationChoice: 'off' } } as const
  await save('admin', change)
  // The admin's new code was not taken over, so the old one still works below.
  expect((await signUp('one@example.org', 'SUNNY')).success).toBe(false)
  await signUp('one@example.org', 'BRIGHT')

  await save(staff(), change)
  for (const code of ['BRIGHT', 'SUMMER', 'juniper']) expect((await signUp('two@example.org', code)).success).toBe(false)
  await signUp('two@example.org', 'sunny')
  await signUp('new@example.com', 'SUNNY', personByEmail('new@example.com')!.EmployeeIDLong)
  // The first joined while confirmation was on. The second joined after it was switched off. The
  // third claimed a listed account with an employee ID, and is confirmed regardless.
  expect(['one@example.org', 'two@example.org', 'new@example.com'].map(personByEmail)).toMatchObject(
    [true, false, true].map((NeedsConfirmation) => ({ FeatureSetID: 1, NeedsConfirmation })),
  )
})

test('who joins by a code is a member from the day on that it is where they are', async () => {
  const zones = ['Pacific/Auckland', 'America/Los_Angeles']
  for (const tz of zones) {
    const who = { email: `${tz}@example.org`, password: 'secret1', firstName: 'Ann', lastName: 'Poe' }
    await ask({ ...visitor(), tz }, 'Auth\\AuthSignUp', { featuresetCode: 'BRIGHT', ...who })
  }
  // Auckland is 19 to 21 hours ahead of Los Angeles, so the two dates usually differ.
  expect(zones.map((tz) => personByEmail(`${tz}@example.org`)?.EligibilityStart)).toEqual(zones.map(todayIn))
})

test('a page opens its plan and its questions while it is on, and never tells the code', async () => {
  const opens = async () => [
    !!(await ask(visitor(), 'Auth\\AuthCustomLogin', { slug: 'Health' })).payload!.orgName,
    (await ask(visitor(), 'MyBenefits\\BenefitDetails', { planID: 3 })).success,
    (await ask(visitor(), 'Help\\ShowHelp', { panelIDs: 'userfaq', employerID: 1, featureSetID: 9 })).success,
  ]
  await save(staff(), { 9: { CustomLoginChoice: 'on', Slug: 'health', PublicSignUpChoice: 'on', ShortCode: 'HUSH' } })
  expect(await opens()).toEqual([true, true, true])
  expect(JSON.stringify(await ask(visitor(), 'Auth\\AuthCustomLogin', { slug: 'health' }))).not.toContain('HUSH')
  // One panel that is not open to visitors refuses the whole request, though userfaq alone is
  // answered.
  expect((await ask(visitor(), 'Help\\ShowHelp', { panelIDs: 'userfaq,sso-details', employerID: 1, featureSetID: 9 })).success).toBe(false)
  await save('admin', { 9: { CustomLoginChoice: 'off' } })
  expect(await opens()).toEqual([false, false, false])
})
