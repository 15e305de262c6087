import { ok, refuse, type Answers } from '../server/answers'
import { answersIn } from '../activities/attestations'
import { challengesFor } from '../challenges/view'
import { checkins } from '../activities/checkins'
import { activityTypeByID, entriesOf } from '../data/activities'
import { knownPlaces } from '../data/places'
import { addRecord, allRecords, recordsOf } from '../data/activityRecords'
import { personByID } from '../data/people'
import { refusal } from '../activities/reportRules'
import { individual, may, mayActAs, realIndividual } from '../server/who'

const origins = {
  SelfReported: {},
  AdminReported: { IsSelfReported: false, IsAdminReported: true },
  KestrovaAdminReported: { IsSelfReported: false, IsKestrovaAdminReported: true },
}

export const answers: Answers = {
  ...checkins,

  'AddActivity\\AvailableActivityTypes': (_, call) => {
    const ipats = entriesOf(individual(call)!)
    const asked = ipats.flatMap((each) =>
      each.AttestationQuestions?.length ? [[each.PlanActivityTypeID, each.AttestationQuestions] as const] : [],
    )
    return ok({ ipats, attestationQuestions: Object.fromEntries(asked) })
  },

  'AddActivity\\GetReportAttendance': ({ activityTypeID }) => ok({ Titles: activityTypeID === 1 ? knownPlaces() : [] }),

  'AddActivity\\AddReportActivity': (report, call) => {
    const real = realIndividual(call)!
    const member = individual(call)!
    const type = activityTypeByID(Number(report.activityTypeID))
    const entries = entriesOf(member).filter((entry) => entry.ActivityTypeID === type?.ActivityTypeID)
    if (!type || !entries.length) return refuse('Your plan does not offer this activity.')

    const members = report.reportingType === 'SelfReported' ? [member] : (report.empIDs ?? []).flatMap((id) => personByID(id) ?? [])
    const reason = refusal(report, real, members, type, entries)
    if (reason) return refuse(reason)
    const origin = {
      ...origins[report.reportingType],
      ...(report.reportingType !== 'SelfReported' && { AdminReportedID: real.EmployeeID }),
      ...(report.signatureObj && { AttestationSignature: report.signatureObj.data }),
      ...(report.attestationForm && { AttestationItemSubmissions: answersIn(report.attestationForm, entries, member) }),
    }
    const [activity] = members.map((each) => addRecord(each, type, report.whenOccur, report.properties, origin))
    return ok(activity)
  },

  'AddActivity\\GetPastAdminReported': ({ activityTypeID, realInd }, call) => {
    const real = realIndividual(call)!
    if (!may(real, realInd ? 'kestrova-admin-tools' : 'admin-reporting')) return refuse('You may not report activities for others.')
    const reported = allRecords().filter(
      (each) => each.ActivityTypeID === activityTypeID && (realInd ? each.IsKestrovaAdminReported : each.IsAdminReported),
    )
    return ok(
      reported.flatMap(({ EmployeeID, ActivityDate, DateAdded }) => {
        const person = personByID(EmployeeID)
        return person && mayActAs(real, person) ? { FullName: person.FullName ?? '', ActivityDate, DateAdded } : []
      }),
    )
  },

  'AddActivity\\ChallengesForActivity': ({ activityID }, call) => {
    const activity = recordsOf(individual(call)!).find((each) => each.EmployeeActivityID === activityID)
    return ok(activity ? challengesFor(activity).map(({ Name }) => ({ Name })) : [])
  },
}
