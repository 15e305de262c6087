import { corporateRates } from '../data/corporateRates'
import { membersOf } from '../data/people'
import { places } from '../data/places'
import { plainly } from '../plans/amounts'
import { activitiesFor, countMembers } from '../reports/filter'
import type { Call } from '../server/answers'
import { actingOrganization, isAdmin } from '../server/who'
import { day } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { groupBy } from '../tools/groupBy'
import { layout } from './layout'
import { signedIn } from './signed-in'

const titled = (title: string, body: string) => ({ html: layout(title, `<h1>${escapeHtml(title)}</h1>${body}`) })

function usage(call: Call) {
  if (!isAdmin(call)) return undefined
  const { EmployerID, Organization } = actingOrganization(call)
  const members = membersOf(EmployerID).filter((each) => each.EligibleAndActive)
  const activeWithin = (days: number) =>
    countMembers(activitiesFor({ start: day(1 - days), end: day(0), featureSetID: '', companyID: '' }, members))
  const figures = {
    'Eligible members': members.length,
    Registered: members.filter((each) => each.IsRegistered).length,
    'Active in the last 30 days': activeWithin(30),
    'Active in the last 365 days': activeWithin(365),
  }
  const cards = Object.entries(figures).map(([name, count]) => `<article><h2>${plainly(count)}</h2>${name}</article>`)
  return titled(`Usage Overview for ${Organization}`, cards.join(''))
}

function rates(call: Call) {
  const gyms = corporateRates.current.flatMap(({ ActivityWhitelistID, KestrovaDeal }) => {
    const place = places.find(ActivityWhitelistID)
    return place && KestrovaDeal ? { ...place, Rate: KestrovaDeal.Rate ?? '' } : []
  })
  const cards = [...groupBy(gyms, (each) => each.City)].flatMap(([city, own]) =>
    own.map(
      ({ Title, Address, Rate }) =>
        `<article><h2>${escapeHtml(Title)}</h2><small>${escapeHtml(`${Address}, ${city}`)}</small>${Rate}</article>`,
    ),
  )
  return titled(`Gym Rates for ${actingOrganization(call).Organization}`, cards.join(''))
}

/** The server's own pages, which the console shows in a frame. */
export const framedPages = { '/cogs/UsageOverviewReport': signedIn(usage), '/cogs/CorporateRates': signedIn(rates) }
