/*
 * Pins down what the timeline derives from a recorded activity: its duration, values, origin,
 * reward and attested answers. The functions under test take plain objects, so no screen or server
 * is needed. Most results are reduced to short texts or lists before they are compared, while
 * rewards are compared as whole objects.
 */
import { expect, test } from 'vitest'
import { answered } from './attestations'
import { durationParts, recordedVia, rewardOf, valuesOf, type Details } from './details'

// Below a week, days are rounded down, and minutes and seconds stay even at zero, while zero days
// or hours are left out. From 604,800 seconds on only rounded days remain, so 8.6 days read as 9.
test.each([
  [45, '0 mins 45 secs'],
  [3600, '1 hour 0 mins 0 secs'],
  [86_399, '23 hours 59 mins 59 secs'],
  [90_061, '1 day 1 hour 1 min 1 sec'],
  [129_600, '1 day 12 hours 0 mins 0 secs'],
  [172_800, '2 days 0 mins 0 secs'],
  [604_800, '7 days'],
  [8.6 * 86_400, '9 days'],
])('%s seconds read as %s', (seconds, text) => {
  expect(durationParts(seconds).flat().join(' ')).toBe(text)
})

const watch = { Sources: ['Watch'], Channels: ['Hub'] }
/**
 * A device is named only if the channels of all four kinds equal those of the activity, so a
 * matching case has to fill each of them.
 */
const allFrom = (Channels: string[]) => ({
  ChannelsSteps: Channels,
  ChannelsDistance: Channels,
  ChannelsDuration: Channels,
  ChannelsCalories: Channels,
})

// Only the sources are compared: the steps give no origin although their channels are absent here.
// Miles and duration have no value and drop out.
test('a value names its source only where it differs from that of the activity', () => {
  const activity = {
    ...watch,
    TotalSteps: 6840,
    TotalCalories: 312.4,
    SourcesSteps: ['Watch'],
    SourcesCalories: ['Strap'],
    ChannelsCalories: ['Hub'],
  }
  expect(valuesOf(activity).map(({ label, parts, origin }) => [label, parts[0]![0], origin])).toEqual([
    ['Steps', '6,840', undefined],
    ['Calories', '312', { sources: 'Strap', channels: 'Hub' }],
  ])
})

// One differing kind, ChannelsSteps, is enough to leave the device unnamed. IsSystemReported adds
// a way only together with a ThirdPartyName.
test.each<[string, Details, string[]]>([
  ['by hand and by a peer', { IsSelfReported: true, IsPeerReported: true }, ['Manual Entry', 'Peer']],
  ['a device, whole', { IsDeviceReported: true, ...watch, ...allFrom(['Hub']) }, ['Watch connected to Hub']],
  ['a device, in parts', { IsDeviceReported: true, ...watch, ...allFrom(['Hub']), ChannelsSteps: ['Other'] }, []],
  ['an unnamed party', { IsThirdPartyReported: true }, ['Third Party']],
  ['the system itself', { IsSystemReported: true }, []],
  ['the system for a party', { IsSystemReported: true, ThirdPartyName: 'Clinic' }, ['Clinic']],
])('recorded via: %s', (_, activity, ways) => {
  expect(recordedVia(activity).map(({ sources, channels }) => (channels ? `${sources} connected to ${channels}` : sources))).toEqual(ways)
})

const earning = { HasEarningCondition: true, FormattedBenefitAmount: '$1.00', FormattedActivityValue: '$2.00', BenefitAmount: 1 }

// RecordingsNote comes before RequirementsNote in the order of reasons, so the mark is refused and
// not locked.
test.each<[string, Details, object]>([
  ['the first reason counts', { RecordingsNote: 'too many', RequirementsNote: 'locked' }, { mark: 'refused', note: 'too many' }],
  [
    'a locked reward shows what it will be',
    { ...earning, RequirementsNote: 'locked' },
    { mark: 'locked', note: 'locked', struck: '$2.00' },
  ],
  ['a capped reward shows what it was', { ...earning, MaxValueNote: 'capped' }, { amount: '$1.00', struck: '$2.00', note: 'capped' }],
  [
    'nothing is struck where nothing was earned',
    { ...earning, BenefitAmount: 0, MaxValueNote: 'capped' },
    { amount: '$1.00', note: 'capped' },
  ],
  ['a met requirement', { HasRequirementCondition: true }, { mark: 'met' }],
])('reward: %s', (_, activity, reward) => {
  // toEqual ignores keys whose value is undefined, so the expected objects can leave out an unset
  // struck or note.
  expect(rewardOf(activity)).toEqual(reward)
})

test('an attestation shows what was chosen, or what was chosen each time', () => {
  const AnswerOptions = [{ name: 'No' }, { name: 'Not yet' }]
  // Here times is the number of previous answers: a multicheck with more than one gives a list for
  // each, otherwise the current answer counts.
  const chosen = (Type: string, Answer: string | string[], times = 0) => {
    const PreviousAnswers = Array.from({ length: times }, () => ({ Answer, SubmissionDateTime: '2026-01-05' }))
    const answers = answered({ Question: '', Type, Answer, AnswerOptions, PreviousAnswers })
    return answers && (answers.times ? answers.times.map((time) => [...time.chosen]) : [...answers.chosen])
  }
  // An answer of 0 picks the second of the two ways, and 1 the first.
  expect(chosen('yes_no', '0')).toEqual(['No'])
  expect(chosen('true_false', '1')).toEqual(['True'])
  expect(chosen('multiple_choice', 'No')).toEqual(['No'])
  // The whole text is no option, so each option found within it counts, in the order of
  // AnswerOptions.
  expect(chosen('multicheck', 'Not yet, No', 1)).toEqual(['No', 'Not yet'])
  expect(chosen('multicheck', ['No'], 3)).toEqual([['No'], ['No'], ['No']])
  expect(chosen('text', 'whatever')).toBeUndefined()
})
