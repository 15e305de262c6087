import type { EmpActivityDetails, EmployeeActivityPayment } from '#contract/Timeline'

/** What was recorded, and by what; as far as it is known. */
export type Details = Partial<EmpActivityDetails>

const day = 86_400
const week = 7 * day

/** Numbers with their units: hours, minutes and seconds count only up to a week. */
export function durationParts(seconds: number): [amount: number, unit: string][] {
  const named = (amount: number, unit: string): [number, string] => [amount, amount === 1 ? unit : `${unit}s`]
  const days = seconds < week ? Math.floor(seconds / day) : Math.round(seconds / day)
  const hours = Math.floor((seconds % day) / 3600)
  return [
    ...(days ? [named(days, 'day')] : []),
    ...(seconds < week && hours ? [named(hours, 'hour')] : []),
    ...(seconds < week ? [named(Math.floor((seconds % 3600) / 60), 'min'), named(Math.floor(seconds % 60), 'sec')] : []),
  ]
}

const isSame = (one: string[] = [], other: string[] = []) =>
  one.length === other.length && one.every((name, index) => name === other[index])

/** The apps and devices that recorded something, and the services through which it came, where these say more. */
export interface Origin {
  sources: string
  channels: string
}

const origin = (sources: string[] = [], channels: string[] = []): Origin => ({
  sources: sources.join(', '),
  channels: isSame(sources, channels) ? '' : channels.join(', '),
})

/** Where a single value came from, unless it came as the whole activity did. */
const originOfValue = (sources: string[] | undefined, channels: string[] | undefined, activity: Details) =>
  isSame(sources, activity.Sources) ? undefined : origin(sources, channels)

type Value = { label: string; parts: [amount: number | string, unit: string][]; origin?: Origin }

/** The values that the activity has. */
export function valuesOf(activity: Details): Value[] {
  const { TotalSteps, TotalMiles, TotalDuration, TotalCalories } = activity
  const from = (kind: 'Steps' | 'Distance' | 'Duration' | 'Calories') =>
    originOfValue(activity[`Sources${kind}`], activity[`Channels${kind}`], activity)
  const values: (Value | false | undefined | 0)[] = [
    TotalSteps && { label: 'Steps', parts: [[TotalSteps.toLocaleString('en-US'), '']], origin: from('Steps') },
    TotalMiles && { label: 'Miles', parts: [[TotalMiles, '']], origin: from('Distance') },
    TotalDuration && { label: 'Duration', parts: durationParts(TotalDuration), origin: from('Duration') },
    TotalCalories && { label: 'Calories', parts: [[Math.round(TotalCalories).toLocaleString('en-US'), '']], origin: from('Calories') },
  ]
  return values.filter((value) => !!value)
}

/** How the activity came to the server. */
export function recordedVia(activity: Details): Origin[] {
  const { Sources, Channels, ThirdPartyName } = activity
  const cameTogether = (['Steps', 'Distance', 'Duration', 'Calories'] as const).every((kind) =>
    isSame(Channels, activity[`Channels${kind}`]),
  )
  const ways: [unknown, string | Origin][] = [
    [activity.IsSelfReported, 'Manual Entry'],
    [activity.IsPeerReported, 'Peer'],
    [activity.IsAdminReported, 'Administrator'],
    [activity.IsKestrovaAdminReported, 'Courtesy Credit'],
    [activity.IsDeviceReported && Sources && cameTogether, origin(Sources, Channels)],
    [activity.IsGeoLocated, "Smartphone's Geolocation"],
    [activity.IsDocUploaded, 'Document Upload'],
    [activity.IsQRCoded, 'QR Code'],
    [activity.IsThirdPartyReported || (activity.IsSystemReported && ThirdPartyName), ThirdPartyName || 'Third Party'],
  ]
  return ways.filter(([holds]) => holds).map(([, way]) => (typeof way === 'string' ? { sources: way, channels: '' } : way))
}

export type Mark = 'refused' | 'warning' | 'locked' | 'met'
export interface Reward {
  mark?: Mark
  /** Why the reward is what it is. */
  note?: string
  amount?: string
  /** What it would have been. */
  struck?: string
}

/** What the activity brought, or why it brought less: the first reason that applies. */
export function rewardOf(activity: Details): Reward {
  const { HasEarningCondition, FormattedActivityValue, FormattedBenefitAmount, BenefitAmount = 0, MaxValueNote } = activity
  const reasons: [Mark, string | undefined][] = [
    ['refused', activity.NoEarningsNote],
    ['refused', activity.RecordingsNote],
    ['refused', activity.GracePeriodNote],
    ['warning', activity.MinimumSecondsNote],
    ['warning', activity.RequirementNotInActivityNote],
    ['met', activity.RequirementInActivityNote],
    ['locked', activity.RequirementsNote],
    ['warning', activity.ThresholdNote],
  ]
  const reason = reasons.find(([, note]) => note)
  if (reason) {
    const [mark, note] = reason
    return { mark, note, struck: mark === 'locked' && HasEarningCondition ? FormattedActivityValue : undefined }
  }
  if (HasEarningCondition) {
    return {
      amount: FormattedBenefitAmount,
      struck: MaxValueNote && BenefitAmount > 0 ? FormattedActivityValue : undefined,
      note: MaxValueNote,
    }
  }
  return activity.HasRequirementCondition ? { mark: 'met' } : {}
}

/** The one reason that a list shows beside an activity. */
export function noteMark({
  RecordingsNote,
  RequirementNotInActivityNote,
  RequirementsNote,
}: Details): { mark: Mark; note: string } | undefined {
  if (RecordingsNote) return { mark: 'refused', note: RecordingsNote }
  if (RequirementNotInActivityNote) return { mark: 'warning', note: RequirementNotInActivityNote }
  return RequirementsNote ? { mark: 'locked', note: RequirementsNote } : undefined
}

/** What follows the amount of a payment. */
export function paymentText({ FulfillmentTypeName, SettlementDate, DateSettledAccurate, PaymentDate }: EmployeeActivityPayment) {
  const when = !SettlementDate
    ? `sent on ${PaymentDate}`
    : DateSettledAccurate
      ? `on ${SettlementDate}`
      : `received around ${SettlementDate}`
  return `included in ${FulfillmentTypeName} payment ${when}`
}
