/*
 * Tests the settings of organisations and partners: who may change what, the notice for a
 * deactivation, the form of an SSH key, the secrecy of a provider's key and the creation of
 * organisations. The requests go through ask as different people, and the checks look at the
 * replies and at the stored records. The state starts afresh before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { publicKeyIn } from '../company/sshKeys'
import { organizationOf, partners } from '../data/organizations'
import { statusEntries, statusOf } from '../data/statuses'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

beforeEach(resetAll)

// The body is empty, so getting this very message shows that the right is checked before the
// content is looked at.
test.each([
  ['member', 'CompanySettings\\Profile\\SaveOrganization'],
  ['member', 'CompanySettings\\Deactivate\\RequestDeactivation'],
  ['member', 'CompanySettings\\Integrations\\GetIntegrations'],
  ['member', 'CompanySettings\\Integrations\\GetIntegration'],
  ['member', 'CompanySettings\\Sftp\\GetFiles'],
  ['member', 'CompanySettings\\Sftp\\AddKey'],
  ['admin', 'CompanySettings\\Profile\\GetSupportSettings'],
  ['partner', 'PartnerSettings\\Profile\\SaveSupportPref'],
  ['admin', 'PartnerSettings\\Profile\\SavePartner'],
  ['admin', 'PartnerSettings\\Organizations\\GetOrganizations'],
  ['admin', 'PartnerSettings\\Organizations\\CreateOrganization'],
] as const)('%s is refused %s', async (who, endpoint) => {
  expect((await ask(who, endpoint, {} as never)).message).toBe('You are not allowed to do this.')
})

// The last two columns are what should be stored afterwards. The partner's request leaves the
// legal name and HasApp as they were, the one by staff changes both; the ordinary names change in
// either case.
test.each([
  ['partner', 'Brightwater Foods Inc.', true],
  ['staff', 'Another Inc.', false],
])("the legal name and the partner's flags, sent by %s", async (who, LegalName, HasApp) => {
  const call = callOf(who, 'admin')
  // The IDs sent here and below belong to another organisation and another partner. The last
  // expectation shows that they are ignored and that the records acted for are changed instead.
  await ask(call, 'CompanySettings\\Profile\\SaveOrganization', {
    organization: { EmployerID: 2, Organization: 'New', LegalName: 'Another Inc.' },
  })
  await ask(call, 'PartnerSettings\\Profile\\SavePartner', { partner: { PartnerID: 1, Name: 'Renamed', HasApp: false } })
  expect(organizationOf(1)).toMatchObject({ Organization: 'New', LegalName })
  expect(partners.current[1]).toMatchObject({ Name: 'Renamed', HasApp })
  expect([organizationOf(2)!.Organization, partners.current[0]!.Name]).toEqual(['Harbor Transit', 'Kestrova'])
})

test('a deactivation needs 30 days, and replaces the one before', async () => {
  const request = async (deactivationDate: string) =>
    (await ask('admin', 'CompanySettings\\Deactivate\\RequestDeactivation', { deactivationDate })).success
  // 29 days are too few and 30 are just enough; a text that is no date is refused as well.
  expect([await request(day(29)), await request('soon'), await request(day(30)), await request(day(60))]).toEqual([
    false,
    false,
    true,
    true,
  ])
  expect(statusOf(1).PendingStatus).toMatchObject({ Status: 'Inactive', StatusStart: day(60) })
  // Two entries, not three: the present status and the pending one. The request for day 30 was
  // removed when the one for day 60 came.
  expect(statusEntries.current.filter((each) => each.EmployerID === 1)).toHaveLength(2)
})

test('only a whole public key on one line is one', () => {
  const key = `AAAAC3NzaC1lZDI1NTE5AAAAI${'A'.repeat(43)}`
  // Blanks around the line and the comment after the key are dropped, just the key itself comes
  // back.
  expect(publicKeyIn(` ssh-ed25519 ${key} ann at home\n`)).toBe(key)
  // In turn nothing at all, a key without its type, a type that does not fit the key, a key that
  // is cut short, and two keys on two lines.
  const others = ['', key, `ssh-rsa ${key}`, `ssh-ed25519 ${key.slice(0, -8)}`, `ssh-ed25519 ${key} a\nssh-ed25519 ${key}`]
  expect(others.filter(publicKeyIn)).toEqual([])
})

test("a provider's key comes back in no reply, and connects one organisation alone", async () => {
  const saved = await ask('admin', 'CompanySettings\\Integrations\\SaveTokenData', {
    integrationID: 2,
    domain: 'bright',
    key: 'secret-key-1',
  })
  // The second person belongs to another organisation, where the same integration must still be
  // inactive.
  const [own, other] = await Promise.all(
    ['admin', 'large'].map((who) => ask(who, 'CompanySettings\\Integrations\\GetIntegration', { integrationID: 2 })),
  )
  expect([own!.payload!.IsAPIActive, other!.payload!.IsAPIActive]).toEqual([true, false])
  // Searching the replies as text finds the key at whatever depth it might sit, in the answer to
  // saving as well as in the later one.
  expect(JSON.stringify([saved, own])).not.toContain('secret-key-1')
})

// The last address differs from the stored one by its capital letter, so the comparison has to
// ignore case.
test.each([
  [{ name: ' ', email: 'first@new.test' }, 'enter a name'],
  [{ name: 'New' }, 'email address of its first administrator'],
  [{ name: 'New', email: 'Member@example.com' }, 'has an account already'],
])('no organisation comes of %o', async (addOrg, why) => {
  expect((await ask('partner', 'PartnerSettings\\Organizations\\CreateOrganization', { addOrg })).message).toContain(why)
})
