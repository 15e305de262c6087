/*
 * Works out what a sent fulfilment becomes and whether it can be accepted, without storing
 * anything. `blankFor` gives a new one to start from, and `withEdits` lays the sent values over a
 * new or a stored one, as far as the traits of its kind allow. `complaintOf` judges the merged
 * result rather than the request. Each complaint function gives the first problem as a sentence
 * for the user, or undefined where it finds none.
 */
import { addressesIn, validateEmail } from '#contract/emails'
import { traitsOf, unfilledField, type CustomerPref, type EditedFulfillment } from '#contract/Fulfillment'
import { activityTypeByID } from '../data/activities'
import { constants } from '../data/constants'
import { activeGroupsOf, type OrganizationRecord } from '../data/organizations'
import { deliveryMethods, disbursementTypes, kindOf } from '../data/payoutTypes'
import { fulfillmentsOf, type Fulfillment } from '../data/payoutWays'
import { unitByID } from '../data/units'
import { isDay } from '../tools/dates'

type Unsaved = Omit<Fulfillment, 'CustomerFulfillmentPrefID'>

const dates = ['ReferenceDate', 'StartDate', 'EndDate', 'MaxPayoutReferenceDate'] as const
const ofAllKinds = [
  'StartDate',
  'EndDate',
  'ActivityCutoffDays',
  'MaxPayout',
  'MaxPayoutTimespan',
  'MaxPayoutReferenceDate',
  'MaxPayoutAccrued',
]
/**
 * `DisbursementTypeID` is in none of these lists, so `withEdits` drops it and the format stays.
 */
const ofPayrolls = [
  'EmployerCode',
  'NameTwigTemplateOverride',
  'FileTwigTemplateOverride',
  'DeliveryMethod',
  'DeliveryMethodArgs',
  'DisbursementRecipientTo',
  'DisbursementRecipientCC',
  'SettlementOffsetDays',
  'SettlementOffsetAccurate',
  'CompanyName',
  'DeductionCode',
]

const traitsOfStored = (way: Unsaved) => traitsOf({ FulfillmentType: kindOf(way), CurrentOrFutureCustomerPref: way.settings })

/** A fulfilment without settings. It starts at 0%, unless it is the first of its group. */
export function blankFor(sent: EditedFulfillment, { EmployerID }: OrganizationRecord): Unsaved {
  const FeatureSetID = sent.FeatureSetID ?? null
  // Undefined lets every type of the kind through. Null, for a payroll sent without a format,
  // matches no type and leaves `defaults` empty.
  const format = kindOf(sent)?.IsPayrollType ? (sent.CurrentOrFutureCustomerPref.DisbursementTypeID ?? null) : undefined
  const types = disbursementTypes.filter(
    (each) => each.FulfillmentTypeID === sent.FulfillmentTypeID && (format === undefined || each.DisbursementTypeID === format),
  )
  // This has to be asked before the new fulfilment is stored, or it would find itself. A first one
  // with three types starts at 100, 0 and 0.
  const isFirst = !fulfillmentsOf(EmployerID).some((each) => each.FeatureSetID === FeatureSetID)
  return {
    EmployerID,
    FeatureSetID,
    FulfillmentTypeID: sent.FulfillmentTypeID!,
    PayTerminated: null,
    BaseUnitID: null,
    FilteredActivityTypeIDS: [],
    settings: { DisbursementTypeID: format && types[0]?.DisbursementTypeID },
    defaults: Object.fromEntries(types.map((each, index) => [each.DisbursementTypeID, isFirst && !index ? 100 : 0])),
  }
}

/** An organisation's fulfilments serve all of it, or each serves one user group. */
export function complaintOfPlace({ FeatureSetID }: Unsaved, organization: OrganizationRecord) {
  // The first stands for the others, as the rule below keeps them alike. While there is none, both
  // ways are open.
  const [first] = fulfillmentsOf(organization.EmployerID)
  if (FeatureSetID && !activeGroupsOf(organization).some((each) => each.FeatureSetID === FeatureSetID))
    return 'This user group is not available.'
  // The negations compare only whether there is a group: null beside 7 is refused, 3 beside 7
  // passes.
  if (first && !first.FeatureSetID !== !FeatureSetID)
    return `The fulfillments of this organization are set ${first.FeatureSetID ? 'for each user group' : 'for the entire organization'}.`
}

/** Of what was sent, only the settings of its kind count. Group, kind and format stay as they were made. */
export function withEdits<Way extends Unsaved>(way: Way, sent: EditedFulfillment): Way {
  // Read from `way` and not from `sent`, so that another kind in the request cannot let in
  // settings of that kind.
  const { isPayroll, isScheduled, isCharity } = traitsOfStored(way)
  const names = [
    ...ofAllKinds,
    ...(isScheduled ? ['Schedule', 'ReferenceDate'] : []),
    ...(isPayroll ? ofPayrolls : []),
    ...(isCharity ? ['TaxContributionEntity'] : []),
  ]
  const edits = Object.entries(sent.CurrentOrFutureCustomerPref).filter(([name]) => names.includes(name))
  // The defaults stand in for undefined alone: a null that was sent clears the unit, a missing one
  // keeps it.
  const { PayTerminated = way.PayTerminated, BaseUnitID = way.BaseUnitID, FilteredActivityTypeIDS = way.FilteredActivityTypeIDS } = sent
  return { ...way, PayTerminated, BaseUnitID, FilteredActivityTypeIDS, settings: { ...way.settings, ...Object.fromEntries(edits) } }
}

export function complaintOfRecipients(to: string | null | undefined, cc: string | null | undefined) {
  if (!to?.trim()) return 'Please name at least one recipient.'
  const wrong = [...addressesIn(to), ...addressesIn(cc)].find((address) => !validateEmail(address))
  // The wrong address can be an empty string, so it is compared with undefined before the message
  // is chosen.
  if (wrong !== undefined) return wrong ? `"${wrong}" is not an email address.` : 'An email address is missing beside a comma or semicolon.'
}

/**
 * The order matters: the comparison of start and end makes sense only once both are known to be
 * valid days.
 */
export function complaintOf(way: Unsaved) {
  const { settings } = way
  const unfilled = unfilledField({ ...way, FulfillmentType: kindOf(way), CurrentOrFutureCustomerPref: settings })
  if (unfilled) return `Please give a valid value for "${unfilled}".`
  if (dates.some((name) => settings[name] && !isDay(settings[name]))) return 'One of the dates is not valid.'
  // Days are compared as text. An end on the day of the start passes.
  if (settings.EndDate && settings.EndDate < settings.StartDate!) return 'The end date is before the start date.'
  const isKnown =
    hasKnownChoices(settings) && way.FilteredActivityTypeIDS.every(activityTypeByID) && (!way.BaseUnitID || unitByID(way.BaseUnitID))
  if (!isKnown) return 'One of the choices is not offered.'
  if (traitsOfStored(way).isMailed) return complaintOfRecipients(settings.DisbursementRecipientTo, settings.DisbursementRecipientCC)
}

/**
 * A choice left empty passes here; whether it had to be filled is asked earlier, by
 * `unfilledField`.
 */
function hasKnownChoices(settings: CustomerPref) {
  const offered = {
    DeliveryMethod: Object.keys(deliveryMethods),
    Schedule: constants.Schedules,
    MaxPayoutTimespan: constants.Timespans,
    TaxContributionEntity: ['employee', 'employer'],
  }
  return (Object.keys(offered) as (keyof typeof offered)[]).every((name) => !settings[name] || offered[name].includes(settings[name]))
}
