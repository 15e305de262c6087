/*
 * Drives the user table, the form for a new user and the upload of eligibility files through
 * `ask`, then checks the replies together with the people, mails and file summaries they leave
 * behind. The server's state is shared, so it is reset before each test, and inside a test the
 * steps build on each other. Single changes go through `edit` and `add`. A file goes through
 * `handIn`, which uploads it, lets the background work finish and returns the result with a
 * function to approve it. Until that approval, a file's changes are only planned.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { UploadType } from '#contract/EligibilityFiles'
import type { NewUser, UserRow } from '#contract/ManageUsers'
import { activityFiles } from '../data/activityFiles'
import { groupKey, isFor, saveAudience } from '../data/audiences'
import { resetCodes } from '../data/codes'
import { commDefaultsOf } from '../data/commPrefs'
import { resourcesOf } from '../data/resources'
import { addPerson, personByEmail, personByID } from '../data/people'
import { addStatus } from '../data/statuses'
import { finishBackgroundWork } from '../imports/background'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { answers } from './index'
import { mailQueues, mails, sendAllDue } from '../shares/mails'
import { day } from '../tools/dates'
import { rowOf } from '../users/values'

beforeEach(resetAll)

/**
 * A bare name stands for an address at example.com, so people elsewhere need theirs written out.
 * The lookup is by the present address: after a test changes it, the old name finds that person no
 * more.
 */
const person = (who: string) => personByEmail(who.includes('@') ? who : `${who}@example.com`)!
/**
 * Sends the whole row, as a save in the table does, with the changes laid over what is stored now.
 * `by` may also be a call in which one person acts in another's place, such as staff for an
 * administrator.
 */
const edit = (by: string | Call, who: string, changes: Partial<UserRow>) =>
  ask(by, 'CRUD\\Users', { action: 'edit', body: { ...rowOf(person(who)), ...changes } })

/**
 * Passes all the checks as it stands, so a refusal in a test comes from the fields which that test
 * replaces. The service begins today, which makes the invitation due at once.
 */
const ida: NewUser = {
  ...{ FirstName: 'Ida', LastName: 'Brandvold', Email: 'ida@example.com', UniqueCompanyID: '', UniqueID: '', FeatureSetID: 1, Phone: '' },
  ...{ EligibilityStart: day(0), selectedTags: [], DependentOfIndividual: null, BirthDate: null, Gender: null, Admin: false },
}
const add = (changes: Partial<NewUser>, by = 'admin') => ask(by, 'ManageUsers\\AddUser', { newUser: { ...ida, ...changes } })

// IDs and addresses are compared without regard to case, hence the odd capitals in the first two
// cases. User group 4 is not among the organization's active groups, so the group's name ends up
// blank and counts as missing. A birthdate 4000 days back makes the user not quite eleven. The
// complaint about `<b>` comes back as markup, so its bracket arrives as an entity that begins with
// `&`. Employee 110 belongs to another organization and can't be chosen as the head of a family.
test.each<[Partial<NewUser>, string]>([
  [{ Email: 'SSO@harbortransit.test' }, 'Another account'],
  [{ UniqueID: 'bw-1001' }, 'Another user'],
  [{ Email: 'inactive@example.com' }, 'belongs to Ines Duarte, who is deactivated'],
  [{ FeatureSetID: 4 }, 'User Group is required'],
  [{ FeatureSetID: 2, UniqueCompanyID: 'HQ', UniqueID: 'BW-7' }, 'Phone is required'],
  [{ FeatureSetID: 2, UniqueCompanyID: '<b>' }, 'does not know the company ID &'],
  [{ BirthDate: day(-4000) }, 'at least 13'],
  [{ DependentOfIndividual: { EmployeeID: 110, FullName: 'Hugo Marsh' } }, 'No other user'],
])('a new user with %j is refused', async (changes, message) => {
  expect(await add(changes)).toMatchObject({ success: false, message: expect.stringContaining(message) })
})

test('a new user is invited, to where they sign up, also where news are off by default', async () => {
  // Turned off before the user is added, to show that the invitation doesn't depend on this
  // default.
  commDefaultsOf(1).set(0, 'off')
  await add({})
  // The newest mail comes first in `mails.current`. The address is part of a query, so its `@`
  // must be written as `%40`.
  expect(mails.current[0]).toMatchObject({ to: 'ida@example.com', link: { path: '/login?email=ida%40example.com' } })
})

test('whoever begins later is invited on the first day, and whoever has left never', async () => {
  // Runs the queue before it reads the mails, so each call stands for one more run, and a mail
  // sent twice would show up twice in the list.
  const invited = () => (mailQueues.get('welcome')!(), mails.current.map(({ to }) => to))
  for (const Email of ['ida@example.com', 'left@example.com']) await add({ Email, EligibilityStart: day(3) })
  expect(invited()).toEqual([])
  // Dates are set on the person directly, which takes the place of waiting three days and keeps
  // the saving of a row out of it. Both now begin today, but `left` ended yesterday and must get
  // nothing.
  person('left').EligibilityEnd = day(-1)
  for (const who of ['ida', 'left']) person(who).EligibilityStart = day(0)
  // The second run finds the same single mail: an invitation that has gone out isn't repeated.
  expect([invited(), invited()]).toEqual([['ida@example.com'], ['ida@example.com']])
})

test('no member is invited before the go-live, and who is not registered once more at a corrected address', async () => {
  // Counts only mails that lead to the sign-up, since a change of address can cause others.
  const invited = () => (sendAllDue(), mails.current.filter(({ link }) => link?.text === 'Sign up').map(({ to }) => to))
  await add({ Email: 'ida@exmaple.com' }, 'golive')
  // The correction is wrong once more, on purpose. Both addresses are replaced before the go-live,
  // so neither may ever appear among the invited.
  await edit('golive', 'ida@exmaple.com', { Email: 'ida@example.con' })
  expect(invited()).toEqual([])
  // An active status from today on is what makes the go-live happen here.
  addStatus(person('golive').EmployerID, { Status: 'Active', StatusStart: day(0) })
  await edit('golive', 'ida@example.con', { Email: 'ida@example.com' })
  expect([invited(), invited()]).toEqual([['ida@example.com'], ['ida@example.com']])

  // Whoever hasn't registered is invited again at a new address. The second save changes the last
  // name alone and must not send anything, so the list grows from one mail to two, not to three.
  await edit('golive', 'ida', { Email: 'ida@new.test', LastName: 'Holm' })
  await edit('golive', 'ida@new.test', { LastName: 'Brandvold' })
  expect(invited()).toEqual(['ida@new.test', 'ida@example.com'])
})

test('administrators are invited during the set-up, the first one also at her corrected address, and a former one at the go-live', async () => {
  const invited = () => (sendAllDue(), mails.current.filter(({ link }) => link?.text === 'Sign up').map(({ to }) => to))
  // The address lacks an "l". The partner who creates the organization corrects it below, acting
  // in the new administrator's place.
  const addOrg = { name: 'Fernhill Dairy', firstName: 'Fay', lastName: 'Fern', email: 'fay@fernhil.test' }
  await ask('partner', 'PartnerSettings\\Organizations\\CreateOrganization', { addOrg })
  await edit(callOf('partner', addOrg.email), addOrg.email, { Email: 'fay@fernhill.test' })
  // Both users added here are administrators, so they needn't wait for the go-live. The one who
  // begins in three days still waits for that day.
  await add({ Admin: true }, 'fay@fernhill.test')
  await add({ Email: 'later@fernhill.test', Admin: true, EligibilityStart: day(3) }, 'fay@fernhill.test')
  // Two runs give the same two mails, and the misspelt address is not among them.
  expect([invited(), invited()]).toEqual(Array(2).fill(['ida@example.com', 'fay@fernhill.test']))
  person('later@fernhill.test').EligibilityStart = day(0)
  expect(invited()).toEqual(['later@fernhill.test', 'ida@example.com', 'fay@fernhill.test'])

  await edit('fay@fernhill.test', 'ida', { Admin: false, Email: 'ida@new.test' })
  expect(invited()).toHaveLength(3)
  addStatus(person('ida@new.test').EmployerID, { Status: 'Active', StatusStart: day(0) })
  expect([invited(), invited()]).toEqual(Array(2).fill(['ida@new.test', 'later@fernhill.test', 'ida@example.com', 'fay@fernhill.test']))
})

test("a row's save keeps to its organisation, to an administrator's permissions, and lets old gaps pass", async () => {
  // A member without the administrator's right can't save even their own row, and an administrator
  // can't save one of another organization.
  expect((await edit('member', 'member', { Admin: true })).success).toBe(false)
  expect((await edit('large', 'member', { FirstName: 'X' })).success).toBe(false)
  expect((await edit('admin', 'member', { EligibilityEnd: '13-05-27' })).message).toContain('"Service End Date" must be a date like')
  // Each of these would change the partner's address, right or term of service, which an
  // administrator may not do to somebody who outranks them. The last name, saved below, is open to
  // them.
  const taken = [{ Email: 'mine@example.com' }, { Admin: false }, { EligibilityEnd: day(-1) }, { EligibilityStart: day(9) }]
  for (const changes of taken) expect((await edit('admin', 'partner', changes)).message).toContain('Only our staff')
  expect((await edit('admin', 'partner', { LastName: 'Nowak' })).success).toBe(true)
  // Staff act in the administrator's place here, and the rules go by who really makes the call.
  // Taking the right away removes that one permission and must leave the partner's own.
  await edit(callOf('staff', 'admin'), 'partner', { Admin: false })
  expect(person('partner').EmployeePermissionList).toEqual(['partner-admin'])
  // She has no last name.
  await edit('admin', 'details', { EligibilityEnd: day(-1) })
  // The save has gone through although a last name is missing, because that gap was there before
  // and isn't part of the change. An end date of yesterday closes the account at once.
  expect(person('details')).toMatchObject({ IsActive: false, EligibleAndActive: false })
  // Checks a single field as it is typed. The value arrives percent-encoded, and a user's own
  // address must not count as taken, while that of another user must.
  const valid = async (value: string) =>
    (await ask('admin', 'ManageUsers\\EditUserValidator', { ind: rowOf(person('member')), field: 'Email', value })).success
  expect([await valid('member%40example.com'), await valid('admin%40example.com')]).toEqual([true, false])
})

test('the old address is told when somebody else changes it, by row or by file', async () => {
  const told = () => mails.current.filter(({ subject }) => subject.includes('address has been changed'))
  await edit('admin', 'new', { Email: 'nora@b.test' })
  await edit('admin', 'admin', { Email: 'andre@b.test' })
  await edit('andre@b.test', 'shopper', { Email: 'Shopper@example.com' })
  expect(told()).toEqual([])
  await edit('andre@b.test', 'shopper', { Email: 'shay@b.test' })
  // The file knows this user by the employee ID BW-1001, since its address is new. A change by
  // file has to warn the old address just as the save of a row does.
  await (await handIn(`${head}Maya,Lindqvist,maya@b.test,BW-1001`, 'addUpdateUsers', 'andre@b.test')).approve()
  expect(told().map(({ to }) => to)).toEqual(['member@example.com', 'Shopper@example.com'])
  expect(told()[0]!.text).toContain('support@kestrova.test')
  // Both new addresses are told as well, so each of the two changes sends one mail to either side.
  const invited = mails.current.filter(({ text }) => text.includes('Sign in with this one from now on'))
  expect(invited.map(({ to }) => to)).toEqual(['maya@b.test', 'shay@b.test'])
})

test('an address that was changed opens no second account, until somebody else is listed with it', async () => {
  // The capital letter shows that a former address, too, is recognized whatever its case.
  const old = { emailorid: 'Member@example.com', featuresetCode: 'BRIGHT' }
  const joining = { email: old.emailorid, featuresetCode: 'BRIGHT', password: 'kestrova', firstName: 'Maya', lastName: 'Lindqvist' }
  await edit('admin', 'member', { Email: 'maya@b.test' })
  const asked = await ask('new', 'Auth\\AuthIdentify', { emailorid: old.emailorid })
  expect(asked).toMatchObject({ success: false, message: expect.stringContaining('your new address'), payload: { skipSignupCode: true } })
  // Whoever types an old address may be a stranger, so the reply hints at a new one without giving
  // it away.
  expect(asked.message).not.toContain('maya@b.test')
  // A valid sign-up code doesn't help either: both the lookup and the sign-up itself refuse the
  // former address, which would otherwise lead to a second account for the same person.
  expect((await ask('new', 'Auth\\AuthIdentify', old)).success).toBe(false)
  expect((await ask('new', 'Auth\\AuthSignUp', joining)).success).toBe(false)
  // An export that doesn't know of it means the same person.
  const { file } = await handIn(`${head}Maya,Lindqvist,member@example.com\nBen,Carver,ben.carver@example.com,,member@example.com`)
  // The former address still leads to the account, both as the row's own address and under
  // "Dependent Of" in the second row. That is why there are two updates and no addition.
  expect(file!.Changes).toMatchObject({ Additions: [], Updates: [{ Email: 'maya@b.test' }, { FirstName: 'Ben' }] })

  // Once somebody else is listed with the address, it is theirs: the lookup now finds the new user
  // and no longer the one who gave it up.
  await add({ Email: 'member@example.com' })
  expect((await ask('new', 'Auth\\AuthIdentify', old)).payload).toMatchObject({ Individual: { FirstName: 'Ida' } })
})

test("a leaver's mailbox that now is a namesake's opens the leaver's account no more once both are listed", async () => {
  // Kept as an object, because the address by which `person` finds it is about to pass to somebody
  // else.
  const maya = person('member')
  await edit('admin', 'member', { EligibilityEnd: day(-90) })
  // The first row has an employee ID but no birthdate, the second a birthdate but no ID. Neither
  // proves that this is the person who left, so the row is left out instead of opening the old
  // account or adding a new one.
  for (const values of ['BW-77,', ',1/31/1999']) {
    const namesake = await handIn(`First Name,Last Name,Email,Employee ID,Birthdate\nMaya,Lindqvist,member@example.com,${values}`)
    expect(namesake.file).toMatchObject({
      Changes: { Additions: [], Updates: [] },
      LeftOut: [expect.stringContaining('belongs to Maya Lindqvist, who is deactivated')],
    })
  }
  // The code is asked for while the mailbox still belongs to the closed account, so that it can be
  // tried after the address has changed hands.
  await ask('new', 'Auth\\AuthForgotPassword', { employeeIDLong: maya.EmployeeIDLong })
  const { code } = resetCodes.current[0]!
  // A closed account may go without an address. Emptying it comes first, since the address of a
  // deactivated user can't be given to a new one.
  expect(await edit('admin', 'member', { Email: '' })).toMatchObject({ success: true })
  expect(await add({ FirstName: 'Maya', LastName: 'Lindqvist', Email: 'member@example.com' })).toMatchObject({ success: true })
  // The code went to a mailbox that now is another person's, so it must not open the old account
  // any more.
  expect(await ask('new', 'Auth\\AuthCheckResetCode', { resetCode: code })).toMatchObject({ success: false })
  // Address and employee ID now lead to different people: the address to the namesake, who hasn't
  // registered yet, and BW-1001 to the registered account of the leaver.
  expect((await ask('new', 'Auth\\AuthIdentify', { emailorid: 'member@example.com' })).payload!.Individual!.IsRegistered).toBe(false)
  expect((await ask('new', 'Auth\\AuthIdentify', { emailorid: 'BW-1001' })).payload!.Individual!.IsRegistered).toBe(true)
  // `edit` can't be used here, as it looks people up by address and this account has none.
  const endOn = (EligibilityEnd: string) => ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(maya), EligibilityEnd } })
  // Moving the end from 90 to 80 days ago leaves the account closed, so the missing address
  // passes. Clearing the end would open it again, and then an address is required.
  expect([await endOn(day(-80)), await endOn('')]).toMatchObject([{ success: true }, { message: 'Email is required.' }])
  // Her private address opens it again, and she learns of that.
  await ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(maya), Email: 'maya@b.test' } })
  expect(mails.current[0]).toMatchObject({ to: 'maya@b.test', link: { text: 'Sign in' } })
})

test('an organization keeps its last administrator, whether a row, a file or a missing line would take the right away', async () => {
  const gone = { EligibilityEnd: day(-1) }
  // With an end date ahead, the partner can't be counted on as the administrator who remains,
  // which leaves `admin` as the last one.
  await edit(callOf('staff', 'admin'), 'partner', { EligibilityEnd: day(30) })
  for (const changes of [{ Admin: false }, gone])
    expect((await edit('admin', 'admin', changes)).message).toContain('needs an administrator')
  const ending = `First Name,Last Name,Email,End Date\nAndre,Okafor,admin@example.com,${day(0)}`
  expect((await handIn(ending)).file!.Errors).toEqual([expect.stringContaining('Row 2: An organization needs an administrator')])

  // With a second administrator, either of the two may go, but not both. In the file below, row 2
  // alone would be fine, and the error stands at row 3, which takes the last one away.
  await edit('admin', 'member', { Admin: true })
  const both = await handIn(`${ending}\nMaya,Lindqvist,member@example.com,${day(0)}`)
  expect(both.file!.Errors).toEqual([expect.stringContaining('Row 3: An organization needs')])
  // Handed in while `admin` still has the right, this roster would close `member`. When it comes
  // to the approval, `member` is the only administrator left, so a result that was good at the
  // upload must be refused now.
  const roster = await handIn(`${head}Andre,Okafor,admin@example.com`, 'replaceUsers')
  expect((await edit('admin', 'admin', { Admin: false })).success).toBe(true)
  expect(await roster.approve('partner')).toBe(false)
  // This roster lacks both of them. It is applied and closes `admin`, but passes over `member`,
  // who is the last administrator.
  expect(await (await handIn(`${head}Ben,Carver,ben.carver@example.com`, 'replaceUsers', 'member')).approve()).toBe(true)
  expect(['member', 'admin'].map((who) => person(who).IsActive)).toEqual([true, false])
})

test('a search finds first and last name together, and an audience follows every tag', async () => {
  // Neither column holds the whole text, so the words have to be matched across first and last
  // name, in either order and with a comma between them.
  for (const text of ['ada winter', 'Winter Ada', 'winter, ada']) {
    const search = { columns: ['FirstName', 'LastName', 'Tags'], text }
    const found = await ask('admin', 'CRUD\\Users', { offset: 0, limit: 9, rowGroups: [], groupKeys: [], search } as never)
    expect(found.payload).toMatchObject({ data: [{ Email: 'ada.winter@example.com' }] })
    const audience = { objectvalue: 'Resource', objectids: [resourcesOf.current.get(1)![0]!.ResourceIDLong], rowGroups: [], groupKeys: [] }
    // The list for choosing an audience takes the same text in two ways, as a search and as a
    // filter on the name column, and both must find the same person.
    for (const wanted of [
      { search: { columns: ['Employee'], text } },
      { filter: { Employee: { values: [{ type: 'contains', value: text }] } } },
    ]) {
      const chosen = await ask('admin', 'CRUD\\CyberFilters', { ...audience, offset: 0, limit: 9, ...wanted } as never)
      expect(chosen.payload).toMatchObject({ data: [{ Employee: { LastName: 'Winter' } }] })
    }
  }

  saveAudience('Resource', 'ours', [{ AudienceID: groupKey(1, 'Depot 07') } as never])
  // Saves the tags first and then asks, so the calls below must run one after the other: they all
  // change the same member.
  const belongs = async (Tags: string) => (await edit('admin', 'member', { Tags }), isFor(person('member'), 'Resource', 'ours'))
  // Tags are separated by semicolons, and "Depot 07" must count in second place, too. Without it,
  // the member drops out of the audience at once.
  expect([await belongs('Depot 07'), await belongs('Retail; Depot 07'), await belongs('Retail')]).toEqual([true, true, false])
})

/**
 * Uploads the text as a CSV file and returns what the page would show of it. If the upload is
 * refused, `file` is undefined and the ID falls back to 0. The approval is given by the uploader
 * unless another user is named, and its result only says whether it succeeded.
 */
async function handIn(text: string, uploadType: UploadType = 'addUpdateUsers', who = 'admin') {
  const call = { ...callOf(who), files: { eligibilityFile: { name: 'PEOPLE.CSV', type: '', data: Buffer.from(text) } } }
  // The contents travel in the call's `files`. The empty blob is there because the type of the
  // request asks for one.
  const reply = await ask(call, 'ManageUsers\\SubmitEligibilityFile', { eligibilityFile: new Blob(), unifyapifileupload: true, uploadType })
  // The file is checked after the reply has been sent. This completes the check now, so that the
  // next request reads the finished result.
  finishBackgroundWork()
  const id = { eligibilityFileID: reply.payload?.EligibilityFileID ?? 0 }
  const file = reply.success ? (await ask(who, 'ManageUsers\\GetEligibilityFile', id)).payload!.EligibilityFile! : undefined
  return { file, approve: async (by = who) => (await ask(by, 'ManageUsers\\ApproveEligibilityFile', id)).success }
}
/**
 * Ends with a line break, so rows can follow directly. Tests that need more columns trim it first.
 * Rows may stop early, and the cells they lack count as blank.
 */
const head = 'First Name,Last Name,Email,Employee ID,Dependent Of\n'

test('blocked edits bind administrators, but neither staff nor the approval of a waiting file', async () => {
  const paul = 'paul.mills@rosterfield.test'
  // Manual edits are blocked in this organization, which covers the row, the form and a new upload
  // alike. The name checked below proves that the refused save has left nothing behind.
  expect((await edit('roster', paul, { FirstName: 'Saul' })).success).toBe(false)
  expect((await add({}, 'roster')).success).toBe(false)
  expect((await handIn(`${head}A,B,a@b.test`, 'addUpdateUsers', 'roster')).file).toBeUndefined()
  expect(person(paul).FirstName).toBe('Paul')
  // The same change as above, but made by staff in the administrator's place, so the block doesn't
  // apply.
  expect((await edit(callOf('staff', 'roster'), paul, { FirstName: 'Saul' })).success).toBe(true)
  // A file that was waiting already can still be approved by the administrator, since the block is
  // on handing in new changes.
  expect((await ask('roster', 'ManageUsers\\ApproveEligibilityFile', { eligibilityFileID: 2 })).success).toBe(true)

  // A second reason for a block: while an activity file is being processed, edits must wait, even
  // in an organization that otherwise allows them.
  activityFiles.current[0]!.Status = 'processing'
  expect((await edit('admin', 'member', { FirstName: 'Mia' })).message).toContain('activity file')
})

// Rows are counted as in a spreadsheet. The headings are row 1, so the first person in a file
// stands in row 2.
describe('an eligibility file', () => {
  test('adds, updates and brings back, once', async () => {
    // The first row depends on N-1, who only comes in the second, so the order of rows must not
    // matter. The last row has no end date, and being listed that way brings a deactivated user
    // back.
    const { file, approve } = await handIn(
      `${head}Kit,B,kit@b.test,,N-1\nAl,B,al@b.test,N-1\nMaya,Holm,MEMBER@example.com\nInes,Duarte,inactive@example.com`,
    )
    expect(file!.Changes.Updates.map(({ change }) => Object.keys(change))).toEqual([['Last Name'], ['Service End Date']])
    // An administrator of another organization can't approve the file, its own can, and a second
    // approval is refused because the changes are already applied.
    expect([await approve('large'), await approve(), await approve()]).toEqual([false, true, false])
    expect(mails.current.slice(0, 2).map(({ to }) => to)).toEqual(['al@b.test', 'kit@b.test'])
    expect(person('kit@b.test').DependentOfID).toBe(person('al@b.test').EmployeeID)
    expect([person('member').LastName, person('inactive').IsActive]).toEqual(['Holm', true])
  })

  test('may have "F" and "M" as genders; a refusal names the words that count', async () => {
    const columns = 'First Name,Last Name,Email,Gender'
    await (await handIn(`${columns}\nKit,B,kit@b.test,F\nAl,B,al@b.test,m`)).approve()
    expect(['kit', 'al'].map((who) => rowOf(person(`${who}@b.test`)).Gender)).toEqual(['Female', 'Male'])
    // "N" is not taken for the start of "Non-binary". Only "F" and "M" count as short forms.
    const { file } = await handIn(`${columns}\nBo,B,bo@b.test,N`)
    expect(file!.Errors).toEqual(['Row 2: N is not one of the genders: Female, Male, Non-binary.'])
  })

  test("with an HR system's headings ends who has left, and keeps accounts whose address is new in all rows", async () => {
    await edit('admin', 'shopper', { DependentOf: 'member@example.com' })
    // "Employee Number" is read as the employee ID and "Termination Date" as the end of service.
    // The other two columns with news of a departure are ignored and reported as such.
    const columns = 'First Name,Last Name,Email,Employee Number,Dependent Of,Last Day Worked,Termination Date,Status'
    // The employee's address is new in each place, also where the family refers to it. Only
    // BW-1001 ties it to the account, so the other rows must be resolved through the first one.
    const rows = [
      'Maya,Holm,maya@b.test,BW-1001',
      'Shay,Novak,shopper@example.com,,maya@b.test',
      'Ben,Carver,ben.carver@example.com,,maya@b.test,1/4/20,1/5/20,Left',
    ]
    const { file, approve } = await handIn([columns, ...rows].join('\n'))
    expect(file).toMatchObject({ Errors: [], IgnoredColumns: ['Last Day Worked', 'Status'], Closing: 1, Returning: 0 })
    const [maya, ben] = [person('member'), person('ben.carver')]
    await approve()
    // 1/5/20 is the termination date, read month first as 2020-01-05. The last day worked, 1/4/20,
    // must not win.
    expect([maya.Email, ben.EligibilityEnd]).toEqual(['maya@b.test', '2020-01-05'])
    expect([person('shopper'), ben].map((each) => each.DependentOfID)).toEqual([maya.EmployeeID, maya.EmployeeID])
  })

  test("takes an employee's ID on the rows of spouse and children for that of the employee alone, also where a group asks for one", async () => {
    // Each dependent bears the ID of the employee they belong to: the first names N-1 in both
    // columns, the others name the employee by address. Taken at face value, these would be
    // duplicate IDs.
    const rows = [
      'Kit,B,kit@b.test,N-1,N-1',
      'Al,B,al@b.test,N-1',
      'Bo,B,bo@b.test,N-1,al@b.test',
      'Cy,L,cy@b.test,BW-1001,member@example.com',
    ]
    // Fills each row up to the five columns of `head` before the group is added. The employee's
    // row has four cells and gets one more comma, while the others have five and get none.
    const inGroup = rows.map((row) => `${row}${','.repeat(5 - row.split(',').length)},Seasonal staff,HQ,503 555 0142`)
    const { file, approve } = await handIn(`${head.trim()},User Group,Company ID,Phone\n${inGroup.join('\n')}`)
    expect(file).toMatchObject({ Errors: [], Changes: { Updates: [] } })
    await approve()
    const family = ['kit', 'bo', 'cy'].map((who) => person(`${who}@b.test`))
    // The dependents end up without an ID, which here is no error although their group asks for
    // one, and each is linked to the right employee.
    expect(family.map(({ UniqueID, DependentOfID }) => [UniqueID, personByID(DependentOfID)!.Email])).toEqual([
      ['', 'al@b.test'],
      ['', 'al@b.test'],
      ['', 'member@example.com'],
    ])
  })

  test("gives nobody a predecessor's account with an address or ID that was theirs, and imports the others", async () => {
    // The first three rows each share an ID or an address with an existing account but bear
    // another name. The fourth depends on the first and has to go with it, so only the last row is
    // added.
    const rows = [
      ...['Al,Lindqvist,al@b.test,BW-1001', 'Ina,Duarte,inactive@example.com,BW-7', 'Benjamin,Cole,ben.carver@example.com'],
      ...['Bo,Lindqvist,bo@b.test,,al@b.test', 'Cy,B,cy@b.test'],
    ]
    const { file } = await handIn(head + rows.join('\n'), 'replaceUsers')
    expect(file).toMatchObject({ Errors: [], Changes: { Additions: [{ FirstName: 'Cy' }], Updates: [] } })
    expect(file!.LeftOut).toEqual([
      expect.stringContaining('The employee ID BW-1001 belongs to Maya Lindqvist.'),
      expect.stringContaining('inactive@example.com belongs to Ines Duarte, who is deactivated.'),
      expect.stringContaining('ben.carver@example.com belongs to Ben Carver.'),
      'Row 5: The employee under "Dependent Of" is left out.',
    ])
    // Her ID stood in a row that was left out. As it is unclear who was meant, the roster must not
    // close her account for lack of a row.
    expect(file!.Changes.Deactivations.map((each) => each.Email)).not.toContain('member@example.com')
    // A new name, a new address or a new ID alone is the same person's.
    const same = [
      'Mayá K.,Holm,maya@b.test,BW-1001',
      'Ines,Duarte,inactive@example.com,BW-7',
      'Benjamin,Carver,ben.carver@example.com,BW-8',
    ]
    expect((await handIn(head + same.join('\n'))).file).toMatchObject({ Errors: [], LeftOut: [], Changes: { Additions: [] } })
    // A mailbox may bear a first name that its next owner has, too.
    const next = ['Maya,Holm,member@example.com,BW-9', 'Ines,Holm,inactive@example.com,BW-7']
    // First name and address agree with the account, but last name and ID both differ: the account
    // has BW-1001 where the row says BW-9. Two differences at once are too many for the same
    // person.
    expect((await handIn(head + next.join('\n'))).file).toMatchObject({
      LeftOut: [expect.stringContaining('Maya'), expect.stringContaining('Ines')],
      Changes: { Updates: [] },
    })
  })

  test('gives no second account to who has joined by a code with a private address', async () => {
    // Has an account with a private address and no employee ID, so nothing but the name connects
    // it with the row in the roster.
    const nell = addPerson('nell@mailbox.test', 'Nell', 'Gray', person('member').EmployerID)
    const roster = `${head}Nell,Gray,nell@b.test,BW-81`
    const { file } = await handIn(roster, 'replaceUsers')
    expect(file!.LeftOut).toEqual([expect.stringContaining('email nell@mailbox.test, but without')])
    // Left out and closed would be the worst of both, so an account that a row may have meant
    // stays open.
    expect(file!.Changes.Deactivations.map((each) => each.Email)).not.toContain(nell.Email)
    // The ID, entered by hand, settles who is meant. The same file then updates the address, and
    // the comparison below shows that it is the very same account, not a second one.
    await edit('admin', 'nell@mailbox.test', { UniqueID: 'BW-81' })
    await (await handIn(roster)).approve()
    expect(person('nell@b.test')).toBe(nell)
    // The account has BW-81 by now, so a row with the same name but BW-82 and another address is a
    // different person and is added.
    expect((await handIn(`${head}Nell,Gray,other@b.test,BW-82`)).file).toMatchObject({ Errors: [], Changes: { Additions: [{}] } })
  })

  test('knows who is hired again by the birthdate, and otherwise leaves out whoever may have an account already', async () => {
    Object.assign(person('inactive'), { UniqueID: 'BW-7', BirthDate: '1990-05-17' })
    // The second row is there to show that the rest of the file is imported, whatever becomes of
    // the first.
    const again = async (row: string) => (await handIn(`First Name,Last Name,Birthdate,Email,Employee ID\n${row}\nCy,B,,cy@b.test,`)).file!
    // Name, birthdate and address all agree, so a differing ID is taken for a new one and replaces
    // the old.
    expect((await again('Ines,Duarte,5/17/1990,inactive@example.com,BW-90')).Changes.Updates).toMatchObject([
      { change: { 'Employee ID': { old: 'BW-7', new: 'BW-90' } } },
    ])
    // Each row lacks something: the first the birthdate, the second the address, and the third has
    // another address and no ID. None may open the old account or start a new one.
    const unsure = ['Ines,Duarte,,inactive@example.com,BW-90', 'Ines,Duarte,5/17/1990,,BW-90', 'Ines,Duarte,5/17/1990,ines@b.test,']
    for (const row of unsure)
      expect(await again(row)).toMatchObject({
        Changes: { Additions: [{ FirstName: 'Cy' }], Updates: [] },
        LeftOut: [expect.stringContaining('Ines Duarte')],
      })
    // With a birthdate one day off, this is another person of the same name, so both rows are
    // added.
    expect((await again('Ines,Duarte,5/18/1990,ines@b.test,')).Changes.Additions).toHaveLength(2)
  })

  test('tells new addresses by name and birthdate, if it is a full roster', async () => {
    const ben = Object.assign(person('ben.carver'), { UniqueID: '', BirthDate: '1990-05-17' })
    const renamed = (row: string, type?: UploadType) => handIn(`First Name,Last Name,Birthdate,Email,Employee ID\n${row}`, type)
    // Name and birthdate are those of the account, while address and ID are both new.
    const row = 'Ben,Carver,5/17/1990,ben@b.test,BW-91'
    const married = 'Ben,Holm,5/17/1990,holm@b.test,\n,Holm,5/17/1990,x@b.test,'
    expect((await renamed(married, 'replaceUsers')).file!.Errors).toEqual([
      'Row 3: First Name is required.',
      expect.stringContaining('Ben Carver'),
    ])
    // The same row in a file of additions and updates is only left out. It takes a full roster to
    // tell a new address.
    expect((await renamed(row)).file).toMatchObject({ Changes: { Additions: [], Updates: [] }, LeftOut: [expect.any(String)] })
    // Now the account has an ID of its own that contradicts BW-91, so even a full roster leaves
    // the row out.
    ben.UniqueID = 'BW-90'
    expect((await renamed(row, 'replaceUsers')).file!.LeftOut).toHaveLength(1)
    // Without IDs and birthdates, only the name is left to go by. That is not enough to change the
    // address, but enough to keep the account from being closed.
    const byName = (await renamed('Ben,Carver,,ben@b.test,\nAndre,Okafor,,admin@example.com,', 'replaceUsers')).file!
    expect(byName).toMatchObject({
      LacksIDs: true,
      Changes: { Additions: [] },
      LeftOut: [expect.stringContaining('Ben Carver already has')],
    })
    expect(byName.Changes.Deactivations.map((each) => each.Email)).not.toContain(ben.Email)
    // With the contradicting ID gone, name and birthdate decide, and the full roster may set both
    // the new address and the new ID.
    ben.UniqueID = ''
    const { file, approve } = await renamed(`${row}\nAndre,Okafor,,admin@example.com,`, 'replaceUsers')
    expect(file).toMatchObject({ LacksIDs: false, Changes: { Additions: [], Updates: [{ FirstName: 'Ben' }] }, LeftOut: [] })
    await approve()
    expect(ben).toMatchObject({ IsActive: true, Email: 'ben@b.test', UniqueID: 'BW-91' })
  })

  test('leaves out who has an account at another employer, with their family, and imports the others', async () => {
    // The first row has an account at another employer, and the second depends on it through
    // BW-71. The last has a member's ID but an address taken at another employer, so it is left
    // out, while that member keeps both the account and the address.
    const rows = [
      'Hugo,Marsh,sso@harbortransit.test,BW-71',
      'Kit,Marsh,kit@b.test,,BW-71',
      'Al,B,al@b.test',
      'Maya,Lindqvist,ssodetails@harbortransit.test,BW-1001',
    ]
    const { file, approve } = await handIn(head + rows.join('\n'), 'replaceUsers')
    expect(file).toMatchObject({ Errors: [], Changes: { Additions: [{ FirstName: 'Al' }], Updates: [] } })
    // Thirteen characters are enough to tell the row and the kind of reason, as in "Row 2:
    // Anothe".
    expect(file!.LeftOut.map((reason) => reason.slice(0, 13))).toEqual(['Row 2: Anothe', 'Row 3: The em', 'Row 5: Anothe'])
    expect(await approve()).toBe(true)
    expect(person('member')).toMatchObject({ IsActive: true, Email: 'member@example.com' })
  })

  test('names the family that stays when an employee leaves, as the save of a row does', async () => {
    for (const who of ['shopper', 'ben.carver']) await edit('admin', who, { DependentOf: 'member@example.com' })
    const ending = `First Name,Last Name,Email,End Date\nMaya,Lindqvist,member@example.com,${day(9)}`
    // One dependent ends in the same file, before the employee does, so only the other is named as
    // staying. That makes two accounts that close and one, listed without an end date, that
    // returns.
    const { file } = await handIn(`${ending}\nBen,Carver,ben.carver@example.com,${day(5)}\nInes,Duarte,inactive@example.com`)
    expect(file).toMatchObject({
      StayingFamily: [{ Email: 'shopper@example.com', DependentOf: 'Maya Lindqvist' }],
      Closing: 2,
      Returning: 1,
    })
    // Here only the employee's row is saved, so the message names the dependent whom the file
    // above would have ended. Clearing the end date must not bring up the family at all.
    const saved = await edit('admin', 'member', { EligibilityEnd: day(-1) })
    expect(saved.message).toMatch(/stays active: .*Ben Carver/)
    expect((await edit('admin', 'member', { EligibilityEnd: '' })).message).toBe('The user has been updated.')
  })

  test('as a roster of the employees alone keeps their families, and one with families closes whom it lacks', async () => {
    for (const who of ['shopper', 'ben.carver']) await edit('admin', who, { DependentOf: 'member@example.com' })
    await edit('admin', 'ada.winter', { DependentOf: 'carla.mendes@example.com' })
    // Tells which of the three dependents a full roster would close when it lists the employee and
    // the given rows.
    const closed = async (rows: string) => {
      const { file } = await handIn(`${head}Maya,Lindqvist,member@example.com${rows}`, 'replaceUsers')
      const emails = file!.Changes.Deactivations.map(({ Email }) => Email.split('@')[0])
      return ['shopper', 'ben.carver', 'ada.winter'].filter((who) => emails.includes(who))
    }
    // With no dependent listed, the roster is taken for one of employees alone, and the two who
    // belong to the listed employee stay. The third closes, because their employee is missing as
    // well.
    expect(await closed('')).toEqual(['ada.winter'])
    // A dependent without an ID shows that this roster does include families, so the one it lacks
    // is closed, too.
    expect(await closed('\nBen,Carver,ben.carver@example.com')).toEqual(['shopper', 'ada.winter'])
    // A spouse who was hired says nothing of the others, unless they have an ID, too.
    expect(await closed('\nBen,Carver,ben.carver@example.com,BW-78')).toEqual(['ada.winter'])
    await edit('admin', 'shopper', { UniqueID: 'BW-79' })
    expect(await closed('\nBen,Carver,ben.carver@example.com,BW-78')).toEqual(['shopper', 'ada.winter'])
  })

  test('that is the download of all users changes nothing, also as a full roster', async () => {
    // Gives the download a phone number with a plus sign and spaces, which must come back from the
    // file unchanged.
    await edit('admin', 'member', { Phone: '+1 503 555 0117' })
    const { body } = await answers['ManageUsers\\ExportAllUsers']!({}, callOf('admin'))
    const { file } = await handIn(String(body!.data), 'replaceUsers')
    expect(file).toMatchObject({ Status: 'succeeded', Changes: { Additions: [], Updates: [], Deactivations: [] } })
  })

  test('takes no rights from a partner', async () => {
    const partner = 'Peter,Novak,partner@example.com'
    // In a row, ending a partner's service is an error. A roster that merely lacks the partner is
    // applied without touching that account, although it closes the member it lacks.
    const { file } = await handIn(`First Name,Last Name,Email,End Date\n${partner},${day(0)}`)
    expect(file!.Errors).toEqual(['Row 2: Only our staff can change the service end date of this user.'])
    expect(await (await handIn(`${head}Andre,Okafor,admin@example.com`, 'replaceUsers')).approve()).toBe(true)
    expect([person('member').IsActive, person('partner').IsActive]).toEqual([false, true])

    // Being listed without an end date would bring another user back. For a partner that, too, is
    // a change the file may not make.
    person('partner').EligibilityEnd = day(-1)
    expect((await handIn(`${head}${partner}`)).file!.Changes.Updates).toEqual([])
  })

  // Duplicates are found by address in any case, by ID, and across the two: in the second case one
  // row names the account by address, the other by BW-1001. Two different names on one address get
  // a message of their own. The last row has neither address nor ID, so it names no employee at
  // all.
  test.each([
    [`${head}A,B,a@b.test\nA,B,A@b.test,N-1`, 'Row 3: This user already stands in row 2.'],
    [`${head}A,B,member@example.com\nC,B,,BW-1001`, 'Row 3: This user already stands in row 2.'],
    [`${head}A,B,a@b.test,N-1\nA,B,a@b.test,N-2`, 'Row 3: This user already stands in row 2.'],
    [`${head}A,B,a@b.test\nC,B,a@b.test`, 'Row 3: The email a@b.test belongs to the user in row 2. Please enter another email.'],
    [
      `${head.trim()},User Group\nA,B,a@b.test,N-1\nC,B,a@b.test,N-2,,Seasonal staff`,
      'Row 3: The email a@b.test belongs to the user in row 2. Please enter another email, or the employee ID alone.',
    ],
    [`${head}A,B`, 'No employee could be read from this file.'],
  ])('with errors deactivates nobody', async (text, error) => {
    const { file, approve } = await handIn(text, 'replaceUsers')
    expect(file).toMatchObject({ Errors: expect.arrayContaining([error]), Changes: { Deactivations: [] } })
    // Any error keeps the whole file from being applied, so a faulty roster can't close accounts
    // by what it fails to list.
    expect(await approve()).toBe(false)
  })

  test('expires when another is applied, or when an edit by hand has taken what it would add', async () => {
    // Both files are planned against the same state. Applying the first changes that state, so the
    // second can't be applied any more, whoever uploaded it.
    const [older, newer] = [await handIn(`${head}A,B,a@b.test`), await handIn(`${head}C,D,c@d.test`, 'replaceUsers', 'partner')]
    expect([await older.approve(), await newer.approve()]).toEqual([true, false])
    const third = await handIn(`${head}Ida,B,ida@example.com`)
    // Adds by hand the very address the waiting file was going to add.
    await add({})
    expect(await third.approve()).toBe(false)
  })
})
