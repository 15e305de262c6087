/*
 * Tests announcements, communication preferences, names of user groups, login notes, external
 * links and triggers. The tests ask endpoints as different people and then check the reply, the
 * stored data or what another person gets to see. The state is reset before each test, but within
 * one test the requests build on each other, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import type { AnnouncementDraft } from '#contract/Communication'
import type { RowsPage } from '#contract/Crud'
import { announcementsOf } from '../data/announcements'
import { preferencesOf } from '../data/commPrefs'
import { linksFor } from '../data/externalLinks'
import { organizationOf } from '../data/organizations'
import { personByEmail } from '../data/people'
import { newTrigger } from '../data/triggers'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { inZone, moment } from '../tools/dates'

/**
 * A staff call acting for the administrator named second. Without that second name, staff act for
 * no organisation, which the last test relies on.
 */
const staff = () => callOf('staff', 'admin')
/**
 * A function, so that the record is looked up at the time of use, after the reset and after any
 * change the test has made.
 */
const member = () => personByEmail('member@example.com')!
const page = { offset: 0, limit: 10, rowGroups: [], groupKeys: [] }

beforeEach(resetAll)

test('only staff force an announcement whose run is over, nobody an incomplete one or that of another organisation', async () => {
  // Relies on the order of the sample data: the first announcement of organisation 1 is running,
  // the fourth is over.
  const [running, , , over] = announcementsOf.current.get(1)!
  // Forcing is the default here, so the refusals expected below cannot come from a missing flag.
  const save = async (who: string | Call, announcement: AnnouncementDraft, forceSave = true) =>
    (await ask(who, 'Communication\\AnnouncementSave', { announcement, forceSave })).success
  // It takes both, staff and the flag: the administrator fails with it, staff fail without it. The
  // save that succeeds comes last, so the two before it meet the announcement unchanged.
  expect([await save('admin', over!), await save(staff(), over!, false), await save(staff(), over!)]).toEqual([false, false, true])
  // In turn a blank title, an administrator of another organisation and an ordinary member.
  // Forcing helps none of them.
  expect([await save(staff(), { ...running!, Title: ' ' }), await save('large', running!), await save('member', running!)]).not.toContain(
    true,
  )
})

// The two zones are 24 hours apart, UTC-10 and UTC+14, so the same moment has a different date in
// each. The runs below last a minute or two, so a comparison that ignored the zone would miss them
// by hours.
test.each(['Pacific/Honolulu', 'Pacific/Kiritimati'])('in %s an announcement runs by the clocks there', async (tz) => {
  const there = (who: string) => ({ ...callOf(who), tz })
  // A moment some minutes from now, written as the clocks in that zone show it.
  const at = (amount: number) => inZone(moment(amount, 'minute'), tz)
  const [model] = announcementsOf.current.get(1)!
  const titles = async () => (await ask(there('member'), 'Dashboard\\GetAnnouncements', {})).payload!.map(({ Title }) => Title)
  // The blank ID makes the copy a new announcement instead of a change to the model.
  const save = async (Title: string, StartDate: string, EndDate: string) =>
    (
      await ask(there('admin'), 'Communication\\AnnouncementSave', {
        announcement: { ...model!, AnnouncementIDLong: '', Title, StartDate, EndDate },
        forceSave: false,
      })
    ).success
  // One that lies ahead may be saved, one that has already ended may not. Soon is therefore
  // stored, and its absence from the titles below is due to its start.
  expect([await save('Now', at(-1), at(1)), await save('Soon', at(1), at(2)), await save('Over', at(-2), at(-1))]).toEqual([
    true,
    true,
    false,
  ])
  expect(await titles()).toContain('Now')
  expect(await titles()).not.toContain('Soon')
})

test('an administrator ends an announcement that is out, and plans none that nobody would see', async () => {
  const [running] = announcementsOf.current.get(1)!
  const end = async (announcement: AnnouncementDraft) =>
    (
      await ask('admin', 'Communication\\AnnouncementSave', {
        announcement: { ...announcement, EndDate: moment(-1, 'minute') },
        forceSave: false,
      })
    ).success
  // The same end, a minute ago, is refused for a new announcement and accepted for the existing
  // one, where it means ending it now.
  expect(await end({ ...running!, AnnouncementIDLong: null })).toBe(false)
  expect(await end(running!)).toBe(true)
  const shown = (await ask('member', 'Dashboard\\GetAnnouncements', {})).payload!
  expect(shown.map((each) => each.Title)).not.toContain(running!.Title)
})

test("a member gets their own choice, else the group's default, unless the organisation's is off", async () => {
  const chat = 12
  // Reads the value in force for the member, with the defaults already applied, not what was
  // stored at one level.
  const setting = () => preferencesOf(member())[3]!.types.email!.curSetting!.value
  // Key 0 stands for the organisation, another key for the user group with that ID.
  const set = (key: number, value: string, who = 'admin') =>
    ask(who, 'Communication\\SetOrgCommPrefs', { prefChangesByType: { [key]: { [chat]: value } } })
  // The steps add up without a reset between them. First the organisation's daily applies, then
  // group 1 overrides it with immediately. In the last step the group still says immediately, yet
  // the organisation's off wins.
  for (const [key, value, expected] of [
    [0, 'daily', 'daily'],
    [1, 'immediately', 'immediately'],
    [0, 'off', 'off'],
  ] as const) {
    await set(key, value)
    expect(setting()).toBe(expected)
  }
  // The organisation's default is still off at this point, so this shows that a member's own
  // choice outranks even that.
  await ask('member', 'Communication\\SetCommPrefs', { prefChangesByType: { [chat]: 'daily' } })
  expect(setting()).toBe('daily')
  // In turn a group of another organisation, a value that is not offered, and a member who tries
  // to change and to read the defaults. The requests start together, which does no harm because
  // none of them changes anything.
  const refused = [set(4, 'off'), set(0, 'hourly'), set(0, 'off', 'member'), ask('member', 'Communication\\GetOrgCommPrefs', {})]
  for (const each of refused) expect((await each).success).toBe(false)
})

test('an organisation with one user group sets everything once', async () => {
  // This organisation has a single user group, so the reply has just the key 0 and none for the
  // group.
  const partner = callOf('partner', 'sso@harbortransit.test')
  const { allPrefs } = (await ask(partner, 'Communication\\GetOrgCommPrefs', {})).payload!
  expect(Object.keys(allPrefs)).toEqual(['0'])
})

// The cases cover a plain s, a trailing blank that has to go before es is added, a y that becomes
// ies, and an irregular last word.
test.each([
  ['associate', 'associates'],
  ['coach ', 'coaches'],
  ['deputy', 'deputies'],
  ['sales person', 'sales people'],
])('one %s, several %s', async (IndNameSingle, plural) => {
  // Just the singular is sent; the plural has to be derived while saving and show up in the
  // member's own group.
  await ask('admin', 'CompanySettings\\Products\\SaveOrganizationFeatureSets', {
    featuresets: [{ FeatureSetID: 1, Name: '', IndNameSingle }],
  })
  expect(member().FeatureSet!.IndNamePlural).toBe(plural)
})

test('staff alone write the notes, and nothing else; the one for a closed account comes after the right password', async () => {
  // The new name is sent along to show that this call leaves it alone: the last line of the test
  // still finds the old one.
  const org = { EmployerID: 1, Organization: 'Renamed', PastEligibilityLoginNote: '<b>Farewell</b>' }
  const login = (who: string, password = 'kestrova') =>
    ask(who, 'Auth\\AuthLogin', { employeeIDLong: personByEmail(`${who}@example.com`)!.EmployeeIDLong, password })
  // The reply is not checked, just the effect: the closed account can still log in, so no note was
  // stored.
  await ask('admin', 'Communication\\CustomizationUpdate', { org })
  expect((await login('inactive')).success).toBe(true)

  await ask(staff(), 'Communication\\CustomizationUpdate', { org })
  expect(await login('inactive')).toEqual({ success: false, message: '<b>Farewell</b>' })
  // With a wrong password the refusal must not contain the note.
  expect((await login('inactive', 'guessed')).message).not.toContain('Farewell')
  expect([(await login('member')).success, organizationOf(1)!.Organization]).toEqual([true, 'Brightwater Foods'])
})

test('a link for nobody in particular is for the organisation acted for, whose grid has no foreign ones', async () => {
  // The blank EmployerID is the point of the test: the link has to end up with the organisation
  // staff act for.
  const body = { URL: 'https://quiz.test', Text: 'Quiz', InWebapp: 'true', EmployerID: '' }
  await ask(staff(), 'CRUD\\ExternalLinks', { action: 'create', body } as never)
  const { payload } = await ask(staff(), 'CRUD\\ExternalLinks', { ...page, action: 'browse-links' })
  // The comparison is with the whole list, so a link of another organisation in the grid would
  // fail the test.
  expect((payload as RowsPage<{ Text: string }>).data.map(({ Text }) => Text)).toEqual(['Employee Assistance', 'Canteen Menu', 'Quiz'])
  // Seen from a member of another organisation, the new link must not appear, which it would if a
  // blank employer meant everybody.
  expect(linksFor(personByEmail('large@example.com')!, false)).toEqual([])
})

test("a trigger hangs on one of the organisation's groups, with values from the lists", async () => {
  const create = async (ObjectID: number, TriggerTemplate: string) =>
    (await ask(staff(), 'CRUD\\Triggers', { action: 'create', body: newTrigger({ ObjectName: 'FeatureSet', ObjectID, TriggerTemplate }) }))
      .success
  // Group 1 belongs to the organisation and group 4 does not; the third request has the right
  // group but a template that is not allowed for it.
  expect([await create(1, 'Welcome'), await create(4, 'Welcome'), await create(1, 'Challenge_End')]).toEqual([true, false, false])
  const listed = (who: Call) => ask(who, 'CRUD\\Triggers', { ...page, action: 'browse-communications', EmployerID: 1 })
  // Both calls send EmployerID 1, yet staff who act for nobody get no rows. What counts is whom
  // the call acts for, not the ID it sends.
  expect([await listed(staff()), await listed(callOf('staff'))]).toMatchObject([{ payload: { total: 1 } }, { payload: { total: 0 } }])
})
