/*
 * Checks the list from which an audience is picked, together with what the stored picks do to
 * isFor. The tests save rows as the page would, list them again through CRUD\CyberFilters and look
 * at the ticks, the counts and the group names.
 */
import { beforeEach, expect, test } from 'vitest'
import type { AudienceKind, AudienceRow } from '#contract/Audiences'
import { groupKey, isFor, memberKey, saveAudience } from '../data/audiences'
import { resourcesOf } from '../data/resources'
import { personByEmail, personByID } from '../data/people'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

const Group = { id: 'Group', displayName: 'Group', field: 'Group' }
const maya = () => personByID(101)!

/**
 * Asks for the groups unless more says otherwise: groupKeys opens one group, and empty rowGroups
 * give a flat list. A refused request comes back as undefined, which differs from an empty list.
 */
async function list(who: string | Call, objectvalue: AudienceKind, id: string | number, more: object = {}) {
  const params = { objectvalue, objectids: [id], offset: 0, limit: 1000, rowGroups: [Group], groupKeys: [], ...more }
  const { payload } = await ask(who, 'CRUD\\CyberFilters', params)
  return (payload as { data: AudienceRow[] } | undefined)?.data
}
const named = (rows: AudienceRow[] | undefined, name: string) => rows?.find((each) => each.Group === name)

beforeEach(resetAll)

test('what staff keep for everybody lists the groups of all organizations, whomever they act for', async () => {
  const lists = await Promise.all(['staff', callOf('staff', 'member')].map((who) => list(who, 'Discount', 1)))
  // The person staff act for must not narrow the list.
  expect(lists[0]).toEqual(lists[1])
  const retail = named(lists[0], 'Brightwater Foods: Retail')!
  saveAudience('Discount', 1, [{ ...retail, deleteThis: false }])
  const reached = ['member', 'staff', 'large'].map((who) => isFor(personByEmail(`${who}@example.com`)!, 'Discount', 1))
  // The pick is one group of one organization, so the other two are no longer reached.
  expect(reached).toEqual([true, false, false])

  // An administrator lists a single organization, so its groups stand there without the
  // organization's name in front.
  expect(named(await list('admin', 'Resource', resourcesOf.current.get(1)![0]!.ResourceIDLong), 'Retail')).toBeDefined()
  expect(await list('admin', 'Discount', 1)).toBeUndefined()
  expect(await list('partner', 'Discount', 1)).toBeUndefined()
})

test('somebody stands in each of their groups with one tick, and once where there are no groups', async () => {
  maya().Tags = ['Offices', 'Retail']
  // One stored key for the person, not one for each group, has to show as a tick in both.
  saveAudience('Discount', 1, [{ AudienceID: memberKey(101) } as never])
  const groups = await list('staff', 'Discount', 1)
  for (const name of ['Offices', 'Retail']) {
    const Group = `Brightwater Foods: ${name}`
    expect(named(groups, Group)!.SelectedMembers).toBe(1)
    const members = (await list('staff', 'Discount', 1, { groupKeys: [Group] }))!
    expect(members.filter(({ Employee }) => Employee.isSelected)).toMatchObject([{ AudienceID: memberKey(101) }])
  }
  const filter = { forcedFilters: [{ property: 'AudienceID', type: 'set', value: [memberKey(101)] }] }
  expect(await list('staff', 'Discount', 1, { rowGroups: [], filter })).toHaveLength(1)
})

test('a stored group that nobody is in any more can still be found and unticked', async () => {
  // The name holds a colon itself, like the one after the organization's name, and must come back
  // whole from its key.
  saveAudience('Discount', 1, [{ AudienceID: groupKey(1, 'Bakery: nights') } as never])
  const left = named(await list('staff', 'Discount', 1), 'Brightwater Foods: Bakery: nights')!
  expect(left).toMatchObject({ SelectedMembers: 0, Employee: { isSelected: true, notActive: true } })
  // Opening the group shows nobody, as the row stands for the group and not for a person.
  expect(await list('staff', 'Discount', 1, { groupKeys: [left.Group] })).toEqual([])
  saveAudience('Discount', 1, [{ ...left, deleteThis: true }])
  // With its last pick taken away the audience is empty, and an empty one limits nobody.
  expect(isFor(maya(), 'Discount', 1)).toBe(true)
})
