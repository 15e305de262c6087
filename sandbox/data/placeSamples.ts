/*
 * Seeds one organisation with two groups, three members and places in Salem, then gives the
 * members visits of several kinds: at a listed place, at a position with a typed-in name, and with
 * a title alone. The order matters: the organisation comes first, since the plan and the accounts
 * need its ID, and the places must exist before a visit can refer to one. The visits share one
 * helper, and the typed-in ones also leave a search behind them.
 */
import { placesNear } from '../places/offers'
import { noteSearch } from '../places/searches'
import { addRecord, dropRecord } from '../plans/reckoning'
import { moment } from '../tools/dates'
import { sampleID } from '../tools/ids'
import { activityTypeByID } from './activities'
import { recordsOf } from './activityRecords'
import { manualActivities, orgLocations } from './manualActivities'
import type { Person } from './person'
import { atPlace, places, samplePlace, serves } from './places'
import { plans, usualPlan } from './plans'
import { addSamples } from './samples'
import { units } from './units'

const office = (name: string, formatted_address: string, lat: number, lng: number) => [
  { name, formatted_address, geometry: { location: { lat, lng } } },
]

/**
 * The time serves both as the moment of the activity and as `DateAdded`. `more` is spread last, so
 * a caller can override `DateAdded` or add a position or place.
 */
function visit(member: Person, hoursAgo: number, Title: string, more: Parameters<typeof addRecord>[4] = {}) {
  const DateAdded = moment(-hoursAgo, 'hour')
  return addRecord(member, activityTypeByID(1)!, DateAdded, [{ BaseUnitID: units.visit, Value: 1, Title }], { DateAdded, ...more })
}

const byLocation = { IsSelfReported: false, IsGeoLocated: true, TotalDuration: 2820 }

/** A check-in at a place that the member typed in, after a search that didn't find it. */
function typedIn(member: Person, hoursAgo: number, title: string, lat: number, lng: number) {
  // Leaves out inactive places and those reserved for others, so the noted search holds just what
  // this member could have chosen.
  const offered = placesNear({ latitude: lat, longitude: lng }).filter((each) => serves(each, member, 1))
  // The search comes two minutes before the visit: for 52 hours ago, 3120 + 2 = 3122 minutes back.
  // Its position is slightly off the visit's own and less accurate, 65 against 20.
  noteSearch(
    member.EmployeeID,
    { lat: lat + 0.0005, lng: lng - 0.0009, acc: 65, prov: 'fused' },
    offered,
    moment(-hoursAgo * 60 - 2, 'minute'),
  )
  return visit(member, hoursAgo, title, { ...byLocation, EmployeeActivityLocations: [{ Latitude: lat, Longitude: lng, Accuracy: 20 }] })
}

addSamples('Places', (add) => {
  const PlanID = sampleID('The plan of the greenhouses')
  const { EmployerID, FeatureSets } = add.organization('Marion County Seed', {
    groups: [{ Name: 'Everybody' }, { Name: 'Greenhouses', PlanID }],
  })
  // The Greenhouses group already names this `PlanID`, and its lookup finds nothing until the plan
  // is pushed. The copy differs from the usual plan in its ID and in `AllowHomeGyms`, which makes
  // `CurrentUserAllowHomeGyms` false for the group's members.
  plans.current.push({ ...usualPlan(EmployerID), PlanID, AllowHomeGyms: 0 })
  const odile = add.account('odile@marionseed.test', 'Odile', 'Ferrand', EmployerID)
  const kofi = add.account('kofi@marionseed.test', 'Kofi', 'Mensah', EmployerID, { FeatureSetID: FeatureSets.at(-1)!.FeatureSetID })
  const runa = add.account('runa@marionseed.test', 'Runa', 'Eklund', EmployerID)
  // Odile's records mark the rest as done, so places and visits aren't added twice.
  if (recordsOf(odile).length) return

  orgLocations.current.set(1, office('Brightwater Foods', '5900 SE Woodstock Blvd, Portland, OR 97201', 45.4832, -122.5891))
  orgLocations.current.set(EmployerID, office('Marion County Seed', '300 Orchard Ln, Salem, OR 97301', 44.9416, -123.0241))

  // prettier-ignore
  const [strength] = [
    { ActivityWhitelistID: 21, Title: 'Capitol Strength', Address: '410 Mill St', Latitude: 44.9402, Longitude: -123.0218, GoogleID: 'place-capitol-strength', YelpID: 'capitol-strength', Url: 'https://capitolstrength.example' },
    { ActivityWhitelistID: 22, Title: 'Capitol Strength Gym', Address: '410 Mill Street', Latitude: 44.9405, Longitude: -123.0211, WhitelistProblems: '<p>This may be a duplicate of <b>Capitol Strength</b> (ID 21).</p>' },
    { ActivityWhitelistID: 23, Title: 'Marion Seed Staff Gym', Address: '300 Orchard Ln', Latitude: 44.9413, Longitude: -123.0233, EmployerID, IgnoreGreylist: true, DateAdded: moment(-3), DateReviewed: null, WorkedByEmployeeID: null },
    { ActivityWhitelistID: 24, Title: 'Mill Street Pool', Address: '520 Mill St', Latitude: 44.9384, Longitude: -123.0227, Active: false },
  ].map((place) => places.put(samplePlace({ City: 'Salem', ZipCode: '97301', ...place })))

  for (const hoursAgo of [400, 230, 53]) visit(odile, hoursAgo, strength!.Title, { ...byLocation, ...atPlace(strength!) })
  const first = typedIn(odile, 52, 'Capitol gym', 44.9398, -123.0222)
  // Expects `addRecord` to have made a manual activity for this visit; without one, the `!`
  // doesn't help and the assignment throws.
  manualActivities.find(first.ManualActivityID)!.ExceptionsHelpPlacements = [
    { HelpContent: { Presentation: '<p>Marion County Seed counts its own <b>staff gym</b> as a facility.</p>' } },
  ]
  // Close to Mill Street Pool, which is inactive, so `serves` keeps it out of what Kofi was
  // offered.
  typedIn(kofi, 30, 'Mill St pool', 44.9386, -123.0223)
  typedIn(runa, 20, 'High Desert Boxing', 44.0715, -121.2879)
  visit(odile, 6, 'Hotel fitness room')
  dropRecord(typedIn(runa, 4, 'My garage', 44.0655, -121.2951))
})
