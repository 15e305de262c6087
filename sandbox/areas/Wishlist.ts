/*
 * Serves the members' side of the wishlist: the board with its votes and comments, and the
 * proposals for new requests. A proposal starts as "Waiting" and shows up as a notice that the
 * member can withdraw. Once its status is "Attached" or "Rejected", the second group of notices
 * tells the outcome instead. Notices are worked out from the stored proposals and not kept
 * themselves, so a change of status is all it takes to swap one for the other.
 */
import { longestProposalTitle, type WishlistType } from '#contract/Wishlist'
import { ok, refuse, type Answers } from '../server/answers'
import { surveyIDLong } from '../data/surveys'
import { submissionByLongID } from '../data/surveySubmissions'
import { wishlistItems, wishlistProposals, wishlistTypeNamed, wishlistTypes } from '../data/wishlist'
import { answersInWords } from '../surveys/inWords'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { mentions } from '../tools/mentions'
import { shareOfMenu } from '../shares/menuShares'
import { addNotices, outcome, submitted } from '../shares/notices'
import { individual } from '../server/who'

const noRequest = 'This request is no longer on the board.'

/** The internal survey stays with staff. */
const forMembers = ({ WishlistTypeID, Type, Icon, ExternalSurveyIDLong }: WishlistType) => ({
  WishlistTypeID,
  Type,
  Icon,
  ExternalSurveyIDLong,
})

shareOfMenu('Wishlist', () => ({ WishlistTypes: wishlistTypes.current.map(forMembers) }))

// Proposal 2 gets TaskID 900002. The decisions below count from 950000, so the two ranges stay
// apart as long as proposal IDs are below 50000.
addNotices('Wishlist', ({ EmployeeID }) =>
  wishlistProposals.current
    .filter((each) => each.EmployeeID === EmployeeID && each.Status === 'Waiting')
    .map((proposal) => ({
      TaskID: 900_000 + proposal.WishlistProposalID,
      ...submitted('WishlistProposal'),
      Title: 'Your request is under review',
      Description: `Our team is looking at <strong>${asMarkup(proposal.Title)}</strong>.`,
      LinkedID: proposal.WishlistProposalID,
      DateAdded: proposal.DateAdded,
      IsDismissed: false,
      UserDismissable: false,
      // Changes the stored proposal itself. With the new status it matches neither group of
      // notices and drops out of both.
      withdraw: () => void (proposal.Status = 'Withdrawn'),
    })),
)

addNotices('Wishlist decisions', ({ EmployeeID }) =>
  wishlistProposals.current
    .filter((each) => each.EmployeeID === EmployeeID && ['Attached', 'Rejected'].includes(each.Status))
    .map(({ WishlistProposalID, WishlistItemID, Title, Status, DateAdded }) => {
      const id = 950_000 + WishlistProposalID
      // The title is the member's own text and lands inside markup, so it is escaped first.
      const title = `<strong>${asMarkup(Title)}</strong>`
      if (Status === 'Rejected') return outcome(id, 'Your request was declined', `We can not take up ${title}.`, DateAdded)
      const request = wishlistItems.find(WishlistItemID)
      // If the request can not be found, the link ends after the slash, and the text below falls
      // back to the proposal's own title.
      const LinkedURL = `/wishlistitems/${wishlistTypes.find(request?.WishlistTypeID)?.Type ?? ''}`
      const text = `You find ${title} there under “${asMarkup(request?.Title ?? Title)}”.`
      return outcome(id, 'Your request is on the board', text, DateAdded, { LinkedURL })
    }),
)

export const answers: Answers = {
  'Wishlist\\GetWishlistItems'({ type, searchText }, call) {
    const { EmployeeID } = individual(call)!
    // No type means all types. An unknown one leaves this list empty and with it the items, since
    // an item is shown only if its type is listed here.
    const WishlistTypes = wishlistTypes.current.filter(({ Type }) => !type || Type === type).map(forMembers)
    // Votes leave as a total and as a yes or no for the caller, so the board does not tell who
    // else voted.
    const WishlistItems = wishlistItems.current
      .filter(
        (each) =>
          WishlistTypes.some(({ WishlistTypeID }) => WishlistTypeID === each.WishlistTypeID) &&
          mentions(searchText, each.Title, each.DescriptionHTML),
      )
      .map(({ WishlistItemID, Title, DescriptionHTML, Status, votes }) => ({
        WishlistItemID,
        Title,
        DescriptionHTML,
        Status,
        TotalVoteValue: votes.size,
        WishlistVotedCheck: votes.has(EmployeeID),
      }))
    return ok({ WishlistItems, WishlistTypes })
  },

  'Wishlist\\UpvoteWishlistItem'({ WishlistItemID, IsSubscribed, VoteValue }, call) {
    const { EmployeeID } = individual(call)!
    const request = wishlistItems.find(WishlistItemID)
    if (!request) return refuse(noRequest)
    // This stands before both branches, so on a completed request a vote can not be taken back
    // either.
    if (request.Status === 'completed') return refuse('This request has been completed and takes no more votes.')
    // Votes are keyed by member: voting twice replaces the entry and the total stays the same, and
    // taking back a vote that was never given changes nothing.
    if (VoteValue) request.votes.set(EmployeeID, { IsSubscribed: !!IsSubscribed })
    else request.votes.delete(EmployeeID)
    return ok()
  },

  'Wishlist\\GetWishlistComments'({ WishlistItemID }) {
    const request = wishlistItems.find(WishlistItemID)
    return request ? ok(request.comments) : refuse(noRequest)
  },

  'Wishlist\\ProposeWishlistItem'({ title, type, submissionID }, call) {
    const { EmployeeID } = individual(call)!
    // Trimmed before the checks, so a title of blanks counts as empty and outer blanks do not use
    // up the length.
    const Title = String(title ?? '').trim()
    const kind = wishlistTypeNamed(type)
    const submission = submissionByLongID(submissionID)
    if (!Title || Title.length > longestProposalTitle)
      return refuse(`Please give your request a title of at most ${longestProposalTitle} characters.`)
    if (!kind) return refuse('We take no requests of this kind.')
    // A submission that is not found has no EmployeeID and fails the first half, so the second
    // half can rely on it. The answers must be the caller's own and belong to the external survey
    // of the chosen type.
    if (submission?.EmployeeID !== EmployeeID || surveyIDLong(submission.SurveyID) !== kind.ExternalSurveyIDLong)
      return refuse('Please answer the questions first.')
    // Sent again after a lost reply.
    if (wishlistProposals.current.some((each) => each.SurveySubmissionIDLong === submissionID)) return ok()
    const { WishlistTypeID } = kind
    // The answers are put into words now and stored with the proposal. No request is attached yet,
    // and "Waiting" is what brings up the first notice.
    wishlistProposals.add({
      WishlistTypeID,
      EmployeeID,
      Title,
      SurveySubmissionIDLong: submissionID,
      Answers: answersInWords(submission),
      DateAdded: moment(0),
      Notes: '',
      WishlistItemID: null,
      Status: 'Waiting',
    })
    return ok()
  },
}
