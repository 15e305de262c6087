/*
 * Supplies hand-made activities for one sample member, covering a signed pledge, a receipt, a
 * check-in by location, a QR code and reports by devices. The store of activity records walks
 * through the list in order, turns each unit, value and place into a reported property, and lays
 * the remaining details over the new record's defaults. Dates are counted back from the current
 * day, so the samples keep their age whenever they are built.
 */
import dayjs from 'dayjs'
import type { EmpActivityDetails, EmployeeActivityPayment } from '#contract/Timeline'
import { moment } from '../tools/dates'
import { sampleReceipt } from './documents'
import { atPlace, places } from './places'
import { units } from './units'

/** An activity that shows one more way to report, to earn or not to earn. */
export interface ActivitySample {
  /**
   * The list runs from 44 down to 4. That order matters, because each record is rewarded in view
   * of those added before it.
   */
  daysAgo: number
  typeID: number
  unit: number
  value: number
  /**
   * Becomes the property's title. A place that the member doesn't know, or a located one without
   * an ActivityWhitelistID, makes newRecord open a case.
   */
  place?: string
  /**
   * Overrides what newRecord fills in. Giving a BenefitAmount, even 0, also sets FollowsRules to
   * false, so leave it out where the plan's rules should decide.
   */
  more: Partial<EmpActivityDetails>
}

/**
 * The check-in sample takes both its title and its location from this one place, so the two agree.
 */
const gym = places.find(4)!

/** Dates of payments come as people read them. */
const readable = (daysAgo: number) => dayjs().subtract(daysAgo, 'day').format('MMM D, YYYY')

/**
 * By default a payment was added 13 days ago, paid a day later and has no settlement date. The
 * amount's text follows from the number: 2.5 becomes "$2.50". The check-in sample has 2.5, -2.5
 * and 2.5, which leave 2.5 in sum.
 */
const payment = (
  EmployeeActivityPaymentID: number,
  Amount: number,
  more: Partial<EmployeeActivityPayment> = {},
): EmployeeActivityPayment => ({
  EmployeeActivityPaymentID,
  Amount,
  FormattedAmount: `$${Amount.toFixed(2)}`,
  FulfillmentTypeName: 'Direct Deposit',
  PaymentDate: readable(12),
  SettlementDate: '',
  DateSettledAccurate: false,
  DateAdded: moment(-13),
  ...more,
})

/** The four values of a device's report have the same sources, unless said otherwise. */
function recordedBy(Sources: string[], Channels: string[]): Partial<EmpActivityDetails> {
  // Builds one key for each value: 'Sources' gives SourcesSteps, SourcesDistance, SourcesDuration
  // and SourcesCalories. All four share the same array, so replace a list and don't change it in
  // place.
  const each = (kind: string, list: string[]) =>
    Object.fromEntries(['Steps', 'Distance', 'Duration', 'Calories'].map((value) => [`${kind}${value}`, list]))
  // Spread this before any exception: the run of 3.1 miles sets SourcesCalories to 'Pulse Strap'
  // afterwards, and the other three values keep 'Pace Watch'.
  return { IsSelfReported: false, IsDeviceReported: true, Sources, Channels, ...each('Sources', Sources), ...each('Channels', Channels) }
}

/**
 * The form of an answer depends on the question's type: '1' for true_false, a list for multicheck,
 * one option's name for multiple_choice. Chosen names must match the AnswerOptions.
 * PreviousAnswers ends with the current answer, under the same time. The caller passes moment(-44)
 * to match the sample's daysAgo, so change both together.
 */
const statement = (SubmissionDateTime: string) => [
  { Question: 'I have not used tobacco in the last three months.', Type: 'true_false', Answer: '1', SubmissionDateTime },
  {
    Question: 'What helps you to stay tobacco-free?',
    Type: 'multicheck',
    Answer: ['Sports', 'My family'],
    SubmissionDateTime,
    AnswerOptions: [{ name: 'Sports' }, { name: 'My family' }, { name: 'A coach' }],
    PreviousAnswers: [
      { Answer: ['A coach'], SubmissionDateTime: moment(-395) },
      { Answer: ['Sports', 'My family'], SubmissionDateTime },
    ],
  },
  {
    Question: 'How long will you stay tobacco-free?',
    Type: 'multiple_choice',
    Answer: 'For this year at least',
    SubmissionDateTime,
    AnswerOptions: [{ name: 'For this year at least' }, { name: 'I have not decided yet' }],
  },
]
const signature =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 120"><path fill="none" stroke="#1d2a20" stroke-width="3" stroke-linecap="round" d="M24 84C40 20 58 18 60 84c8-44 24-60 30-4 6-30 26-34 22 2m-6-18c14-10 26 0 20 16s20 6 24-12m0 0c4 30 16 20 24-4 2 22 14 14 18-2m20 4c14-30 30-26 16 2s-20 12 0 0 28-8 44-14"/></svg>'

/** Oldest first. */
export const samplesOfMember = (): ActivitySample[] => [
  {
    daysAgo: 44,
    typeID: 11,
    unit: units.time,
    value: 1,
    more: { AttestationItemSubmissions: statement(moment(-44)), AttestationSignature: signature },
  },
  {
    daysAgo: 33,
    typeID: 9,
    unit: units.dollar,
    value: 89,
    more: {
      Unpaid: false,
      IsSelfReported: false,
      IsDocUploaded: true,
      ActivityValue: 89,
      FormattedActivityValue: '$89.00',
      BenefitAmount: 25,
      FormattedBenefitAmount: '$25.00',
      MaxValueNote: 'Your plan covers up to $25 a year.',
      EmployeeDocAnswerGroupID: 71,
      EmployeeDocAnswerGroup: {
        AnsweredByEmployeeID: 103,
        EmployeeDocEnvelopeID: 61,
        EmployeeDocEnvelope: { EmployeeDocs: [{ CloudPath: sampleReceipt }] },
      },
      EmployeeActivityPayments: [payment(801, 25, { SettlementDate: readable(10), DateSettledAccurate: true })],
    },
  },
  {
    daysAgo: 24,
    typeID: 1,
    unit: units.visit,
    value: 1,
    place: gym.Title,
    more: {
      Unpaid: false,
      IsSelfReported: false,
      IsGeoLocated: true,
      DidIncompleteNotify: false,
      TotalDuration: 3905,
      ...atPlace(gym),
      EmployeeActivityLocations: [{ Latitude: 45.5126, Longitude: -122.6581, Accuracy: 60 }],
      EmployeeActivityPayments: [payment(802, 2.5), payment(803, -2.5), payment(804, 2.5, { SettlementDate: readable(9) })],
    },
  },
  {
    daysAgo: 16,
    typeID: 3,
    unit: units.mile,
    value: 3.1,
    more: {
      ...recordedBy(['Pace Watch'], ['Health Hub']),
      TotalDuration: 1830,
      TotalCalories: 312.4,
      SourcesCalories: ['Pulse Strap'],
      ChannelsCalories: ['Health Hub'],
      BenefitAmount: 0,
      RequirementsNote: 'Your reward unlocks when your annual physical is on record.',
      ActivityValue: 1.5,
      FormattedActivityValue: '$1.50',
    },
  },
  {
    daysAgo: 9,
    typeID: 1,
    unit: units.visit,
    value: 1,
    place: 'Harbor Pool',
    more: {
      IsSelfReported: false,
      IsQRCoded: true,
      TotalDuration: 660,
      BenefitAmount: 0,
      MinimumSecondsNote: 'A visit counts from 20 minutes on.',
      RequirementNotInActivityNote: 'This visit was too short to count for your requirement.',
    },
  },
  {
    daysAgo: 4,
    typeID: 2,
    unit: units.mile,
    value: 3.2,
    more: { ...recordedBy(['Pace Watch'], ['Pace Watch']), TotalDuration: 3540, TotalSteps: 6840, TotalCalories: 221 },
  },
]
