/*
 * Checks that answers follow the sample tables as they stand, by editing records in place and then
 * asking again. The first two tests change links, places and codes, and compare what members get
 * before or after. The last one changes nothing and compares the sample plans with the activity
 * types they refer to. Because the edits touch shared state, a reset follows each test.
 */
import { afterEach, expect, test } from 'vitest'
import { answers } from '../areas/index'
import type { Call } from '../server/answers'
import { resetAll } from '../server/state'
import { activityTypeByID } from './activities'
import { externalLinks, linksFor } from './externalLinks'
import { personByEmail } from './people'
import { places, qrCodes } from './places'
import { plans } from './plans'

afterEach(resetAll)

/**
 * Looked up anew at each use, since a reset may put another object in the place of an earlier one.
 */
const member = () => personByEmail('member@example.com')!
const call = () => ({ session: { employeeID: member().EmployeeID }, cookies: {} }) as Call

test('a link shows only where it is meant to, and to its own partner', () => {
  // Link 1 is left to the web and to the member's partner, link 2 to the phone. So each device
  // shows just one of them, and somebody at the clinic sees neither on the web.
  Object.assign(externalLinks.find(1)!, { InMobileapp: false, EmployerID: null, PartnerID: member().PartnerID })
  Object.assign(externalLinks.find(2)!, { InWebapp: false })
  const texts = (email: string, onPhone: boolean) => linksFor(personByEmail(email)!, onPhone).map(({ Text }) => Text)
  expect(texts('member@example.com', false)).toEqual(['Employee Assistance'])
  expect(texts('member@example.com', true)).toEqual(['Canteen Menu'])
  expect(texts('clinic@larkspur.test', false)).toEqual([])
})

test('check-ins, codes and discounts follow the one table of places, and pass on nothing of the staff', async () => {
  const nearby = async () =>
    (await answers['AddActivity\\GeoLocations']!({ lat: 45.5231, lng: -122.6702, activityTypeID: 1 } as never, call())).payload!
  expect((await nearby()).map(({ name }) => name)).toEqual(['Riverside Gym', 'Old Town Yoga', 'Steel Bridge Spa', 'Harbor Pool'])
  places.find(1)!.Active = false
  Object.assign(places.find(100)!, { Title: 'Ironwood Central', WhitelistProblems: 'Closed?' })
  // The code now leads to place 100, so the scan has to show that place's new title.
  qrCodes.find(2)!.ActivityWhitelistID = 100

  expect((await nearby())[0]!.name).toBe('Old Town Yoga')
  const scan = await answers['AddActivity\\AddQRActivity']!({ code: 'KV-NORTHSIDE', activityTypeID: 1 } as never, call())
  const discount = await answers['Discounts\\GetDiscountsForAffiliate']!({ discountAffiliateID: 1 } as never, call())
  for (const reply of [scan, discount].map((each) => JSON.stringify(each))) {
    expect(reply).toContain('Ironwood Central')
    expect(reply).not.toContain('Closed?')
  }
})

test('no sample plan allows a way of recording that its activity type lacks', () => {
  const lacking = plans.current
    .flatMap((plan) => plan.IPATs)
    .flatMap((entry) =>
      Object.keys(entry)
        .filter((flag) => /^Allow\w+Activity$/.test(flag) && entry[flag as keyof typeof entry])
        .map((flag) => flag.replace('Allow', 'Can').replace('Reported', 'Report'))
        .filter((flag) => !(flag in activityTypeByID(entry.ActivityTypeID)!)),
    )
  expect(lacking).toEqual([])
})
