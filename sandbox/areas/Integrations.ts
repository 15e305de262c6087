/*
 * Lets admins see the integrations of their organisation and connect them by key, choose a company
 * on the connected account, or ask support to switch a capability. Endpoints for a single
 * integration go through one helper, which checks the caller and finds the entry and the
 * organisation's link to it. Connecting changes that link; asking support just sends a mail.
 */
import type { CatalogueIntegration } from '#contract/Integrations'
import { capabilityKinds, integrations } from '../data/integrations'
import { brandOf } from '../data/organizations'
import { connect, integrationFor, linkOf, type Link } from '../integrations/links'
import { providerPages } from '../integrations/pages'
import { addPages } from '../pages/index'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isAdmin, realIndividual } from '../server/who'
import { sendMail } from '../shares/mails'
import { shareOfMenu } from '../shares/menuShares'
import { noAccess } from '../tables/table'

// On the phone the menu carries no capability kinds.
shareOfMenu('Integrations', ({ onPhone }) => (onPhone ? {} : { IntegrationTypes: capabilityKinds }))
addPages(providerPages)

/**
 * Counted after trimming: a key of 8 characters passes, one of 7 does not.
 */
const shortestKey = 8

/**
 * Checks the right before the lookup, so people who are not admins do not learn which IDs exist.
 * The link is the one for the organisation acted for, and answer runs only when both checks have
 * passed.
 */
function withLink<Payload>(integrationID: number, call: Call, answer: (entry: CatalogueIntegration, link: Link) => Answered<Payload>) {
  if (!isAdmin(call)) return refuse(noAccess)
  const entry = integrations.find(integrationID)
  return entry ? answer(entry, linkOf(actingEmployerID(call), entry.IntegrationID)) : refuse('This integration is not available.')
}

export const answers: Answers = {
  'CompanySettings\\Integrations\\GetIntegrations'(_, call) {
    // The list concerns no single entry and so can not use the helper; it needs its own check.
    if (!isAdmin(call)) return refuse(noAccess)
    const all = integrations.current.map((entry) => integrationFor(actingEmployerID(call), entry))
    return ok({ integrations: all, integrationTypes: capabilityKinds })
  },

  'CompanySettings\\Integrations\\GetIntegration': ({ integrationID }, call) =>
    withLink(integrationID, call, (entry, link) => ok(integrationFor(link.EmployerID, entry))),

  // Nothing here calls a provider, so the key is checked and not kept.
  'CompanySettings\\Integrations\\SaveTokenData': ({ integrationID, domain, key }, call) =>
    withLink(integrationID, call, (entry, link) => {
      // A key fits only entries without an authorization URL that have at least one capability
      // which connects by itself.
      if (entry.AuthorizationURL || !entry.IntegrationTypes.some((each) => each.AutoConnectable))
        return refuse('This integration is not connected by a key.')
      // A domain starts with a letter or digit and goes on with letters, digits, dots and hyphens.
      // A leading scheme or a trailing slash is therefore refused.
      if (!/^[a-z\d][a-z\d.-]*$/i.test(domain.trim()) || key.trim().length < shortestKey)
        return refuse('The provider did not accept this domain and key. Please check both.')
      connect(link)
      return ok()
    }),

  'CompanySettings\\Integrations\\SaveForeignOrgID': ({ integrationID, foreignOrgID }, call) =>
    withLink(integrationID, call, (_, link) => {
      // Asking for own properties keeps inherited names such as "constructor" from passing as
      // companies. A link without companies refuses every ID.
      if (!Object.hasOwn(link.Companies ?? {}, foreignOrgID)) return refuse('This company is not on the connected account.')
      connect(link, foreignOrgID)
      return ok()
    }),

  'CompanySettings\\Integrations\\NotifyOps': ({ integrationID, integrationTypeID, turnOn }, call) =>
    withLink(integrationID, call, (entry, link) => {
      // The capability must belong to this entry. Those that connect by themselves are turned
      // away, as support has no part in them.
      const kind = entry.IntegrationTypes.find((each) => each.IntegrationTypeID === integrationTypeID)
      if (!kind || kind.AutoConnectable) return refuse('Our support team does not look after this connection.')
      // The mail names the person really at work, so support does not write to somebody who was
      // merely acted as.
      const { FullName, Email } = realIndividual(call)!
      // One phrase serves subject and text: with turnOn set, both contain "on", the integration,
      // the capability and the organisation.
      const wish = `${turnOn ? 'on' : 'off'} ${entry.Name} ${kind.Name} for ${actingOrganization(call).Organization}`
      sendMail({
        to: brandOf(link.EmployerID).SupportEmail!,
        subject: `Turn ${wish}`,
        text: `${FullName} (${Email}) asks us to turn ${wish}.`,
      })
      // The link stays as it was; the message promises just an answer by mail.
      return ok(undefined, { message: 'Thank you. Our support team will email you with next steps.' })
    }),
}
