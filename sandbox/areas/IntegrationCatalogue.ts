/*
 * Lets staff list the integrations on offer and edit their texts, authorization settings and
 * capabilities. The editor checks an entry against the whole catalogue before saving, then
 * translates the ticked capabilities into the shared kinds.
 */
import { isAuthorizationAccepted } from '#contract/Catalogues'
import type { CatalogueIntegration } from '#contract/Integrations'
import { capabilityKinds, integrations } from '../data/integrations'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { editor } from '../workstation/editor'

/**
 * Gives one slot per check, holding either its message or false. For a new entry stored is
 * undefined, so its slug is compared with all others; an edited entry is left out of the
 * comparison. Slugs are compared without outer spaces. The URL stored so far is handed over beside
 * the new one.
 */
function problems({ IntegrationID, Name, Slug, Description, AuthorizationURL }: CatalogueIntegration) {
  const stored = integrations.find(IntegrationID)
  return [
    ![Name, Slug, Description].every((text) => text?.trim()) && 'Name, slug and description are required.',
    integrations.current.some((each) => each !== stored && each.Slug.trim() === Slug?.trim()) && 'Another integration has this slug.',
    !isAuthorizationAccepted(AuthorizationURL, stored?.AuthorizationURL) && 'The authorization URL is not valid.',
  ]
}

export const answers: Answers = {
  ...table('CRUD\\Integrations', {
    stored: integrations,
    columns: { IntegrationID: 'key', Name: 'text', Slug: 'text', Description: 'text', Capabilities: 'shown' },
    derived: ({ IntegrationTypes }) => ({ Capabilities: IntegrationTypes.map((each) => each.Name).join(', ') }),
    mayRead: isStaff,
  }),

  ...editor('Integration', {
    stored: integrations,
    fields: [
      ...(['Name', 'Slug', 'Description', 'Logo', 'Icon', 'SFTPUserName', 'InstructionsHTML'] as const),
      ...(['ClientIDName', 'SecretName', 'ProviderName', 'RedirectURIName', 'AuthorizationURL'] as const),
    ],
    blank: () => ({ IntegrationTypes: [] }),
    problems,
    // A request without capabilities keeps the saved ones. Filtering the shared kinds keeps their
    // order and drops unknown IDs: with kinds 1, 2 and 3, ticking 3, 99 and 1 stores 1 and 3.
    afterSave(saved, { IntegrationTypes = saved.IntegrationTypes }) {
      const ticked = IntegrationTypes.map((each) => each.IntegrationTypeID)
      saved.IntegrationTypes = capabilityKinds.filter((each) => ticked.includes(each.IntegrationTypeID))
    },
  }),
}
