/*
 * Gathers one large reply from the sandbox's data: the people behind a call, their organisation,
 * lookup lists and the menu itself. Two people run through it: RealIndividual is signed in and
 * decides what may be seen, while Individual is the one acted for and supplies the personal data.
 * A second, small answer gives the badges of the menu.
 */
import type { Permission } from '#contract/access'
import type { Individual } from '#contract/Menu'
import { organizationFor, personAsSent } from '../accounts/views'
import { ok, refuse, type Answers } from '../server/answers'
import { badgesOf } from '../shares/badges'
import { activityTypes } from '../data/activities'
import { constants } from '../data/constants'
import { linksFor } from '../data/externalLinks'
import { menuFor, workstationMenu } from '../data/menu'
import { brandOf, organizationOf, organizations, partners } from '../data/organizations'
import { people } from '../data/people'
import { planOf } from '../data/plans'
import { baseUnits } from '../data/units'
import { sharesOfMenu } from '../shares/menuShares'
import { explain } from '../plans/explain'
import { hasLeft, individual, may, realIndividual } from '../server/who'

export const answers: Answers = {
  Menu({ key }, call) {
    const RealIndividual = realIndividual(call)
    const Individual = individual(call)
    const organization = organizationOf(Individual?.EmployerID)
    // Everything below relies on all three being present, so this has to stay first.
    if (!RealIndividual || !Individual || !organization) return refuse('Please sign in.')
    const isStaff = may(RealIndividual, 'kestrova-admin-tools')
    const isPartner = may(RealIndividual, 'partner-admin')

    const holders = (permission: Permission) =>
      people.current.filter((each) => may(each, permission)).map(({ EmployeeID, FullName = '' }) => ({ EmployeeID, FullName }))
    // Staff get every organisation, others those of their own partner. The list is worked out for
    // everybody but sent to staff and partners only.
    const within = organizations.current.filter((each) => isStaff || each.PartnerID === RealIndividual.PartnerID)
    // Spreading a false condition adds nothing, so a reader without the right doesn't even see the
    // property's name. The shares come last and would replace a property of the same name above.
    // Somebody who isn't staff and asks for the workstation gets an empty menu, not a refusal.
    return ok({
      Individual: withPlan(personAsSent(Individual, RealIndividual)),
      RealIndividual: personAsSent(RealIndividual, RealIndividual),
      Organization: organizationFor(RealIndividual, organization),
      Branding: brandOf(organization.EmployerID),
      Constants: constants,
      Config: { Google_JS_Key: 'sandbox' },
      ActivityTypes: activityTypes.current,
      BaseUnits: Object.fromEntries(baseUnits.current.map((unit) => [unit.BaseUnitID, unit])),
      ExternalLinks: linksFor(Individual, call.onPhone),
      menu: key === 'workstation' ? (isStaff ? workstationMenu() : []) : menuFor(RealIndividual, Individual, organization),
      // Staff see how a development database is marked, everybody else the usual look.
      isDevDb: isStaff,
      ...(isStaff && {
        Partners: partners.current,
        UsersByPermission: Object.fromEntries(
          (['kestrova-workstation-docs', 'kestrova-workstation-whitelist'] as const).map((permission) => [permission, holders(permission)]),
        ),
      }),
      ...((isStaff || isPartner) && { Organizations: within.map(({ EmployerID, Organization }) => ({ EmployerID, Organization })) }),
      ...sharesOfMenu(call),
    })
  },

  // Whoever has left gets an empty set without their badges being looked up.
  MenuBadges: (_, call) => ok(hasLeft(call) ? {} : badgesOf(individual(call)!)),
}

/**
 * Builds a new member and a new feature set around the plan instead of writing into the one it was
 * given, and passes on just three fields of the explained plan. A member without a plan comes back
 * as they are.
 */
function withPlan(member: Individual): Individual {
  const plan = planOf(member)
  if (!plan) return member
  const { Unit, ShortFormat, EarningsPlanActivityTypes } = explain(plan)
  return { ...member, FeatureSet: { ...member.FeatureSet!, Plan: { Unit, ShortFormat, EarningsPlanActivityTypes } } }
}
