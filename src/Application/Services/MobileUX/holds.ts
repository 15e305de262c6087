import type { StateName } from '#contract/states'
import { root } from '#framework/root'
import { isOutdated } from './minimumVersion'

const alwaysOpen: string[] = [
  'app.logout',
  'app.upgrade',
  'app.error',
  'app.termsofservice',
  'app.privacypolicy',
  'app.admintermsofservice',
]

/** An identity provider signs people in before they have given all that an account needs. */
export function lacksDetails() {
  const person = root.RootData?.RealIndividual
  return !!person && !(person.FirstName && person.LastName && (person.Email || person.UniqueID))
}

/** The screens that a member has yet to get past, the most urgent first. */
function holds(): StateName[] {
  const individual = root.RootData?.Individual
  const { PromptForTOSAgreement, NeedsConfirmation } = individual ?? {}
  const all = [
    individual && !individual.SpoofedByAdmin && isOutdated(individual) && 'app.upgrade',
    lacksDetails() && 'app.login',
    PromptForTOSAgreement && 'app.tosprivacy',
    NeedsConfirmation && 'app.needsconfirmation',
  ] as const
  return all.filter((state) => !!state)
}

/** The screen that holds the member, unless the named one stays open to everybody. */
export const firstHold = (from: string) => (alwaysOpen.includes(from) ? undefined : holds()[0])

/** The screen that opens in place of the wanted one; nothing where the member may pass. */
export const holdBefore = (wanted: string) => (holds().some((state) => state === wanted) ? undefined : firstHold(wanted))
