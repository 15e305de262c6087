/*
 * Decides whom somebody may act as and whom they can look up. Spoof turns a person, an
 * organisation or a partner into one individual, asks whether the real person may act as them, and
 * hands back opaque ids without touching the session. Both endpoints judge the real person, so
 * rights borrowed by acting for somebody do not count.
 */
import type { ActAsChoice } from '#contract/ActAs'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answers } from '../server/answers'
import { people, personByID } from '../data/people'
import { opaqueID } from '../tools/ids'
import { mentions, wholeNames } from '../tools/mentions'
import { individual, looksAfter, may, mayActAs, realIndividual } from '../server/who'

/** For an organisation or a partner it is the one who runs the programme there. */
function chosen(choice: ActAsChoice): Individual | undefined {
  // The id may be a number or the encrypted one. Text that is no number becomes NaN, and the
  // second lookup compares it as it stands.
  if ('individual' in choice)
    return personByID(Number(choice.individual)) ?? people.current.find((each) => each.EncryptedEmployeeID === choice.individual)
  const members = people.current.filter((each) =>
    'organization' in choice ? each.EmployerID === Number(choice.organization) : each.PartnerID === Number(choice.partner),
  )
  // Without an administrator the first member stands in; without members the result is undefined,
  // which Spoof refuses.
  return members.find((each) => may(each, 'org-admin')) ?? members[0]
}

export const answers: Answers = {
  Spoof(choice, call) {
    const real = realIndividual(call)!
    const other = chosen(choice)
    // One refusal for both, or it would tell whom there is.
    if (!other || !mayActAs(real, other)) return refuse('We could not find anybody there to act as.')
    return ok({
      EncryptedEmployeeId: other.EncryptedEmployeeID ?? '',
      EncryptedOrganizationId: opaqueID('organization', other.EmployerID),
      EncryptedPartnerId: opaqueID('partner', other.PartnerID),
    })
  },

  IndividualSearch({ searchText, organization, orgID }, call) {
    const real = realIndividual(call)!
    // An orgID of 0 falls through to the employer of the person acted for, whereas an organization
    // of 0 is taken at its word.
    const employer = Number(organization ?? (orgID || individual(call)!.EmployerID))
    const matches = people.current.filter(
      (each) =>
        each.EmployerID === employer &&
        looksAfter(real, each) &&
        mentions(searchText, each.Email, ...wholeNames(each.FirstName, each.LastName)),
    )
    if (!may(real, 'org-admin')) return refuse('You may not look for other people.')
    return ok(matches.slice(0, 20).map(({ EmployeeID, FullName = '' }) => ({ EmployeeID, FullName })))
  },
}
