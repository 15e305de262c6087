/*
 * Exercises single sign-on sources from draft to login: what a save takes from whom, who gets to
 * see a private key, and which source serves a person. Requests go through ask as different
 * people, while sourceOf, homeOf and accountAt are called directly to see what the saved sources
 * lead to. Sources are set up with create, which needs a draft before it can save. State is reset
 * before each test, since the tests also alter sample people in place.
 */
import { beforeEach, expect, test } from 'vitest'
import type { AuthSource } from '#contract/Auth'
import { serviceProviderOf, type AuthSourceOwnerType } from '#contract/SSO'
import { providerIn } from '../accounts/metadata'
import { accountAt } from '../accounts/signOns'
import { commonSourceOf, homeOf, sourceOf } from '../accounts/sources'
import { memberKey } from '../data/audiences'
import { authSources, sampleMetadata } from '../data/authSources'
import { personByEmail } from '../data/people'
import type { Person } from '../data/person'
import { orgAdmin, staff as staffRights } from '../data/permissions'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

const metadata = sampleMetadata('id.brightwater.test')
const staff = () => callOf('staff', 'admin')
const member = () => personByEmail('member@example.com')!
/**
 * Gives undefined if the request is refused, because a refusal has no payload to read from.
 */
const draftOf = async (who: string | Call, AuthSourceOwnerType: AuthSourceOwnerType = 'Organization') =>
  (await ask(who, 'CompanySettings\\SSO\\GetAuthSource', { AuthSourceOwnerType, authSourceID: 'new' })).payload?.AuthSource
const save = (who: string | Call, authSource: AuthSource, more = {}) =>
  ask(who, 'CompanySettings\\SSO\\SaveAuthSource', { AuthSourceOwnerType: 'Organization', authSource, ...more })

/**
 * The draft has to be fetched first: a save is refused unless it carries the provider name that
 * the draft was given. Metadata goes along with each creation, so that `fields` may switch on the
 * outbound flow.
 */
async function create(who: string | Call, fields: AuthSource, AuthSourceOwnerType: AuthSourceOwnerType = 'Organization') {
  const draft = await draftOf(who, AuthSourceOwnerType)
  return (await save(who, { ...draft, ...fields }, { AuthSourceOwnerType, ReplacementMetaData: metadata })).payload!.AuthSource
}

beforeEach(resetAll)

test('a draft keeps its name until it is created, and an administrator changes no more than flows, frame and metadata', async () => {
  const draft = (await draftOf('admin'))!
  // The name has a random part, so equal replies show that the second request found the first
  // draft.
  expect(await draftOf('admin')).toEqual(draft)
  expect((await save('admin', { ...draft, ProviderName: 'Larkspur' })).success).toBe(false)
  // No metadata has been sent for this draft yet, and the outbound flow needs an identity
  // provider.
  expect((await save('admin', { ...draft, Outbound: true })).message).toContain('metadata before')
  expect((await save('admin', draft, { ReplacementMetaData: 'Hello' })).message).toContain('not an identity provider')

  // The domains are sent by an administrator, who may not set them; further down they are expected
  // to be undefined.
  const source = await create('admin', { EmailDomains: 'harbortransit.test' })
  const changes = { Outbound: true, ProviderName: 'Larkspur', OriginDomain: 'evil.test', EmailDomains: 'example.com' }
  const CyberFilters = [{ AudienceID: memberKey(102), deleteThis: false }]
  // Blank metadata means that the old stays. Of the four changes, only Outbound is to be taken
  // over.
  const { payload } = await save('admin', { ...source, ...changes }, { ReplacementMetaData: ' ', CyberFilters })
  expect(payload).toEqual({ AuthSource: { ...source, ProviderName: draft.ProviderName, Outbound: true }, ExistingMetaData: metadata })
  // The audience sent along names somebody else, so the member would lose this source if an
  // administrator's filters counted.
  expect([source.EmailDomains, sourceOf(member())?.AuthSourceID]).toEqual([undefined, source.AuthSourceID])
  // Creating the source has used up the draft, so the next one gets a name of its own.
  expect((await draftOf('admin'))!.ProviderName).not.toBe(draft.ProviderName)
  // The right password no longer helps once an outbound source serves the member.
  expect((await ask('member', 'Auth\\AuthLogin', { employeeIDLong: member().EmployeeIDLong, password: 'kestrova' })).success).toBe(false)
})

test("a private key stands in no reply but its download, which is its owner's alone", async () => {
  const source = await create('admin', { Outbound: true })
  const asked = { AuthSourceOwnerType: 'Organization', authSourceID: source.AuthSourceID!, file: 'PrivateKey' } as const
  // Replies to the owner, to members at login and to staff, and two downloads by people who don't
  // administer this owner. They are searched as one text, so the key is found wherever it might
  // stand.
  const replies = [
    source,
    await ask('admin', 'CompanySettings\\SSO\\GetAuthSources', asked),
    await ask('admin', 'CompanySettings\\SSO\\GetAuthSource', asked),
    await ask('member', 'Auth\\AuthIdentify', { emailorid: 'member@example.com' }),
    await ask('member', 'Auth\\AuthCustomLogin', { slug: 'harbor' }),
    await ask(callOf('staff', 'sso@harbortransit.test'), 'Menu', { key: 'kestrova' }),
    await ask('large', 'CompanySettings\\SSO\\DownloadSSOFile', asked),
    await ask('member', 'CompanySettings\\SSO\\DownloadSSOFile', asked),
  ]
  expect(JSON.stringify(replies)).not.toContain('PRIVATE KEY')
  expect((await ask('admin', 'CompanySettings\\SSO\\DownloadSSOFile', asked)).body?.data).toContain('PRIVATE KEY')
  // Another organisation's administrator can't save this source, and an administrator of the
  // organisation gets no draft for the partner.
  expect([(await save('large', source)).success, await draftOf('admin', 'Partner')]).toEqual([false, undefined])
})

test("of several sources: outbound ones, the organisation's before the partner's, by order, and within their audience", async () => {
  const taken = () => sourceOf(member())?.AuthSourceID
  // Order 0 would put it first, but it is inbound only and must be passed over.
  await create(staff(), { Inbound: true, CoalesceOrder: 0 })
  const partners = await create('partner', { Outbound: true }, 'Partner')
  // The organisation has no outbound source yet, so the partner's is used.
  expect(taken()).toBe(partners.AuthSourceID)
  const later = await create(staff(), { Outbound: true, CoalesceOrder: 2 })
  const first = await create(staff(), { Outbound: true, CoalesceOrder: 1 })
  // Order 1 goes before order 2, although it was created later, and both go before the partner's.
  expect(taken()).toBe(first.AuthSourceID)
  // The audience now names person 102 alone, so the member falls through to the source with order
  // 2.
  await save(staff(), first, { CyberFilters: [{ AudienceID: memberKey(102), deleteThis: false }] })
  expect(taken()).toBe(later.AuthSourceID)
})

test("a provider vouches for nobody with more rights than its owner's people have, and such people don't keep a group from having one", async () => {
  const sourceFor = (who: string) => sourceOf(personByEmail(`${who}@example.com`))?.AuthSourceID
  const partners = await create('partner', { Outbound: true }, 'Partner')
  // Gives the administrator more rights than the partner's people have; the partner's source must
  // then serve the others but not this person.
  personByEmail('admin@example.com')!.EmployeePermissionList = staffRights
  expect([sourceFor('member'), sourceFor('partner'), sourceFor('admin')]).toEqual([partners.AuthSourceID, partners.AuthSourceID, undefined])
  personByEmail('admin@example.com')!.EmployeePermissionList = orgAdmin
  const own = await create('admin', { Outbound: true })
  // With the rights of an organisation's administrator, the same person is served by the
  // organisation's own source, which in turn does not serve the partner's administrator.
  expect([sourceFor('admin'), sourceFor('partner')]).toEqual([own.AuthSourceID, partners.AuthSourceID])
  // Asks for the whole group of the partner's administrator, who has just been left out: the group
  // has the source all the same.
  expect(commonSourceOf(1, personByEmail('partner@example.com')!.FeatureSetID)?.AuthSourceID).toBe(own.AuthSourceID)
})

test('a provider that comes later leaves their password to relatives, who have no account there', async () => {
  // Changes the stored person in place into a relative of the member, without an ID of their own
  // at the organisation.
  const spouse = Object.assign(personByEmail('shopper@example.com')!, { DependentOfID: member().EmployeeID, UniqueID: '' })
  const source = await create(staff(), { Outbound: true })
  const mayLogIn = async (person: Person = spouse) =>
    (await ask('new', 'Auth\\AuthLogin', { employeeIDLong: person.EmployeeIDLong, password: 'kestrova' })).success
  // The member has to use the provider now, while the relative may still log in with a password.
  expect([await mayLogIn(member()), await mayLogIn()]).toEqual([false, true])
  // Its domain, or its audience, may name them all the same.
  await save(staff(), { ...source, EmailDomains: 'example.com' })
  expect(await mayLogIn()).toBe(false)
  // The domains are emptied first, so that the audience alone names the relative.
  await save(staff(), { ...source, EmailDomains: '' }, { CyberFilters: [{ AudienceID: memberKey(spouse.EmployeeID), deleteThis: false }] })
  expect(await mayLogIn()).toBe(false)
})

test("a stranger joins the default group, which a partner's source has to name among its own", async () => {
  const source = await create(staff(), { Outbound: true, EmailDomains: 'one.test, Two.test' }, 'Partner')
  const name = (DefaultFeatureSetID: number) => save(staff(), { ...source, DefaultFeatureSetID }, { AuthSourceOwnerType: 'Partner' })
  // Group 5 is not one of this partner's, so the save fails. Without a default group there is no
  // place for a stranger, and no source is found.
  expect([(await name(5)).success, sourceOf(undefined, 'ann@two.test')]).toEqual([false, undefined])
  await name(2)
  // The group settles the employer as well: group 2 belongs to employer 1.
  expect(homeOf(sourceOf(undefined, 'ann@two.test')!)).toEqual({ EmployerID: 1, FeatureSetID: 2 })
})

test("at a partner's provider the address tells apart whom two employers have given the same ID", async () => {
  const { AuthSourceID } = await create('partner', { Outbound: true }, 'Partner')
  const hugo = personByEmail('sso@harbortransit.test')!
  // Both now answer to the same ID at one provider, so only the email address can lead to the
  // right person.
  for (const each of [member(), hugo]) each.UniqueID = 'E-7'
  expect(accountAt(authSources.find(AuthSourceID)!, hugo.Email!, 'E-7')).toBe(hugo)
})

// The first case puts a prefix on each tag, opening or closing: "<a>" becomes "<md:a>" and "</a>"
// becomes "</md:a>". Broken XML gives no provider, and neither does the metadata of a stored
// source, which describes the other side of the sign-on.
test.each([
  ['with prefixes and a declaration', `<?xml version="1.0"?>\n${metadata.replace(/<(\/?)/g, '<$1md:')}`, 'https://id.brightwater.test'],
  ['cut off', metadata.slice(0, -10), undefined],
  ['without its last line', metadata.replace('</EntityDescriptor>', ''), undefined],
  ['our own', authSources.find(1)!.MetaData!, undefined],
])('metadata %s', (_, text, provider) => expect(providerIn(text)).toBe(provider))

test('a name is encoded in the addresses', () => {
  // A bare "&" would end the parameter after "Harbor ", so it has to arrive as %26.
  expect(serviceProviderOf({ ProviderName: 'Harbor & Sons ID' }).relayState).toMatch(/provider=Harbor%20%26%20Sons%20ID$/)
})
