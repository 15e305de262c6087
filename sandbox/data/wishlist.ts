/*
 * Builds the sample wishlist: request types with their surveys, the requests with votes and
 * comments, and the proposals of one sample member. The types come first, since requests and
 * proposals look up their `WishlistTypeID` by type name, and building a type also puts its two
 * surveys into the shared `surveys` table. Proposals refer to requests by number and to their
 * sender by email, so the order of the samples and the account added here have to stay in step
 * with them.
 */
import type { WishlistComment } from '#contract/Wishlist'
import type { WishlistItemRecord, WishlistProposal, WishlistTypeRecord } from '#contract/WishlistEditing'
import { activityImageUrl } from '../server/content'
import { records } from '../tables/records'
import { moment } from '../tools/dates'
import { sampleID } from '../tools/ids'
import { personByEmail } from './people'
import { addSamples } from './samples'
import { ask, optional, page, survey } from './surveyParts'
import { surveyByID, surveys, type StoredQuestion, type StoredSurvey } from './surveys'

/**
 * Leaves out `InternalSurveyIDLong` because that survey belongs to the type: it is reached through
 * `WishlistTypeID`, and is the same for all requests of that type.
 */
export interface StoredRequest extends Omit<WishlistItemRecord, 'InternalSurveyIDLong' | 'WishlistProposalID'> {
  comments: WishlistComment[]
  /** By EmployeeID. */
  votes: Map<number, { IsSubscribed: boolean }>
}

export interface StoredProposal extends WishlistProposal {
  /**
   * Optional, as a proposal can exist without a submitted survey; the samples below have none.
   */
  SurveySubmissionIDLong?: string
}

/**
 * The order counts: `WishlistTypeID` is the position plus one, so 'device' is 1 and 'feature' is
 * 5. A key put in between renumbers those after it. The keys are also the type names that the
 * samples may use.
 */
const symbols = { device: 'watch', 'learn content': 'menu_book', discount: 'sell', integration: 'hub', feature: 'lightbulb' }
/**
 * Shared by the survey of each type and the answers of the sample proposals, so that both carry
 * the same wording.
 */
const [askUse, askHowOften] = ['What would you do with it?', 'How often would you use it?']

/**
 * Makes a survey of one untitled page and returns its long ID, whether or not it was stored.
 * `more` is spread last and so can override the shared settings.
 */
function addSurvey(id: number, name: string, more: Partial<StoredSurvey>, ...questions: StoredQuestion[]) {
  const made = survey(
    id,
    'feature',
    name,
    { AllowMultipleSubmissionsPerPeriod: true, Privacy: 'Identified', ...more },
    page('', ...questions),
  )
  // The IDs are the same each time, so building the types again while the surveys are still there
  // must not add a second copy.
  if (!surveyByID(id)) surveys.current.push(made)
  return made.SurveyIDLong
}

export const wishlistTypes = records('WishlistTypeID', () =>
  Object.entries(symbols).map(([Type, symbol], index): WishlistTypeRecord => {
    // One number per type, derived from its name, from which the rest is counted: the surveys take
    // `id` and `id + 1`, the questions `id` to `id + 3`.
    const id = sampleID(`Requests of the type ${Type}`)
    return {
      WishlistTypeID: index + 1,
      Type,
      Icon: activityImageUrl(symbol, '47780f'),
      ExternalSurveyIDLong: addSurvey(
        id,
        'Tell Us More',
        {},
        ask(id, 'text', askUse),
        ask(id + 1, 'fivescale', askHowOften, { SubType: 'frequency' }),
      ),
      InternalSurveyIDLong: addSurvey(
        id + 1,
        'Our Estimate',
        { IsInternal: true },
        ask(id + 2, 'text', 'What would it take?'),
        ask(id + 3, 'yes_no', 'Has a customer asked for it?', optional),
      ),
    }
  }),
)

/**
 * The match is exact, including case. Null or an unknown name gives undefined, so callers that add
 * `!` rely on a name from `symbols`.
 */
export const wishlistTypeNamed = (name: string | null) => wishlistTypes.current.find(({ Type }) => Type === name)

/**
 * The description comes before the comments, so a sample with comments needs one. `votes` counts
 * the made-up voters alone.
 */
type Sample = [type: keyof typeof symbols, title: string, status: string, votes: number, description?: string, ...comments: string[]]

// prettier-ignore
const samples: Sample[] = [
  ['device', 'Smart rings', 'accepted', 64, 'Sleep and steps from a ring.', 'We are talking to two makers.', 'A first test group starts next month.'],
  ['device', 'Rowing machines', 'proposed', 23, 'Meters and strokes, straight from the monitor.'],
  ['device', 'Bathroom scales', 'completed', 41, 'Weight without typing it in.', 'You can connect yours under <Apps and Devices>.'],
  ['device', 'Smart water bottles', 'rejected', 6, 'Count every sip.', 'None of them lets us read its data yet.'],
  ['learn content', 'Eating well on night shifts', 'in progress', 37, 'What to eat <em>when</em>, if your day starts at dusk.', 'A dietitian is writing it.'],
  ['learn content', 'Chair yoga videos', 'proposed', 18],
  ['discount', 'Climbing gyms', 'accepted', 29, 'Day passes and memberships.', 'We have asked three gyms for an offer.'],
  ['discount', 'Bike repairs', 'proposed', 12],
  ['integration', 'Events in my calendar', 'proposed', 33, 'Reserved sessions appear in the calendar at work.'],
  ['feature', 'Pictures in the team chat', 'proposed', 52, 'Share the view from the top.'],
  ['feature', 'A map of walking routes', 'accepted', 45, 'With distances, and shade in summer.'],
]

/** Members of organizations that the sandbox has no other records of. */
const otherVoters = (count: number) => Array.from({ length: count }, (_, index) => 900_000 + index)

export const wishlistItems = records('WishlistItemID', () =>
  samples.map(([type, Title, Status, votes, DescriptionHTML = '', ...comments], index): StoredRequest => {
    // 'Smart rings' gets 65 votes: 64 made-up IDs from 900000 to 900063, and the sample member's
    // own, so that one request shows as voted for by them. That account must exist, or reading its
    // ID throws.
    const voters = otherVoters(votes).concat(Title === 'Smart rings' ? personByEmail('member@example.com')!.EmployeeID : [])
    // Comments are dated 12 days apart, oldest first, with the last 12 days ago: two of them get
    // (0 - 2) * 12 = -24 and (1 - 2) * 12 = -12 days.
    return {
      WishlistItemID: index + 1,
      WishlistTypeID: wishlistTypeNamed(type)!.WishlistTypeID,
      Title,
      DescriptionHTML,
      Status,
      RejectionReason: Status === 'rejected' ? 'No maker has an interface.' : '',
      HelpPanelID: '',
      InternalAnswers: [],
      comments: comments.map((Message, place) => ({ DateAdded: moment((place - comments.length) * 12), Message })),
      votes: new Map(voters.map((id) => [id, { IsSubscribed: true }])),
    }
  }),
)

// The sender of the sample proposals. `wishlistProposals` finds this account by its email, so the
// two must match.
addSamples('Wishlist', (add) => {
  const { EmployerID } = add.organization('Tern Street Books')
  add.account('lio@ternstreet.test', 'Lio', 'Marchetti', EmployerID)
})

// prettier-ignore
const proposed: [type: keyof typeof symbols, title: string, daysAgo: number, use: string, WishlistItemID?: number][] = [
  ['device', 'My sleep ring', 40, 'Earn rewards for sleep without wearing a watch.', 1],
  ['device', 'Indoor rower', 5, 'Record my mornings without typing them in.'],
  ['learn content', 'Stretching for people who stand all day', 2, 'Do it in my break.'],
]

/**
 * A given `WishlistItemID` makes the proposal 'Attached', and its absence becomes null and
 * 'Waiting'. 'My sleep ring' names 1, which is 'Smart rings' as long as that stays the first
 * sample.
 */
export const wishlistProposals = records('WishlistProposalID', () =>
  proposed.map(([type, Title, daysAgo, use, WishlistItemID = null], index): StoredProposal => ({
    WishlistProposalID: index + 1,
    WishlistTypeID: wishlistTypeNamed(type)!.WishlistTypeID,
    EmployeeID: personByEmail('lio@ternstreet.test')!.EmployeeID,
    Title,
    Answers: [
      { Question: askUse, Answer: use },
      { Question: askHowOften, Answer: 'Often' },
    ],
    DateAdded: moment(-daysAgo),
    Notes: '',
    WishlistItemID,
    Status: WishlistItemID ? 'Attached' : 'Waiting',
  })),
)
