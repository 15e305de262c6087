/*
 * Signs a member on through an identity provider in several trips that share one entry of signOns,
 * found by the attempt in the address. handle begins or finds the attempt and redirects to the
 * provider; signInAtProvider writes who was proven into the entry and redirects back; finish then
 * takes the entry out, finds or adds the person and signs in the session that the entry holds. The
 * outcome reaches a phone as a redirect to an address that carries it, and a browser as a page.
 */
import type { Individual } from '#contract/Menu'
import { findAccount, whyMoved } from '../accounts/accounts'
import { homeOf, signedOnBefore, sourceOf, sourcesOf } from '../accounts/sources'
import { authSources } from '../data/authSources'
import { addPerson, passwords, personByEmail, samplePassword } from '../data/people'
import { todayIn } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { findSession, signIn, signOutElsewhere } from '../server/sessions'
import { accountAt, beginSignOn, isSuccessorOf, signOns, type SignOn } from '../accounts/signOns'
import type { PageAnswer, PageCall } from './index'
import { layout } from './layout'

const handler = '/trellan/handlers/sso.php'
const provider = '/sandbox/identity-provider'
const leaversAddress =
  'Somebody else has had an account with this e-mail address. Please ask your benefits administrator for one of your own.'

/** Takes a member to the identity provider, and back into the session that waits for the end. */
function handle({ url, cookies }: PageCall): PageAnswer {
  // The order of the checks matters: an action asks for the closing page, an attempt marks the
  // return from the provider, and only an address with neither leads on to the provider.
  const { searchParams } = url
  if (searchParams.has('action')) return { html: lastPage(searchParams.get('firsttime')) }
  const returning = searchParams.get('attempt')
  // The provider's page sends `cancelled` without a value, which reads as an empty string, so only
  // null means that it is absent.
  if (returning) return finish(returning, searchParams.get('cancelled') !== null)

  const attempt = searchParams.get('mobilessoattempt') ?? beginByBrowser(searchParams, cookies.s)
  return signOns.current.has(attempt)
    ? { redirect: `${provider}?attempt=${attempt}` }
    : failure('This sign-on is not known. Please start again.')
}

function beginByBrowser(parameters: URLSearchParams, handle: string | undefined) {
  const session = findSession(handle)
  const who = parameters.get('email') ?? ''
  // An e-mail address outweighs the provider's name, which counts only when no address came.
  const source = who
    ? sourceOf(findAccount(who), who)
    : authSources.current.find((each) => each.ProviderName === parameters.get('provider'))
  const isOpen = source && (source.Inbound || source.Outbound)
  // Needs both a session and a source that is open in at least one direction. Otherwise no attempt
  // is begun, and handle has none to find in signOns.
  return session && isOpen ? beginSignOn({ session, byPhone: parameters.get('initiator') === 'mobileapp', source, who }) : ''
}

function finish(attempt: string, cancelled: boolean): PageAnswer {
  const signOn = signOns.current.get(attempt)
  // Taken out before any check, so an attempt ends once, whether it succeeds or fails. Loading the
  // same address again finds no entry and fails.
  signOns.current.delete(attempt)
  if (!signOn?.isProven) return failure(cancelled ? 'You cancelled the sign-on.' : 'The sign-on has failed.', signOn)
  const known = accountAt(signOn.source, signOn.who, signOn.employeeID)
  if (known && isSuccessorOf(known, signOn)) return failure(leaversAddress, signOn)
  // Asked only when no account was found. A reason stops here, before newcomer would add a second
  // person.
  const moved = known ? undefined : whyMoved(signOn.who)
  if (moved) return failure(moved, signOn)
  const person = known ?? newcomer(signOn)
  // Must be read before the next line sets IsRegistered, or nobody would count as here for the
  // first time.
  const firsttime = person.IsRegistered ? '0' : '1'
  person.IsRegistered = true
  // By this we know them again under another address.
  if (signOn.source.EmployerID && signOn.employeeID) person.UniqueID ||= signOn.employeeID
  signIn(signOn.session, person)
  // Runs at a person's first sign-on; the ID added at the end makes later ones skip it, so they
  // leave other sessions and the password alone.
  if (!signedOnBefore.current.has(person.EmployeeID)) {
    // Somebody else may have signed up under this address, and be in.
    signOutElsewhere(signOn.session)
    // With a source that isn't Outbound, a password set earlier stays in use.
    if (signOn.source.Outbound) passwords.current.delete(person.EmployeeID)
    signedOnBefore.current.add(person.EmployeeID)
  }
  signOn.session.signedOn = person.EmployeeID
  return signOn.byPhone ? { redirect: `${handler}?action=complete&firsttime=${firsttime}` } : { html: backToPage(person, firsttime) }
}

/** The provider tells the name of a person we don't know yet. */
function newcomer({ source, who, session }: SignOn) {
  const [first = '', last = ''] = who
    .split('@')[0]!
    .split('.')
    .map((name) => name.charAt(0).toUpperCase() + name.slice(1))
  const { EmployerID, FeatureSetID } = homeOf(source)!
  return addPerson(who, first, last, EmployerID, { FeatureSetID, EligibilityStart: todayIn(session.tz) })
}

function failure(message: string, signOn?: SignOn): PageAnswer {
  // Only a known sign-on from a browser gets the page. An unknown attempt has no entry to tell
  // where it began, so it takes the phone's way, with the message in the address.
  if (signOn && !signOn.byPhone)
    return { html: layout('Sign-on', `<main><p>${escapeHtml(message)}</p><a href="/login" target="_top">Back to the sign-in</a></main>`) }
  return { redirect: `${handler}?action=mobilefailure&msg=${encodeURIComponent(message)}` }
}

/** The app closes the browser by this page's address or by its message. */
const lastPage = (firsttime: string | null) =>
  layout(
    'Sign-on',
    `<main>You can close this window now.</main>${firsttime === null ? '' : `<script>parent.postMessage({ firsttime: '${firsttime === '1' ? 1 : 0}' }, '*')</script>`}`,
  )

function backToPage({ FirstName, LastName, Email, UniqueID = '' }: Individual, firsttime: string) {
  // Somebody without a first name, last name or e-mail address goes to the log-in page instead,
  // which is told the address or, failing that, the UniqueID.
  const isComplete = FirstName && LastName && Email
  const address = isComplete
    ? `/route${firsttime === '1' ? '?firsttime=1' : ''}`
    : `/login?from=sso&email=${encodeURIComponent(Email || UniqueID)}`
  // Moves the top window, as this page may be shown in a frame, and replaces the entry in the
  // history so that Back doesn't run the sign-on again.
  return layout('Sign-on', `<script>top.location.replace(${JSON.stringify(address)})</script>`)
}

/** Plays the organisation's own sign-in, which the server knows nothing of. */
function signInAtProvider({ url, form }: PageCall): PageAnswer {
  const attempt = url.searchParams.get('attempt') ?? ''
  const signOn = signOns.current.get(attempt)
  if (!signOn) return { html: layout('Identity provider', '<main>This sign-on has ended.</main>') }
  const back = `${handler}?attempt=${attempt}`
  if (form.has('cancel')) return { redirect: `${back}&cancelled` }

  // Before the form is sent, the field is null and the name given at the start fills it. A field
  // sent empty stays empty.
  const who = form.get('who') ?? signOn.who
  const employeeID = form.get('employeeID') ?? ''
  const person = accountAt(signOn.source, who, employeeID)
  // The password alone is not enough: the source of this attempt must also be among those for the
  // person or, where no account is found, for the name typed.
  if (form.get('password') === samplePassword && sourcesOf(person, who).includes(signOn.source)) {
    // The proof is kept in the shared entry and not in the address, so finish takes the name and
    // employee ID from here.
    Object.assign(signOn, { who, employeeID, isProven: true })
    return { redirect: back }
  }
  return {
    html: layout(
      `${signOn.source.ProviderName}`,
      `<main><h1>${escapeHtml(signOn.source.ProviderName ?? '')}</h1>
      <p>Your organization's own sign-in, played by the sandbox. The password is "${samplePassword}".</p>
      <form method="post">
        ${form.has('password') ? '<p class="error" role="alert">This account or password is not right.</p>' : ''}
        <label>Email or ID <input name="who" autocomplete="username" value="${escapeHtml(who)}"></label>
        <label>Password <input name="password" type="password" autocomplete="current-password"></label>
        <label>Employee ID that the provider tells, if any <input name="employeeID" value="${escapeHtml(employeeID)}"></label>
        <button>Sign in</button><button class="second" name="cancel" formnovalidate>Cancel</button>
      </form></main>`,
    ),
  }
}

/** The provider's page for new accounts and forgotten passwords. */
const activate = ({ url }: PageCall): PageAnswer => {
  const email = url.searchParams.get('email')
  const person = personByEmail(email ?? '')
  // Somebody registered already keeps their password; only a first activation sets the sample one.
  if (person && !person.IsRegistered) {
    person.IsRegistered = true
    passwords.current.set(person.EmployeeID, samplePassword)
  }
  const text =
    email === null ? 'Your provider would now send you a new password.' : 'Your account is active now. The password is "kestrova".'
  return { html: layout('Larkspur accounts', `<main><h1>Larkspur accounts</h1><p>${text}</p></main>`) }
}

export const signOn = { [handler]: handle, [provider]: signInAtProvider, '/sandbox/activation': activate }
