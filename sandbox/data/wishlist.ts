import type { WishlistComment, WishlistType } from '#contract/Wishlist'
import { activityImageUrl } from '../server/content'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { personByEmail } from './people'
import { sampleSurveys, surveyIDLong } from './surveys'

export interface StoredRequest {
  WishlistItemID: number
  WishlistTypeID: number
  Title: string
  DescriptionHTML: string
  Status: string
  comments: WishlistComment[]
  /** By EmployeeID. */
  votes: Map<number, { IsSubscribed: boolean }>
}

export interface WishlistProposal {
  WishlistProposalID: number
  WishlistTypeID: number
  EmployeeID: number
  Title: string
  SurveySubmissionIDLong: string
  DateAdded: string
  isWithdrawn?: boolean
}

const symbols = { device: 'watch', 'learn content': 'menu_book', discount: 'sell', integration: 'hub', feature: 'lightbulb' }

export const wishlistTypes = remembered(() =>
  Object.entries(symbols).map(([Type, symbol], index): WishlistType => ({
    WishlistTypeID: index + 1,
    Type,
    Icon: activityImageUrl(symbol, '47780f'),
    ExternalSurveyIDLong: surveyIDLong(sampleSurveys.proposal),
  })),
)

export const wishlistTypeNamed = (name: string | null) => wishlistTypes.current.find(({ Type }) => Type === name)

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

export const wishlistItems = remembered(() =>
  samples.map(([type, Title, Status, votes, DescriptionHTML = '', ...comments], index): StoredRequest => {
    const voters = otherVoters(votes).concat(Title === 'Smart rings' ? personByEmail('member@example.com')!.EmployeeID : [])
    return {
      WishlistItemID: index + 1,
      WishlistTypeID: wishlistTypeNamed(type)!.WishlistTypeID,
      Title,
      DescriptionHTML,
      Status,
      comments: comments.map((Message, place) => ({ DateAdded: moment((place - comments.length) * 12), Message })),
      votes: new Map(voters.map((id) => [id, { IsSubscribed: true }])),
    }
  }),
)

export const wishlistProposals = remembered((): WishlistProposal[] => [])
