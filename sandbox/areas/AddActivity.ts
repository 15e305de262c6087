/*
 * Answers what a member needs to report an activity and records what is handed in, for the member
 * or for others. The list of types comes from the plan by way of reportableBy or
 * reportableForOthers. A report is then checked again from scratch, against the offer, the named
 * people and the report rules, before addRecord writes anything. Two identities run through it:
 * individual is whose plan counts, realIndividual is who is named as reporting and whose rights
 * count for past reports.
 */
import { addRecord } from '../plans/reckoning'
import { ok, refuse, type Answers } from '../server/answers'
import { answersIn } from '../activities/attestations'
import { challengesFor } from '../challenges/view'
import { checkins } from '../activities/checkins'
import { connectionsOf } from '../data/connections'
import { knownPlaces } from '../data/places'
import { allRecords, recordsOf } from '../data/activityRecords'
import { personByID } from '../data/people'
import { inZone, moment } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { reportableBy, reportableForOthers } from '../activities/reportable'
import { entriesOn, notOnOffer, offerForOthers, offerOf, originOf, refusal } from '../activities/reportRules'
import { hasLeft, individual, looksAfter, may, realIndividual } from '../server/who'

export const answers: Answers = {
  ...checkins,

  'AddActivity\\AvailableActivityTypes': (_, call) => {
    const member = individual(call)!
    const isSyncing = Object.values(connectionsOf(member)).some((each) => !each.isBroken)
    // Activities are reported for others on the console alone.
    const reportable = may(member, 'admin-reporting') && !call.onPhone ? reportableForOthers : reportableBy
    // Somebody who has left gets an empty list instead of a refusal. AutoSyncing needs both a
    // connection that isn't broken and a type that accepts device reports.
    const ipats = (hasLeft(call) ? [] : reportable(member)).map((each) => ({
      ...each,
      AutoSyncing: isSyncing && each.AllowDeviceReportActivity,
    }))
    // Pairs of PlanActivityTypeID and questions, which Object.fromEntries turns into a lookup by
    // ID. Types with a LastDay or without questions have no key there.
    const asked = ipats.flatMap((each) =>
      !each.LastDay && each.AttestationQuestions?.length ? [[each.PlanActivityTypeID, each.AttestationQuestions] as const] : [],
    )
    return ok({ ipats, attestationQuestions: Object.fromEntries(asked) })
  },

  'AddActivity\\GetReportAttendance': ({ activityTypeID }, call) =>
    ok({ Titles: activityTypeID === 1 ? knownPlaces(individual(call)!, activityTypeID) : [] }),

  'AddActivity\\AddReportActivity': (report, call) => {
    const real = realIndividual(call)!
    const member = individual(call)!
    const offer = (report.reportingType === 'SelfReported' ? offerOf : offerForOthers)(member, report.activityTypeID)
    if (!offer) return refuse(notOnOffer)
    const { type } = offer
    const entries = entriesOn(report, offer.entries)

    // The Set keeps somebody named twice from getting two records. For a self-report ids stays
    // undefined, and that is what makes members fall back to the member alone.
    const ids = report.reportingType === 'SelfReported' ? undefined : [...new Set(report.empIDs)]
    const members = ids?.flatMap((id) => personByID(id) ?? []) ?? [member]
    const unknown = ids?.filter((id) => !personByID(id)) ?? []
    // Must come before addRecord, so that one unknown number stops the whole report and nobody is
    // recorded halfway. Number keeps any other text that was sent out of the message: it would
    // show as NaN.
    if (unknown.length) return refuse(`Nothing was recorded, since we know nobody by the number ${unknown.map(Number).join(', ')}.`)
    const reason = refusal(report, real, members, type, entries)
    // It may hold names, and the console reads it as markup.
    if (reason) return refuse(ids ? escapeHtml(reason) : reason)
    const origin = {
      HandedIn: inZone(moment(0), call.tz),
      ...originOf(report.reportingType, real.EmployeeID),
      ...(report.signatureObj && { AttestationSignature: report.signatureObj.data }),
      ...(report.attestationForm && { AttestationItemSubmissions: answersIn(report.attestationForm, entries, member) }),
    }
    // Everybody in members gets a record with the same origin, but the answer carries just the
    // first one.
    const [activity] = members.map((each) => addRecord(each, type, report.whenOccur, report.properties, origin))
    return ok(activity)
  },

  'AddActivity\\GetPastAdminReported': ({ activityTypeID, realInd }, call) => {
    const real = realIndividual(call)!
    if (!may(real, realInd ? 'kestrova-admin-tools' : 'admin-reporting')) return refuse('You may not report activities for others.')
    const reported = allRecords().filter(
      (each) =>
        each.AdminReportedID === real.EmployeeID &&
        each.ActivityTypeID === activityTypeID &&
        (realInd ? each.IsKestrovaAdminReported : each.IsAdminReported),
    )
    return ok(
      reported.flatMap(({ EmployeeID, ActivityDate, DateAdded }) => {
        // Records whose person is no longer found, or whom the real individual doesn't look after,
        // drop out silently.
        const person = personByID(EmployeeID)
        return person && looksAfter(real, person) ? { FullName: person.FullName ?? '', ActivityDate, DateAdded } : []
      }),
    )
  },

  'AddActivity\\ChallengesForActivity': ({ activityID }, call) => {
    const activity = recordsOf(individual(call)!).find((each) => each.EmployeeActivityID === activityID)
    // An unknown activityID, or one of somebody else's records, gives an empty list and no
    // refusal.
    return ok(activity ? challengesFor(activity).map(({ Name }) => ({ Name })) : [])
  },
}
