/*
 * Answers the auth calls: finding an account by address, employee ID or page, then sign-in,
 * sign-up, password reset, confirmation and sign-out. Identification usually comes first, and
 * later calls name the account by its long ID. What has been proved is kept on the session: who is
 * in, which reset code was right, whom a provider vouched for. People, passwords and codes are in
 * shared stores that the handlers change in place, so checks come before changes. A refusal is an
 * ordinary reply with a message.
 */
import { randomBytes } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { FeatureSet, Individual } from '#contract/Menu'
import { accountsNamed, isEmail, isPasswordOf, signInPayload, whoIsMeant, whyMoved } from '../accounts/accounts'
import { groupByCode, groupBySlug, isAlike } from '../accounts/entrances'
import { commonSourceOf, sourceOf, sourcesOfDomain } from '../accounts/sources'
import { personAsSent } from '../accounts/views'
import { ok, refuse, type Answers } from '../server/answers'
import { confirmations, endResetCodes, expiredCodes, resetCodes } from '../data/codes'
import { devices } from '../data/devices'
import { brandAt, brandOf, organizationOf } from '../data/organizations'
import { addPerson, passwords, people, personByEmail, personByID, personByLongID } from '../data/people'
import type { Person } from '../data/person'
import { webEvents } from '../data/webEvents'
import { todayIn } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { sendMail } from '../shares/mails'
import { openSession, signIn, signOut, signOutElsewhere, type Session } from '../server/sessions'
import { beginSignOn } from '../accounts/signOns'
import { individual, mayActAs, realIndividual } from '../server/who'

const wrongPassword = 'This password is not right. Please try again, or choose "Forgot Password".'
const wrongCode = 'This signup code is not valid. Please check it with your benefits administrator.'
const wrongDetails = 'These details are not the ones we have for your account. Please try again.'
const oldCode = 'This signup code has expired. Please ask your benefits administrator for a new one.'
const shortPassword = 'Please enter a password of at least 6 characters'
const signOnFirst = 'Please sign in through your organization first.'
/**
 * Sets both the expiry and the wording of the mail, so the two agree.
 */
const codeMinutes = 30

/**
 * Gives the message for a code that can't be used, or an empty string for a good one. A missing
 * group is a fault too, which is why callers may write `group!` once this has come back empty.
 */
function faultOfCode(group: FeatureSet | undefined) {
  if (!group) return wrongCode
  return group.IsArchived || expiredCodes.some((each) => isAlike(each, group.ShortCode)) ? oldCode : ''
}

/** The single button of an organisation's page names nobody: its slug leads to the provider. */
function identifyByPage(slug: string | undefined) {
  // An unknown slug and a group without a common source end in the same refusal, as the button has
  // nowhere to lead in either case.
  const group = groupBySlug(slug)
  const source = group && commonSourceOf(group.EmployerID, group.FeatureSetID)
  return source ? ok(signInPayload(undefined, source, group.EmployerID)) : refuse('This page has changed. Please load it again.')
}

/** An organisation's own page takes an employee ID for one of its people's. */
function accountsOn(slug: string | undefined, typed: string) {
  // An address is looked up among all employers, and so is an ID when the slug is missing or
  // unknown; only a known slug narrows the search.
  const group = isEmail(typed) ? undefined : groupBySlug(slug)
  return accountsNamed(typed).filter((each) => !group || each.EmployerID === group.EmployerID)
}

/** What the organisation with this address's domain tells those whom it hasn't listed. */
const noteFor = (email: string) =>
  sourcesOfDomain(email)
    .flatMap((source) => [organizationOf(source.EmployerID)?.FailedLoginNote, source.FailedLoginNote])
    .find((note) => note?.trim())

/**
 * `acceptTOS` can only clear the prompt. False or missing leaves it as it was, so signing in
 * without the box ticked doesn't count as agreeing.
 */
function letIn(session: Session, person: Person, acceptTOS?: boolean) {
  signIn(session, person)
  if (acceptTOS) person.PromptForTOSAgreement = false
}

/** Sends the mail whose link confirms the address, or adds a new one. */
function sendConfirmation({ Email, EmployeeID }: Individual, added = '') {
  const code = randomBytes(16).toString('hex')
  // The new address is kept with the code and not on the person, so until the link is followed it
  // neither identifies the account nor receives its mail.
  confirmations.current.set(code, { EmployeeID, added })
  const link = { text: 'Confirm my e-mail address', path: `/confirm?code=${code}` }
  const text = added
    ? 'One more click, and we add this address to your account. If you have not entered it, you need do nothing.'
    : 'One more click and your account is ready.'
  // An added address gets the mail itself, since only an answer from that mailbox proves anything
  // about it.
  sendMail({ to: added || Email, subject: 'Please confirm your e-mail address', text, link })
}

export const answers: Answers = {
  'Auth\\AuthMobileSession': () => ok({ handle: openSession().handle }),

  'Auth\\AuthBranding': (_, call) => {
    const person = individual(call)
    // As on the console, members see no marks of a development database: they show on a host of their own.
    return ok({ branding: person ? brandOf(person.EmployerID) : brandAt(call.host), isDevDb: call.host === 'dev.localhost' })
  },

  'Auth\\AuthIdentify': ({ emailorid = '', employeeIDLong, featuresetCode, slug, identityFields = [] }, { session }) => {
    // Has to come first: with nothing typed and no long ID, the search below would have nobody to
    // look for.
    if (!emailorid && !employeeIDLong && slug) return identifyByPage(slug)
    const emailWasEntered = isEmail(emailorid)
    const known = personByLongID(employeeIDLong)
    // A known long ID wins over typed text. If several accounts fit, questions come back instead
    // of a person.
    const { person, questions } = whoIsMeant(known ? [known] : accountsOn(slug, emailorid), identityFields)
    if (questions) {
      // If each question already had an answer in this request, the answers were wrong. If
      // Employer was answered and now Employer and ZipCode are asked, ZipCode is new, so no
      // message is sent.
      const wereAsked = questions.every(({ Name }) => identityFields.some((each) => each.Name === Name))
      return ok({ identityFields: questions, emailWasEntered }, { message: wereAsked ? wrongDetails : undefined })
    }

    const source = sourceOf(person, emailorid)
    // A source with `Outbound` is enough without a person: somebody not listed yet can still be
    // sent to the provider by their address.
    if (person || source?.Outbound) {
      const attempt = source?.Outbound && beginSignOn({ session, byPhone: true, source, who: emailorid || person!.Email })
      return ok({ ...signInPayload(person, source), emailWasEntered, ...(attempt && { MobileSSOAttempt: attempt }) })
    }
    // From here on there is neither a person nor a provider. The steps below all work on an
    // address, so an ID ends here.
    if (!emailWasEntered) return refuse('We could not find an account with this ID. Please check it, or use your email address.')
    // Comes before the code is looked at, so even a good code doesn't lead on to a second account.
    // Sign-up asks the same again, as it can be called without this step.
    const moved = whyMoved(emailorid)
    if (moved) return { ...refuse(moved), payload: { emailWasEntered, accountNotFound: true, skipSignupCode: true } }
    const note = !featuresetCode && noteFor(emailorid)
    // Escaping goes first; done the other way round, it would turn the line breaks just added into
    // visible text.
    if (note)
      return {
        ...refuse(escapeHtml(note).replaceAll('\n', '<br>')),
        payload: { emailWasEntered, accountNotFound: true, skipSignupCode: true },
      }
    if (!featuresetCode)
      return { ...refuse('We could not find an account for this email address.'), payload: { emailWasEntered, accountNotFound: true } }
    const group = groupByCode(featuresetCode)
    const fault = faultOfCode(group)
    if (fault) return { ...refuse(fault), payload: { emailWasEntered, accountNotFound: true } }
    return ok({ ...signInPayload(undefined, undefined, group!.EmployerID), emailWasEntered, allowPublicSignup: true })
  },

  'Auth\\AuthLogin': ({ employeeIDLong, password, acceptTOS, publickey }, { session }) => {
    const person = personByLongID(employeeIDLong)
    // An unknown account and a wrong password get the same reply, so it doesn't tell which of the
    // two it was.
    if (!person || !isPasswordOf(person, password)) return refuse(wrongPassword)
    if (sourceOf(person)?.Outbound) return refuse(signOnFirst)
    // Somebody inactive is turned away only where the organisation has a note for them; if it is
    // missing or blank, they get in.
    const farewell = !person.IsActive && organizationOf(person.EmployerID)?.PastEligibilityLoginNote?.trim()
    if (farewell) return refuse(farewell)
    letIn(session, person, acceptTOS)
    session.publickey = publickey || undefined
    return ok()
  },

  'Auth\\AuthSignUp': (
    { employeeid, featuresetCode, email = '', password = '', firstName = '', lastName = '', acceptTOS },
    { session, tz },
  ) => {
    // Serves both those already listed and newcomers. With a known account the call completes or
    // signs in to that one; otherwise it needs a signup code and adds a person further down.
    const known = personByLongID(employeeid)
    // The provider's word holds for the one account it opened in this session. Somebody new has no
    // ID to compare, so they are never vouched for.
    const isVouchedFor = !!known && session.signedOn === known.EmployeeID
    if (!isVouchedFor) {
      if (sourceOf(known, email)?.Outbound) return refuse(signOnFirst)
      // A registered account has to be given its own password. For one not yet registered, the
      // password sent here becomes the first.
      if (known?.IsRegistered && !isPasswordOf(known, password)) return refuse(wrongPassword)
      if (password.length < 6) return refuse(shortPassword)
    }
    if (email && !isEmail(email)) return refuse('Please enter a valid email')
    const owner = personByEmail(email)
    // Compares the objects themselves, so people may send the address they already have.
    if (owner && owner !== known) return refuse('Another account has this email address already.')
    // What the account has wins over what was typed, so a sign-up fills gaps but renames nobody.
    const [first, last] = [known?.FirstName || firstName.trim(), known?.LastName || lastName.trim()]
    if (!first || !last) return refuse('Please enter your first and your last name.')

    let person = known
    if (!person) {
      const group = groupByCode(featuresetCode)
      const fault = faultOfCode(group)
      if (fault) return refuse(fault)
      if (!email) return refuse('Please enter your email address.')
      const moved = whyMoved(email)
      if (moved) return refuse(moved)
      // The first step that changes the stores. All refusals lie before it, so a refused request
      // leaves no half-made account behind.
      person = addPerson(email, first, last, group!.EmployerID, { FeatureSetID: group!.FeatureSetID, EligibilityStart: todayIn(tz) })
    }
    // Whoever knows a colleague's address could sign up under it: only the mail tells whose it is.
    const isWaived = !known && person.FeatureSet?.needsRegistrationConfirmationChoice === 'off'
    // This and the next line must be read before `IsRegistered` and `Email` are set below;
    // afterwards everybody would look proven and no address new.
    const isProven = person.IsRegistered || isVouchedFor || isWaived
    const isNewAddress = !person.Email && !!email
    // Only a first registration by password stores one. A registered member keeps theirs, and
    // whoever came through the provider gets none.
    if (!person.IsRegistered && !isVouchedFor) passwords.current.set(person.EmployeeID, password)
    // Their ID lets them in, and a slip in the address must open the account to nobody.
    if (isNewAddress && person.UniqueID) sendConfirmation(person, email)
    else person.Email ||= email
    Object.assign(person, { FirstName: first, LastName: last, IsRegistered: true })
    // An address held back above leaves `Email` empty, so no second mail goes out and the account
    // isn't marked. A registered member without a `UniqueID` who adds a first address does get
    // here: being registered proves nothing about a new mailbox.
    if (person.Email && (isNewAddress || !isProven)) {
      person.NeedsConfirmation = true
      sendConfirmation(person)
    }
    letIn(session, person, acceptTOS)
    return ok(signInPayload(person))
  },

  'Auth\\AuthForgotPassword': ({ employeeIDLong }) => {
    const person = personByLongID(employeeIDLong)
    if (!person) return refuse('We could not find your account.')
    if (sourceOf(person)?.Outbound) return refuse('Your organization keeps your password. Please ask there for a new one.')
    if (!person.Email) return refuse('We have no email address of yours. Please contact your benefits administrator.')
    // Five bytes make ten hex digits. They are kept in upper case, and the check turns typed text
    // into the same, so case and outer blanks don't matter.
    const code = randomBytes(5).toString('hex').toUpperCase()
    // This one address gets a code that ran out a minute ago, so the reply for old codes can be
    // tried. Others get 30 × 60,000 ms, half an hour.
    const minutes = person.Email === 'expired@example.com' ? -1 : codeMinutes
    resetCodes.current.push({ code, EmployeeID: person.EmployeeID, expires: Date.now() + minutes * 60_000 })
    const link = { text: 'Choose a new password', path: `/login?reset=${code}&email=${encodeURIComponent(person.Email)}` }
    sendMail({
      to: person.Email,
      subject: 'Your reset code',
      text: `Your reset code is ${code}. It is good for ${codeMinutes} minutes.`,
      link,
    })
    return ok()
  },

  'Auth\\AuthCheckResetCode': ({ resetCode = '', email }, { session }) => {
    const found = resetCodes.current.find((each) => each.code === resetCode.trim().toUpperCase())
    const person = personByID(found?.EmployeeID)
    // The address is optional, but if it is sent it has to lead to the code's own member.
    if (!found || !person || (email && personByEmail(email) !== person))
      return refuse('This reset code is not right. Please check it and try again.')
    if (found.expires < Date.now()) return refuse('This reset code has expired. Please go back and ask for a new one.')
    // `AuthUpdatePassword` is not sent the code; it relies on this mark, so the check has to come
    // first and in the same session.
    session.reset = found
    return ok({ ...signInPayload(person), resetCode: found.code, resetEmail: person.Email })
  },

  'Auth\\AuthUpdatePassword': ({ employeeIDLong, password }, { session }) => {
    const person = personByLongID(employeeIDLong)
    // With no code entered, the ID is undefined and the expiry 0, and both are refused. The time
    // is compared again because it may have run out since the check.
    const { EmployeeID, expires = 0 } = session.reset ?? {}
    if (!person || EmployeeID !== person.EmployeeID || expires < Date.now()) return refuse('Please enter your reset code first.')
    if (password.length < 6) return refuse(shortPassword)
    endResetCodes(person.EmployeeID)
    passwords.current.set(person.EmployeeID, password)
    person.IsRegistered = true
    signIn(session, person)
    // Gets only the session, so it follows `signIn`, which puts the person there. This session
    // stays, and the member's others end.
    signOutElsewhere(session)
    return ok()
  },

  'Auth\\AuthGetText': async ({ texttype }) => {
    // Whatever isn't "privacy" gives the terms, so the request's text never becomes part of a
    // path.
    const file = texttype === 'privacy' ? 'privacy.html' : 'terms.html'
    return { success: true, body: { type: 'text/html', data: await readFile(new URL(`../content/${file}`, import.meta.url)) } }
  },

  'Auth\\AuthAgree': ({ acceptTOS }, call) => {
    const person = realIndividual(call)
    if (!person) return refuse('Please sign in.')
    if (!acceptTOS) return refuse('Please agree to the Terms of Service and the Privacy Policy.')
    person.PromptForTOSAgreement = false
    return ok()
  },

  'Auth\\AuthGetIndividualWithStatus': (_, call) => {
    const person = individual(call)
    if (!person) return refuse('Please sign in.')
    const answer = ok({ ...signInPayload(person), AuthSource: undefined, Individual: personAsSent(person, realIndividual(call)!) })
    // The data goes out even when the account is no longer active; only `success` and the message
    // change.
    return person.EligibleAndActive ? answer : { ...answer, success: false, message: 'Your account is no longer active.' }
  },

  'Auth\\AuthGetIndividual': ({ employeeIDLong }, call) => {
    // Here the ID is matched against `EncryptedEmployeeID`, not through `personByLongID` as in the
    // other calls.
    const person = people.current.find((each) => each.EncryptedEmployeeID === employeeIDLong)
    const real = realIndividual(call)
    if (!person || !real || !mayActAs(real, person)) return refuse('You are not allowed to do this.')
    // `find` takes the first match, so this is the last time only as long as the events come
    // newest first. Without a type, any event counts.
    const lastTime = (byPhone: boolean, type?: string) =>
      webEvents().find(
        (event) =>
          event.EmployeeID === person.EmployeeID && !!event.EmployeeMobileDeviceID === byPhone && (!type || event.EventType === type),
      )?.DateAdded
    const extended = {
      EmployeeMobileDevice: devices.current.findLast((each) => each.EmployeeID === person.EmployeeID),
      WebAppLastLogin: lastTime(false, 'login'),
      WebAppLastInteraction: lastTime(false),
      MobileAppLastLogin: lastTime(true, 'login'),
      MobileAppLastInteraction: lastTime(true),
      Timezone: -480,
      TimezoneString: 'America/Los_Angeles',
    }
    // The extra fields depend on who is asking, not on whom they look at: while their own address
    // is unconfirmed, they are left out.
    return ok({ Individual: { ...personAsSent(person, real), ...(!real.NeedsConfirmation && extended) } })
  },

  'Auth\\AuthResendConfirmationEmail': (_, call) => {
    const person = individual(call)
    if (!person?.NeedsConfirmation) return refuse(person ? 'Your email address is confirmed already.' : 'Please sign in.')
    sendConfirmation(person)
    return ok({ Email: person.Email })
  },

  'Auth\\AuthLogout': (_, { session }) => {
    signOut(session)
    // What is still on its way bears the old handle, and mustn't count for whoever signs in next.
    return ok({}, { S: openSession().handle })
  },
}
