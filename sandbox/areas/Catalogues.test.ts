/*
 * Tests how staff edit activity types and connected services, and what members then see of them.
 * The helpers take a sample record, lay a partial change over it and send the whole, so a refusal
 * can be traced to that change. State is reset before each test because saves alter the shared
 * samples.
 */
import { beforeEach, expect, test } from 'vitest'
import type { AppDevice, EditedActivityType } from '#contract/Catalogues'
import { activityTypes } from '../data/activities'
import { groupKey, saveAudience } from '../data/audiences'
import { serviceCatalogue, serviceNamed } from '../data/serviceCatalogue'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'

beforeEach(resetAll)

/**
 * The record is read as staff whoever saves it, so a refusal comes from the save and not from the
 * reading.
 */
async function saveType(id: number, change: Partial<EditedActivityType> = {}, who = 'staff') {
  const { payload } = await ask('staff', 'Workstation\\GetActivityType', { id })
  return ask(who, 'Workstation\\SaveActivityType', { record: { ...payload!, ...change } })
}
const saveService = (name: string, change: Partial<AppDevice> = {}) =>
  ask('staff', 'Workstation\\SaveAppDevice', { record: { ...serviceNamed(name)!, ...change } })
/**
 * Undefined when the member is not offered the type, which the audience test relies on.
 */
const offered = async (typeID: number) =>
  (await ask('member', 'AddActivity\\AvailableActivityTypes', {})).payload!.ipats!.find((each) => each.ActivityTypeID === typeID)

test('each sample can be saved as it is, by staff alone', async () => {
  for (const { ActivityTypeID } of activityTypes.current) expect((await saveType(ActivityTypeID)).success).toBe(true)
  for (const { Name } of serviceCatalogue.current) expect((await saveService(Name)).success).toBe(true)
  // Type 6 has just been saved unchanged by staff, so what is refused here is the administrator.
  expect((await saveType(6, {}, 'admin')).success).toBe(false)
})

test("members get an entry with its type's words and methods, and only within the audience", async () => {
  await saveType(9, { DocName: 'bill', CanAdminReportActivity: false, CanSelfReportActivity: true, CountUnitMax: 0 })
  expect(await offered(9)).toMatchObject({ DocName: 'bill', AllowDocUploadActivity: true, AllowAdminReportedActivity: false })
  // Self-reporting stays off for the member although CanSelfReportActivity was sent as true, here
  // together with a CountUnitMax of 0.
  expect((await offered(9))!.AllowSelfReportedActivity).toBeFalsy()
  // The audience becomes a group the member is not in, so the entry found above disappears.
  saveAudience('ActivityType', 9, [{ AudienceID: groupKey(1, 'Another group') } as never])
  expect(await offered(9)).toBeUndefined()
})

// Each row spoils type 6, which the first test saves as it is, so the refusal is due to the row.
test.each<Partial<EditedActivityType>>([
  { Type: ' ' },
  { DurationUnitMax: null },
  { CanDocUploadActivity: true },
  { CanSystemReportActivity: true },
  { ActionUnitID: 1, AttendanceUnitID: 1 },
])('a type with %j is refused', async (change) => expect((await saveType(6, change)).success).toBe(false))

test('a service keeps its connections when it is renamed or switched off, and is not its own parent', async () => {
  await saveService('Stridewell', { Name: 'Stridewell Pro', IsActive: false })
  const { payload } = await ask('devices', 'Devices\\TandrelServiceList', {})
  // The connection is looked up under the new name: synced shows that it outlived the renaming,
  // and CyberFilteredOut that the service is switched off.
  expect(payload!.find(({ name }) => name === 'Stridewell Pro')).toMatchObject({ synced: true, CyberFilteredOut: true })
  // The name is given in lower case and still counts as taken. The parent is another service,
  // Pulse Strap, yet the complaint is that of being one's own parent. Both complaints arrive in
  // one answer.
  expect(await saveService('Pace Watch', { Name: 'fitbit', ParentServiceID: serviceNamed('Pulse Strap')!.ID })).toMatchObject({
    ErrorMessages: ['Another service has this name.', 'A device can not be its own parent.'],
  })
})
