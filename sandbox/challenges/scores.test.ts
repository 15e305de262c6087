import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { activityTypeByID } from '../data/activities'
import { type ActivityRecord } from '../data/activityRecords'
import { challenges, newPeriod } from '../data/challenges'
import { membersOf, personByEmail } from '../data/people'
import type { Person } from '../data/person'
import { units } from '../data/units'
import { addPayment, balancesOf } from '../payouts/accounts'
import { addRecord, dropRecord } from '../plans/reckoning'
import { entry, rule } from '../plans/rules'
import { standingsOf } from './scores'

const today = dayjs().startOf('day')
const written = (day: number, hour = 0) => today.add(day, 'day').hour(hour).format('YYYY-MM-DD HH:mm:ss')

/** The same numbers in each run, so that a failure can be seen again. */
function dice(seed: number) {
  const next = () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647
  const upTo = (most: number) => Math.floor(next() * (most + 1))
  return { upTo, oneOf: <T>(...choices: T[]) => choices[upTo(choices.length - 1)]! }
}

/** What somebody did on a day, in minutes, as it came in: by hand, by a device, or by a document that was approved later. */
interface Deed {
  day: number
  minutes: number
  /** A mistake was typed, and is deleted a day later. */
  way: 'typed' | 'synced' | 'document' | 'mistake'
  handedIn: number
}

/** The rules as members read them, from -30 days on. */
function invent(seed: number) {
  const { upTo, oneOf } = dice(seed)
  const start = -30 + upTo(3)
  const rules = {
    ...{ start, startHour: oneOf(0, 9), end: start + 4 + upTo(5), grace: upTo(3), byDevice: !upTo(3), isTeam: !upTo(1) },
    ...oneOf({ per: 1, most: Infinity }, { per: 60, most: Infinity }, { per: 10, most: 4 }),
  }
  const people = Array.from({ length: 6 }, () =>
    Array.from({ length: upTo(9) }, (): Deed => {
      const day = rules.start - 1 + upTo(rules.end - rules.start + 1)
      return {
        day,
        minutes: 5 * (1 + upTo(11)),
        way: oneOf('typed', 'typed', 'synced', 'synced', 'document', 'mistake'),
        handedIn: day + upTo(5),
      }
    }),
  )
  return { rules, people }
}
type Rules = ReturnType<typeof invent>['rules']

/** "1 point for each ... minutes, at most ... a day": of what was typed and synced on one day the larger sum counts. */
function pointsFor({ start, end, grace, byDevice, per, most }: Rules, deeds: Deed[]) {
  let points = 0
  for (let day = start; day < end; day++) {
    const counts = ({ way, handedIn }: Deed) => way !== 'mistake' && handedIn < end + grace && !(byDevice && way === 'typed')
    const counted = deeds.filter((each) => each.day === day && counts(each))
    const total = (isSynced: boolean) =>
      counted.filter((each) => (each.way === 'synced') === isSynced).reduce((sum, each) => sum + each.minutes, 0)
    points += Math.min(most, Math.max(total(true), total(false)) / per)
  }
  return Number(points.toFixed(2))
}
const placeOf = (points: number, all: number[]) => (Math.max(...all) ? 1 + all.filter((each) => each > points).length : undefined)

function payOut(member: Person) {
  const { DisbursementTypeID, Balance: Amount = 0 } = balancesOf(member).find((each) => each.Balance) ?? {}
  if (Amount)
    addPayment(member, { EmployeePaymentID: 1, DisbursementTypeID: DisbursementTypeID!, DisplayName: '', PaymentDate: written(0), Amount })
}

/**
 * Plays the days one after the other. Each upload of a phone repeats all that it has, here and there under another time zone. That
 * rewards are paid out in between is nothing to the points.
 */
function play({ start, startHour, end, grace, byDevice, isTeam, per, most }: Rules, people: Deed[][], members: Person[]) {
  const mistakes: ActivityRecord[] = []
  for (let now = start - 1; now < end + 8; now++) {
    vi.setSystemTime(today.add(now, 'day').hour(20).toDate())
    mistakes.splice(0).forEach(dropRecord)
    if (now === start + 4) members.forEach(payOut)
    people.forEach((deeds, index) => {
      const member = members[index]!
      for (const { day, minutes, way, handedIn } of deeds) {
        const arrives = way === 'document' ? handedIn + 3 : handedIn
        const more = way === 'document' ? { IsSelfReported: false, HandedIn: written(handedIn, 20) } : {}
        if (way === 'synced' || arrives !== now) continue
        const properties = [{ BaseUnitID: units.minute, Value: minutes, Title: null }]
        const record = addRecord(member, activityTypeByID(3)!, written(day), properties, more)
        if (way === 'mistake') mistakes.push(record)
      }
      // A phone that has nothing new stays silent here: that only takes time.
      if (!deeds.some(({ handedIn }) => handedIn === now || handedIn === now - 1)) return
      const readings = deeds.flatMap(({ way, day, minutes, handedIn }, place) => {
        if (way !== 'synced' || handedIn > now) return []
        const from = today.add(day, 'day').hour(10 + place)
        // The first upload comes while the run goes on.
        return { kind: 'Running', start: from.valueOf(), end: from.add(handedIn === now ? 3 : minutes, 'minute').valueOf() }
      })
      takeReadings(member, 'Watch', readings, now % 2 ? undefined : 'Europe/Lisbon')
    })
  }
  const limit = most < Infinity ? [rule('MaxValue', most, 'day')] : []
  const ways = { AllowSelfReportedActivity: !byDevice, AllowDeviceReportActivity: true }
  const period = newPeriod({ Target: 0, StartDate: written(start, startHour), EndDate: written(end) })
  period.plan.IPATs = [entry(1, 3, units.minute, [rule('LinearEarning', 1 / per), ...limit], ways)]
  return standingsOf({
    ...challenges.current[0]!,
    ...{ StartDate: period.StartDate, EndDate: period.EndDate, AfterChallengeSyncMinutes: grace * 1440, periods: [period] },
    ...{ IsTeam: isTeam, teams: [0, 1, 2].map((ChallengeTeamID) => ({ ChallengeTeamID, Name: '', Tags: [] })) },
    members: members.map(({ EmployeeID }, index) => ({ EmployeeID, ChallengeTeamMemberID: index, ChallengeTeamID: index % 3 })),
  })
}

test('the standings of a hundred invented challenges are those of their rules', () => {
  const everybody = membersOf(personByEmail('large@example.com')!.EmployerID)
  for (let seed = 1; seed <= 100; seed++) {
    const { rules, people } = invent(seed)
    const members = everybody.slice(seed * 6, seed * 6 + 6)
    const points = people.map((deeds) => pointsFor(rules, deeds))
    const teams = [0, 1, 2].map((team) => Number((points[team]! + points[team + 3]!).toFixed(2)))
    const expected = points.map((Points, index) => ({
      ...{ Points, Place: placeOf(Points, points) },
      ...(rules.isTeam && { TeamPoints: teams[index % 3], TeamPlace: placeOf(teams[index % 3]!, teams) }),
    }))
    const rows = play(rules, people, members)
    const found = members.map(({ EmployeeID }) => rows.find((each) => each.EmployeeID === EmployeeID))
    expect(found, `challenge ${seed}: ${JSON.stringify(rules)}`).toMatchObject(expected)
  }
})
