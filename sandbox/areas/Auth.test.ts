/*
 * Calls the auth handlers directly, with no server between, and checks who gets into which account
 * and on what proof. Each test opens sessions of its own, asks endpoints by name, and looks at the
 * reply, the session and the shared stores of people, passwords, reset codes and mails. Links from
 * the mails are followed through the confirmation page's handler, and a sign-on through the
 * provider is walked page by page. The stores are changed in place, so the calls within a test
 * build on each other and their order matters.
 */
import { runInNewContext } from 'node:vm'
import { beforeEach, expect, test, vi } from 'vitest'
import type { ParamsOf } from '#contract/endpoints'
import type { AuthPayload } from '#contract/Auth'
import { accountsNamed } from '../accounts/accounts'
import type { Answered, Call } from '../server/answers'
import { identityQuestions, resetCodes } from '../data/codes'
import { organizationOf } from '../data/organizations'
import { addPerson, noteFormerAddress, passwords, people, personByEmail } from '../data/people'
import { mail } from '../pages/mail'
import { signOn } from '../pages/sign-on'
import { openSession, signIn, type Session } from '../server/sessions'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'
import { mails } from '../shares/mails'
import { answers as auth } from './Auth'

type Name = keyof typeof auth

const longID = (email: string) => personByEmail(email)!.EmployeeIDLong
/**
 * The cast is needed because a handler picked by a generic name is a union to TypeScript, which
 * can't match it to N's params; callers still get theirs checked. The result stays unknown, so a
 * test that reads fields casts it.
 */
const ask = <N extends Name>(session: Session, name: N, params: ParamsOf<N>) =>
  (auth[name] as (params: ParamsOf<N>, call: Call) => unknown)(params, {
    session,
    cookies: {},
    files: {},
    host: 'localhost',
    onPhone: true,
  })

/** Gives the page that leads back from the provider. */
function comeBackAs(who: string, employeeID: string, { handle }: Session) {
  // The pathname picks the handler, and the session's handle travels as cookie `s`, so that each
  // step belongs to the same session. The base address lets redirects be relative.
  const open = (address: string, form = {}) => {
    const url = new URL(address, 'http://localhost')
    const answer = signOn[url.pathname as keyof typeof signOn]({ url, form: new URLSearchParams(form), cookies: { s: handle } })
    return answer as { redirect: string; html: string }
  }
  // Three pages in turn: the start redirects to the provider, the form posted there redirects
  // back, and the last page answers with HTML. Each address comes from the step before.
  const provider = open(`/trellan/handlers/sso.php?initiator=webapp&email=${who}`).redirect
  return open(open(provider, { who, password: 'kestrova', employeeID }).redirect).html
}

// Without this, `mails.current[0]` or `resetCodes.current[0]` could be left from an earlier test.
beforeEach(resetAll)

test('a reset code gives one new password, to its member, in the session where it was right, and ends all others', () => {
  const employeeIDLong = longID('member@example.com')
  // One more session of the member and one of a colleague, both signed in without a password: the
  // reset has to end the first and leave the second.
  const [elsewhere, colleague] = ['member@example.com', 'admin@example.com'].map((email) => {
    const opened = openSession()
    signIn(opened, personByEmail(email)!)
    return opened
  })
  const session = openSession()
  const update = (of: Session, whom = employeeIDLong) => ask(of, 'Auth\\AuthUpdatePassword', { employeeIDLong: whom, password: 'another' })

  // No code has been entered in this session yet, so knowing the long ID is not enough.
  expect(update(session)).toMatchObject({ success: false })
  ask(session, 'Auth\\AuthForgotPassword', { employeeIDLong })
  const resetCode = resetCodes.current[0]!.code
  // The code is right but the address is another's, so the session must not be marked as having
  // passed.
  expect(ask(session, 'Auth\\AuthCheckResetCode', { resetCode, email: 'admin@example.com' })).toMatchObject({ success: false })
  const other = openSession()
  // Both sessions now hold the same right code, so that using it in one can be seen to end it in
  // the other.
  for (const each of [session, other]) expect(ask(each, 'Auth\\AuthCheckResetCode', { resetCode })).toMatchObject({ success: true })
  expect(update(openSession())).toMatchObject({ success: false })
  expect(update(session, longID('admin@example.com'))).toMatchObject({ success: false })
  expect(update(session)).toMatchObject({ success: true })
  // In order: the resetting session is now signed in, the member's other one is out, the
  // colleague's is untouched.
  expect([session, elsewhere, colleague].map((each) => !!each!.employeeID)).toEqual([true, false, true])
  for (const each of [session, other]) expect(update(each)).toMatchObject({ success: false })
  expect(ask(session, 'Auth\\AuthCheckResetCode', { resetCode })).toMatchObject({ success: false })
})

test('completing the details of a registered member takes the password and never sets it', () => {
  const employeeid = longID('details@example.com')
  const session = openSession()
  // The trailing blank shows that a name is trimmed before it is kept: "Berg " becomes "Berg".
  const details = { employeeid, lastName: 'Berg ' }
  expect(ask(session, 'Auth\\AuthSignUp', { ...details, password: 'guessed' })).toMatchObject({ success: false })
  // The password is right here, so the refusal comes from the blank name alone.
  expect(ask(session, 'Auth\\AuthSignUp', { employeeid, lastName: ' ', password: 'kestrova' })).toMatchObject({ success: false })
  expect(ask(session, 'Auth\\AuthSignUp', { ...details, password: 'kestrova' })).toMatchObject({ success: true })
  expect(personByEmail('details@example.com')!.LastName).toBe('Berg')
  expect(passwords.current.get(personByEmail('details@example.com')!.EmployeeID)).toBe('kestrova')
})

test('an employee ID that several employers have given leads to an account once the employer is told', () => {
  // Tom gets the ID that Otto has at another employer, in lower case, so "BW-1003" fits both and
  // the lookup has to ignore case.
  const tom = addPerson('', 'Tom', 'Reed', organizationOf(5)!.EmployerID, { UniqueID: 'bw-1003' })
  // Gives the first name if one account was found, otherwise the whole reply. Leaving out `Value`
  // sends no answer at all, while an empty string is an answer that is wrong.
  const identify = (Value?: string, more = {}) => {
    const params = {
      emailorid: 'BW-1003',
      ...(Value !== undefined && { identityFields: [{ Name: 'Employer', Display: 'Employer', Value }] }),
    }
    const reply = ask(openSession(), 'Auth\\AuthIdentify', { ...params, ...more }) as Answered<AuthPayload>
    return reply.payload?.Individual?.FirstName ?? reply
  }
  // `toEqual` passes over properties that are undefined, so a `message` of undefined in the first
  // reply still matches.
  const asks = { success: true, payload: { identityFields: [{ Name: 'Employer', Display: 'Employer' }], emailWasEntered: false } }
  expect(identify()).toEqual(asks)
  for (const wrong of ['', 'b', 'Harbor Transit'])
    expect(identify(wrong)).toEqual({ ...asks, message: expect.stringContaining('not the ones') })
  expect(['brightwater', ' Brightwater  Foods Inc.', organizationOf(5)!.Organization].map((name) => identify(name))).toEqual([
    'Otto',
    'Otto',
    'Tom',
  ])
  // The legal name counts as well as the usual one, and "and" is taken for "&".
  organizationOf(5)!.LegalName = 'Alder & Finch Bakery'
  expect(identify('alder and finch')).toBe('Tom')
  // The slug leaves only that employer's people before anything is asked, so Tom is found without
  // a question. An ID that nobody there has finds no one.
  expect(identify(undefined, { slug: 'juniper' })).toBe('Tom')
  expect(identify(undefined, { slug: 'juniper', emailorid: 'BW-1001' })).toMatchObject({ success: false })

  // "juniper" settles the employer, but Tom has a question of his own. ZipCode had not been asked
  // before, so it comes without the message about wrong details.
  identityQuestions.current.set(tom.EmployeeID, [{ Name: 'ZipCode', Display: 'ZIP Code', Value: '97201' }])
  expect(identify('juniper')).toMatchObject({
    payload: { identityFields: [{ Name: 'Employer' }, { Name: 'ZipCode' }] },
    message: undefined,
  })
})

test('who comes in by employee ID is in at once, and the address they add counts when its mail was answered by them', () => {
  const otto = accountsNamed('BW-1003')[0]!
  const session = openSession()
  const typed = { employeeid: otto.EmployeeIDLong, email: 'slip@gmial.test', password: 'kestrova' }
  expect(ask(session, 'Auth\\AuthSignUp', typed)).toMatchObject({ success: true })
  // Otto is signed in, yet the typed address is not on his account: it waits with the code in the
  // mail. So below it neither finds him nor gives a reset a place to go.
  expect([session.employeeID, otto.Email, otto.NeedsConfirmation]).toEqual([otto.EmployeeID, '', false])
  expect(ask(openSession(), 'Auth\\AuthIdentify', { emailorid: typed.email })).toMatchObject({ success: false })
  expect(ask(openSession(), 'Auth\\AuthForgotPassword', { employeeIDLong: otto.EmployeeIDLong })).toMatchObject({ success: false })

  const { to, link } = mails.current[0]!
  // Opens the link without a cookie, so only the password can prove who is there, and gives the
  // address the account has afterwards.
  const follow = (path: string, password: string) => {
    mail['/confirm']({ url: new URL(path, 'http://localhost'), form: new URLSearchParams({ password }), cookies: {} })
    return otto.Email
  }
  expect([to, follow(link!.path, ''), follow(link!.path, 'guessed')]).toEqual([typed.email, '', ''])
  ask(session, 'Auth\\AuthSignUp', { ...typed, email: 'otto@gmail.test' })
  // The newest mail is first in the list. Following the older link afterwards, even with the right
  // password, does not bring the mistyped address back.
  expect([follow(mails.current[0]!.link!.path, 'kestrova'), follow(link!.path, 'kestrova')]).toEqual(['otto@gmail.test', 'otto@gmail.test'])
})

test("a confirmation mail's link opens an account only for somebody who is in it or knows its password", () => {
  const [owner, colleague] = ['confirm@example.com', 'member@example.com'].map((email) => {
    const session = openSession()
    signIn(session, personByEmail(email)!)
    return session
  })
  ask(owner!, 'Auth\\AuthResendConfirmationEmail', {})
  const { path } = mails.current[0]!.link!
  // Sets the flag again before every visit, so each result stands for itself although the link is
  // the same.
  const isOpenAfter = (cookies: Record<string, string>, form = {}) => {
    const person = Object.assign(personByEmail('confirm@example.com')!, { NeedsConfirmation: true })
    mail['/confirm']({ url: new URL(path, 'http://localhost'), form: new URLSearchParams(form), cookies })
    return !person.NeedsConfirmation
  }
  expect(['', colleague!.handle, owner!.handle].map((s) => isOpenAfter({ s }))).toEqual([false, false, true])
  expect(['guessed', '', 'kestrova'].map((password) => isOpenAfter({}, { password }))).toEqual([false, false, true])
})

test('without a password only the provider opens an account that has none', () => {
  const session = openSession()
  const stranger = { featuresetCode: 'BRIGHT', email: 'new@harbortransit.test', firstName: 'Ann', lastName: 'Poe', password: 'secret1' }
  const employeeid = longID('ssodetails@harbortransit.test')
  expect(ask(session, 'Auth\\AuthSignUp', stranger)).toMatchObject({ success: false })
  expect(ask(session, 'Auth\\AuthSignUp', { employeeid, lastName: 'Ray' })).toMatchObject({ success: false })
  expect(ask(session, 'Auth\\AuthLogin', { employeeIDLong: employeeid } as never)).toMatchObject({ success: false })
  expect(session.employeeID).toBeUndefined()
})

test('a provider’s ID leads to the account whatever the address, and the first sign-on ends what somebody else has begun there', () => {
  // Everything up to the first sign-on is what somebody else has begun on Hugo's account: a
  // session, a password and a mail asked for.
  const hugo = Object.assign(personByEmail('sso@harbortransit.test')!, { UniqueID: 'HT-77', NeedsConfirmation: true })
  const [stranger, own] = [openSession(), openSession()]
  signIn(stranger, hugo)
  passwords.current.set(hugo.EmployeeID, 'strangers')
  ask(stranger, 'Auth\\AuthResendConfirmationEmail', {})
  const confirm = () => {
    mail['/confirm']({ url: new URL(mails.current[0]!.link!.path, 'http://localhost'), form: new URLSearchParams(), cookies: {} })
    return !hugo.NeedsConfirmation
  }
  expect(confirm()).toBe(false)

  const signOnAs = (who: string, employeeID: string) => {
    comeBackAs(who, employeeID, own)
    return own.employeeID
  }
  // Elements are evaluated from left to right, so the last two show the state after the sign-on.
  // Hugo is found by his ID although its case and the address both differ.
  expect([signOnAs('hugo.new@harbortransit.test', 'ht-77'), stranger.employeeID, confirm()]).toEqual([hugo.EmployeeID, undefined, true])
  // Nobody had listed her.
  const ida = signOnAs('ida.berg@harbortransit.test', 'HT-78')
  expect([signOnAs('ida.holm@harbortransit.test', 'HT-78'), ida === hugo.EmployeeID]).toEqual([ida, false])

  // A provider that tells no ID, and an address that HR has changed.
  const everybody = people.current.length
  noteFormerAddress(hugo, 'hugo.old@harbortransit.test')
  signOnAs('hugo.old@harbortransit.test', '')
  expect(people.current).toHaveLength(everybody)

  // A mailbox that was given to somebody else after he left.
  hugo.EligibilityEnd = day(-90)
  // A different ID at the same address means another person; with no ID, the address still leads
  // to Hugo.
  expect(signOnAs(hugo.Email!, 'HT-99')).not.toBe(hugo.EmployeeID)
  expect(signOnAs(hugo.Email!, '')).toBe(hugo.EmployeeID)
})

test('an address comes back from the provider as it is, and nothing in it runs', () => {
  // The quote would end a script string and the tag would end the script element, so the address
  // tests both kinds of escaping.
  const who = "x'*alert(1)*'</script>@harbortransit.test"
  const [, script] = /<script>(.*?)<\/script>/.exec(comeBackAs(who, '', openSession()))!
  const replace = vi.fn<(address: string) => void>()
  // The context holds nothing but `replace`; an `alert` that got out of the string would throw, as
  // it isn't defined there.
  runInNewContext(script!, { top: { location: { replace } } })
  expect(new URL(replace.mock.lastCall![0], 'http://localhost').searchParams.get('email')).toBe(who)
})

test('before the sign-in nobody learns more than the box shows', () => {
  const reply = JSON.stringify(ask(openSession(), 'Auth\\AuthIdentify', { emailorid: 'sso@harbortransit.test' }))
  // Shows that an account was really found; a bare refusal would pass the checks below without
  // proving anything.
  expect(reply).toContain('Hugo')
  for (const secret of ['PrivateKey', 'Certificate', 'MetaData', 'EmployeePermissionList', 'EncryptedEmployeeID'])
    expect(reply).not.toContain(secret)
})
