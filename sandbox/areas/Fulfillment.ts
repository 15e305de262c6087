/*
 * Answers the calls of the fulfillment settings: reading them, saving them, splitting the default
 * shares, making a test file, paying now and moving fulfillments to a user group. Every handler
 * written out here checks the caller's role first, then looks for its target among the data of the
 * acting employer or organization, so an ID from elsewhere is refused like one that does not
 * exist. Input is checked before anything is written, and a failed check comes back as a refusal
 * with a message. Writes go straight into the shared stored objects. The list of scheduled runs is
 * left to the generic table, which gets its rules from here.
 */
import type { CustomerPref, ScheduledDisbursement } from '#contract/Fulfillment'
import { listedRuns } from '../data/disbursements'
import { activeGroupsOf } from '../data/organizations'
import '../data/payoutSamples'
import { deliveryMethods, disbursementTypes, fulfillmentTypes, kindOf } from '../data/payoutTypes'
import { fulfillments, fulfillmentsOf, hasEnded, typeIDsOf } from '../data/payoutWays'
import { isInService } from '../data/statuses'
import { baseUnits } from '../data/units'
import { changeSplit, hasOrphanedPref, keepSplitsOf } from '../payouts/accounts'
import { payoutFile } from '../payouts/files'
import { membersOfGroup, runDisbursement } from '../payouts/runs'
import { blankFor, complaintOf, complaintOfPlace, complaintOfRecipients, withEdits } from '../payouts/saving'
import { fulfillmentAsSent, settingsKeyOf, typeAsSent } from '../payouts/view'
import { sum } from '../plans/amounts'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { editsByID } from '../server/drafts'
import { actingEmployerID, actingOrganization, isAdmin, isStaff } from '../server/who'
import { noAccess } from '../tables/declaration'
import { table } from '../tables/table'
import { takeOver } from '../tables/takeOver'
import { day, isDay } from '../tools/dates'

const gone = 'This fulfillment no longer exists.'
const noneInGroup = 'This user group has no fulfillments.'

const own = (call: Call) => fulfillmentsOf(actingEmployerID(call))
/**
 * The ID may come as text: "12" becomes 12. An undefined ID becomes NaN, which equals nothing, so
 * the result is undefined.
 */
const ownByID = (id: unknown, call: Call) => own(call).find((each) => each.CustomerFulfillmentPrefID === Number(id))
/**
 * Other than the ID above, the key is compared without conversion, so text does not match a
 * number. Fulfillments that are not of a payroll type are passed over even if their key fits.
 */
const ownPayroll = (key: unknown, call: Call) => own(call).find((each) => kindOf(each)!.IsPayrollType && settingsKeyOf(each) === key)
/**
 * A null group stands for the entire organization. The comparison is strict, so an undefined group
 * finds nothing.
 */
const ofGroup = (id: number | null, call: Call) => own(call).filter((each) => each.FeatureSetID === id)

const done = (message: string) => ok(undefined, { message })
const users = (count: number) => `${count.toLocaleString('en-US')} ${count === 1 ? 'user' : 'users'}`

editsByID('CompanySettings\\Fulfillment\\SaveFulfillmentSetting', ({ fulfillment }) => fulfillment.CustomerFulfillmentPrefID)

export const answers: Answers = {
  'CompanySettings\\Fulfillment\\GetSettings'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const groups = [...new Set(own(call).map((each) => each.FeatureSetID))]
    const orphansIn = (group: number | null) => membersOfGroup(actingEmployerID(call), group).filter(hasOrphanedPref).length
    // The counts cover just the groups that own a fulfillment. The null group is listed under 0:
    // two orphans in null and none in group 7 give { 0: 2, 7: 0 }.
    const data = {
      CustomerFulfillmentPrefs: own(call).map((each) => fulfillmentAsSent(each, isStaff(call))),
      OrphanedEmployeePaymentPrefCounts: Object.fromEntries(groups.map((group) => [group ?? 0, orphansIn(group)])),
      AllFulfillmentTypes: fulfillmentTypes,
      AllDisbursementTypes: disbursementTypes.filter(kindOf).map(typeAsSent),
      PossiblePlanBaseUnits: baseUnits.current.filter((each) => each.ActivityField || !each.BaseMeasure || each.Dimension === 'Currency'),
    }
    return ok({ data, DeliveryMethodsDict: deliveryMethods })
  },

  'CompanySettings\\Fulfillment\\SaveUserPref'({ customerPref }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const way = ownPayroll(customerPref.CustomerPayrollPrefID, call)
    if (!way) return refuse(gone)
    const complaint = takeOver<CustomerPref>(way.settings, customerPref, call, {
      fields: ['DisbursementRecipientTo', 'DisbursementRecipientCC'],
      // Both recipient fields are judged together, as they would be saved.
      complaint: (saved) => complaintOfRecipients(saved.DisbursementRecipientTo, saved.DisbursementRecipientCC),
    })
    return complaint ? refuse(complaint) : ok()
  },

  'CompanySettings\\Fulfillment\\SaveFulfillmentSetting'({ fulfillment: sent }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const organization = actingOrganization(call)
    const known = ownByID(sent.CustomerFulfillmentPrefID, call)
    // An ID of 0 or none asks for a new fulfillment. Any other ID must be found, or else an edit
    // of a deleted fulfillment would add it again as a new one.
    if (sent.CustomerFulfillmentPrefID && !known) return refuse(gone)
    if (known && known.FulfillmentTypeID !== sent.FulfillmentTypeID) return refuse('The type of a saved fulfillment can not be changed.')
    const edited = withEdits(known ?? blankFor(sent, organization), sent)
    // The place is checked for a new fulfillment only; the other check runs for both, on the
    // edited result.
    const complaint = (!known && complaintOfPlace(edited, organization)) || complaintOf(edited)
    if (complaint) return refuse(complaint)
    // Stands after the checks, so a refused call does not reach it, and before the write. The
    // handlers for default shares and for moving to a group keep the same order.
    keepSplitsOf(organization.EmployerID)
    // A known fulfillment keeps its object, so whoever holds a reference to it sees the new
    // values.
    const { CustomerFulfillmentPrefID } = known ? Object.assign(known, edited) : fulfillments.add(edited)
    return ok({ CustomerFulfillmentPrefID })
  },

  'CompanySettings\\Fulfillment\\SaveDefaults'({ featureSetID, shares }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const ways = ofGroup(featureSetID, call)
    if (!ways.length) return refuse(noneInGroup)
    // Built from the stored fulfillments, not from the sent shares: a sent share that fits no
    // fulfillment and type is ignored, and one that was not sent counts as 0. With types 1 and 2
    // in A and type 1 in B, sending 60 for A1 and 40 for B1 gives 60, 0 and 40.
    const places = ways.flatMap((way) =>
      typeIDsOf(way).map((id) => {
        const sent = shares.find(
          (each) => each.CustomerFulfillmentPrefID === way.CustomerFulfillmentPrefID && each.DisbursementTypeID === id,
        )
        return { way, id, share: sent?.DistributionPercentage ?? 0 }
      }),
    )
    // Refuses 33.5, -5 and also the text "50", so the sum below adds whole numbers only.
    if (places.some(({ share }) => !Number.isInteger(share) || share < 0)) return refuse('Each share must be a whole percentage.')
    // The 100 is shared by all fulfillments of the group, not reached by each one alone.
    if (sum(places, (each) => each.share) !== 100) return refuse('The shares must add up to 100%.')
    keepSplitsOf(actingEmployerID(call))
    for (const { way, id, share } of places) way.defaults[id] = share
    return ok()
  },

  'CompanySettings\\Fulfillment\\GenerateTestFile'({ customerPayrollPrefID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const way = ownPayroll(customerPayrollPrefID, call)
    if (!way) return refuse(gone)
    const file = payoutFile(way, day(0), [
      { UniqueID: 'TEST-1', FirstName: 'Sam', LastName: 'Sample', Amount: 25 },
      { UniqueID: 'TEST-2', FirstName: 'Tess', LastName: 'Trial', Amount: 7.5 },
    ])
    // Only the name is changed, so a file "run.csv" would go out as "test-run.csv".
    return ok({}, { body: { ...file, filename: `test-${file.filename}` } })
  },

  'CompanySettings\\Fulfillment\\ScheduleDisbursementRun'({ customerFulfillmentPrefID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const way = ownByID(customerFulfillmentPrefID, call)
    if (!way) return refuse(gone)
    if (kindOf(way)!.IsMerchType) return refuse('Merchandise is paid out on demand.')
    if (!isInService(way.EmployerID)) return refuse('This organization has been deactivated, so it pays nothing any more.')
    // The result is the number of users paid. Zero is falsy, so a run that pays nobody ends in the
    // refusal.
    const paid = runDisbursement(way)
    return paid
      ? done(`The disbursement has paid ${users(paid)}.`)
      : refuse('Nobody has a balance that this fulfillment can pay now, so nothing was paid.')
  },

  'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs'({ onlyOrphaned, featureSetID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // For an empty list "every" is true, so a group without fulfillments is refused here as well.
    if (ofGroup(featureSetID, call).every(hasEnded)) return refuse('There is no fulfillment in force that these users could be given.')
    // Without onlyOrphaned all members of the group are taken. The list is complete before the
    // first split changes, so the changes can not affect who is in it.
    const members = membersOfGroup(actingEmployerID(call), featureSetID).filter((each) => !onlyOrphaned || hasOrphanedPref(each))
    for (const member of members) changeSplit(member, {})
    return done(`The default split now applies to ${users(members.length)}.`)
  },

  'CompanySettings\\Fulfillment\\MoveAllFulfillmentPrefsToUserGroup'({ featureSetID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const group = activeGroupsOf(actingOrganization(call)).find((each) => each.FeatureSetID === featureSetID)
    // Collected before the loop, which changes the very field this filter looks at. Fulfillments
    // that already have a group are not touched.
    const ways = ofGroup(null, call)
    if (!group) return refuse('This user group is not available.')
    if (!ways.length) return refuse('There are no fulfillments for the entire organization.')
    keepSplitsOf(actingEmployerID(call))
    for (const way of ways) way.FeatureSetID = group.FeatureSetID
    return done(`All fulfillments now belong to ${group.Name}.`)
  },

  ...table('CompanySettings\\Fulfillment\\ScheduledDisbursements', {
    stored: listedRuns,
    columns: { ScheduledDisbursementID: 'key', CustomerFulfillmentPrefID: 'shown', DisbursementDate: 'date', SettlementDate: 'date' },
    mayRead: isAdmin,
    mayWrite: isStaff,
    parent: { key: 'CustomerFulfillmentPrefID', allows: (id, call) => !!ownByID(id, call) },
    required: ['DisbursementDate'],
    complaint: complaintOfRun,
  }),
}

/**
 * Gives the first complaint about a scheduled run, or undefined when it may be saved.
 */
function complaintOfRun(run: ScheduledDisbursement) {
  const { DisbursementDate, SettlementDate } = run
  // A run is not its own twin, so it can be saved again with its date unchanged. Another
  // fulfillment may use the same date.
  const isTwin = (other: ScheduledDisbursement) =>
    other.ScheduledDisbursementID !== run.ScheduledDisbursementID &&
    other.CustomerFulfillmentPrefID === run.CustomerFulfillmentPrefID &&
    other.DisbursementDate === DisbursementDate
  // A missing settlement date is replaced by the run date, which has just passed the same check.
  if (!isDay(DisbursementDate) || !isDay(SettlementDate ?? DisbursementDate)) return 'Please give days without a time.'
  // Settling on the run date itself is allowed.
  if (SettlementDate && SettlementDate < DisbursementDate) return 'The settlement date is before the run date.'
  if (listedRuns.current.some(isTwin)) return 'This date is already listed.'
}
