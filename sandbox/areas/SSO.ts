/*
 * Lets the administrators of an organisation or partner set up single sign-on sources, change them
 * and download their files. Requests first pass ownerOf, which gives the owner's sources, or
 * nothing without the right to manage them. A new source starts as a remembered draft and becomes
 * a stored one with credentials when its first save succeeds. A save works on a copy, has it
 * checked and only then writes it. Replies that show a source go through edited, which reduces the
 * private key to a yes or no.
 */
import { randomBytes } from 'node:crypto'
import type { AuthSource } from '#contract/Auth'
import type { AuthSourceOwnerType, EditedSource } from '#contract/SSO'
import { settings } from '#settings'
import { providerIn } from '../accounts/metadata'
import { domainsOf, organizationsOf } from '../accounts/sources'
import { owners, saveAudience } from '../data/audiences'
import { authSources, credentialsFor, type StoredSource } from '../data/authSources'
import { activeGroupsOf } from '../data/organizations'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { editsByID } from '../server/drafts'
import { remembered } from '../server/state'
import { individual, isStaff, mayManage } from '../server/who'
import { noAccess } from '../tables/table'
import { takeOver } from '../tables/takeOver'

type Draft = Omit<StoredSource, 'AuthSourceID'>

const gone = 'This source could not be found.'
/**
 * takeOver gets these and staffFields as the fields it may change. ProviderName and OriginDomain
 * are in neither list and so keep the values from the draft.
 */
const fields = ['Inbound', 'Outbound', 'IFramable'] as const
const staffFields = [
  'FailedLoginNote',
  'CoalesceOrder',
  'EmailDomains',
  'ActivationUrl',
  'ForgotPasswordUrl',
  'DefaultFeatureSetID',
] as const
/**
 * The keys are also the names of the fields of a source that hold the data, so DownloadSSOFile
 * uses one name for both.
 */
const files = {
  PrivateKey: { ending: 'key.pem', type: 'application/x-pem-file' },
  Certificate: { ending: 'certificate.pem', type: 'application/x-pem-file' },
  MetaData: { ending: 'metadata.xml', type: 'application/samlmetadata+xml' },
}

/** By owner and by who is setting it up. */
const drafts = remembered(() => new Map<string, Draft>())

/**
 * "Harbor & Sons ID" becomes "harbor-sons-id". A name without any letter a to z or digit gives
 * "source".
 */
const inFileName = (name = '') =>
  name
    .toLowerCase()
    .match(/[a-z\d]+/g)
    ?.join('-') ?? 'source'

/** The sources of the organisation or partner acted for; nothing for somebody who doesn't administer it. */
function ownerOf(type: AuthSourceOwnerType, call: Call) {
  const { EmployerID, EmployerName, PartnerID, PartnerName } = individual(call)!
  const isOrganization = type === 'Organization'
  if (!mayManage(call, EmployerID, isOrganization ? 'org-admin' : 'partner-admin')) return undefined
  const ids = isOrganization ? { EmployerID } : { PartnerID }
  // For an organisation, ids.PartnerID is undefined, so a source must have no partner to match;
  // for a partner it must have no employer. One filter thus serves both.
  const sources = authSources.current.filter((each) => each.EmployerID === ids.EmployerID && each.PartnerID === ids.PartnerID)
  // An organisation's key looks like [{"EmployerID":1},101]. As the field name is part of it,
  // employer 1 and partner 1 don't share a draft.
  const key = JSON.stringify([ids, call.session.employeeID])
  return {
    sources,
    // Number takes IDs sent as text, too. "new" becomes NaN, which equals no ID, so a draft is not
    // found here.
    find: (id: unknown) => sources.find((each) => each.AuthSourceID === Number(id)),
    draft() {
      const ProviderName = `${inFileName(isOrganization ? EmployerName : PartnerName)}-${randomBytes(4).toString('hex')}`
      const off = { Inbound: false, Outbound: false, IFramable: false }
      // A name is made up on each call but kept only if there is no draft yet. Repeated requests
      // must give the same name, since the provider may already have been told it.
      if (!drafts.current.has(key)) drafts.current.set(key, { ...ids, ProviderName, OriginDomain: settings.webAppHost, ...off })
      return drafts.current.get(key)!
    },
    create(draft: Draft) {
      // Without this, the next new source would start with the name of this one.
      drafts.current.delete(key)
      return authSources.add({ ...draft, ...credentialsFor(draft) })
    },
  }
}

function edited({ ExistingMetaData, PrivateKey, ...source }: Draft): EditedSource {
  // "new" stands before the spread, so the ID of a stored source replaces it, while a draft has
  // none and stays "new".
  return { AuthSource: { AuthSourceID: 'new', ...source, PrivateKey: !!PrivateKey }, ExistingMetaData }
}

/**
 * Compares with `before` so that some older values may stay while something else is changed.
 * Returns the first complaint, or undefined if there is none.
 */
function complaintAbout(source: Draft, before: Draft) {
  const { DefaultFeatureSetID, CoalesceOrder } = source
  const isOwnGroup = organizationsOf(source)
    .flatMap(activeGroupsOf)
    .some((each) => each.FeatureSetID === DefaultFeatureSetID)
  // An empty address and one that has not changed both pass.
  const isWrongAddress = (field: 'ActivationUrl' | 'ForgotPasswordUrl') =>
    source[field] && source[field] !== before[field] && !/^https?:\/\//.test(source[field])

  if (source.Outbound && !source.IdentityProvider)
    return "Please paste the identity provider's metadata before you allow the outbound flow."
  // Needs at least two parts joined by a dot: "example.com" passes, "example" doesn't.
  if (domainsOf(source).some((each) => !/^[a-z\d-]+(\.[a-z\d-]+)+$/.test(each)))
    return 'Email domains look like "example.com, example.org".'
  if (isWrongAddress('ActivationUrl') || isWrongAddress('ForgotPasswordUrl')) return 'A URL must begin with "https://".'
  if (!Number.isInteger(CoalesceOrder ?? 0)) return 'The coalesce order must be a whole number.'
  // A default group that has since become inactive may stay, but a new choice must be active and
  // belong to this owner.
  if (DefaultFeatureSetID && DefaultFeatureSetID !== before.DefaultFeatureSetID && !isOwnGroup)
    return "The default FeatureSetID must be that of an active user group of this source's owner."
}

// Names the employers whose people an audience for this source may be drawn from; undefined for
// anybody but staff and for an unknown ID.
owners.AuthSource = (id, call) => {
  const source = authSources.find(id)
  return isStaff(call) && source ? organizationsOf(source).map(({ EmployerID }) => EmployerID) : undefined
}
editsByID('CompanySettings\\SSO\\SaveAuthSource', ({ authSource }) => authSource.AuthSourceID !== 'new')

export const answers: Answers = {
  'CompanySettings\\SSO\\GetAuthSources'({ AuthSourceOwnerType }, call) {
    const owner = ownerOf(AuthSourceOwnerType, call)
    return owner ? ok({ authSources: owner.sources.map((each): AuthSource => edited(each).AuthSource) }) : refuse(noAccess)
  },

  'CompanySettings\\SSO\\GetAuthSource'({ AuthSourceOwnerType, authSourceID }, call) {
    const owner = ownerOf(AuthSourceOwnerType, call)
    if (!owner) return refuse(noAccess)
    const source = authSourceID === 'new' ? owner.draft() : owner.find(authSourceID)
    return source ? ok(edited(source)) : refuse(gone)
  },

  'CompanySettings\\SSO\\SaveAuthSource'({ AuthSourceOwnerType, authSource, ReplacementMetaData = '', CyberFilters }, call) {
    const owner = ownerOf(AuthSourceOwnerType, call)
    if (!owner) return refuse(noAccess)
    const stored = owner.find(authSource.AuthSourceID)
    const before: Draft | undefined = authSource.AuthSourceID === 'new' ? owner.draft() : stored
    if (!before) return refuse(gone)
    // The provider has been given addresses with the other name in them.
    if (!stored && authSource.ProviderName !== before.ProviderName) return refuse('This draft is no longer known. Please start again.')

    // A copy, because the refusals below must leave the draft or the stored source as it was.
    const source = { ...before }
    if (ReplacementMetaData.trim()) {
      // providerIn gives undefined for text that is not a provider's metadata, and the next line
      // refuses that before the copy is written back.
      Object.assign(source, { IdentityProvider: providerIn(ReplacementMetaData), ExistingMetaData: ReplacementMetaData.trim() })
      if (!source.IdentityProvider) return refuse("This is not an identity provider's SAML 2.0 metadata. Please paste the whole XML.")
    }
    // The page knows the key only as true or false, and that must not end up where the key is
    // stored.
    const sent = { ...authSource, PrivateKey: undefined }
    const complaint = takeOver(source, sent, call, { fields, staffFields, complaint: (saved) => complaintAbout(saved, before) })
    if (complaint) return refuse(complaint)

    // Writes into the stored object itself, so it keeps its place in authSources. The audience can
    // only be saved afterwards, since a new source has no ID until it is created.
    const saved = stored ? Object.assign(stored, source) : owner.create(source)
    if (isStaff(call)) saveAudience('AuthSource', saved.AuthSourceID, CyberFilters)
    return ok(edited(saved))
  },

  'CompanySettings\\SSO\\DownloadSSOFile'({ AuthSourceOwnerType, authSourceID, file }, call) {
    const source = ownerOf(AuthSourceOwnerType, call)?.find(authSourceID)
    if (!source) return refuse(noAccess)
    // Limits `file` to the three own keys of `files`: neither another field of the source nor an
    // inherited name like "toString" gets through.
    const data = Object.hasOwn(files, file) && source[file]
    if (!data) return refuse('This source has no such file.')
    return ok({}, { body: { type: files[file].type, filename: `${inFileName(source.ProviderName)}-${files[file].ending}`, data } })
  },
}
