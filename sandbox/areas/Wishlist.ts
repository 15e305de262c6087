import { longestProposalTitle } from '#contract/Wishlist'
import { ok, refuse, type Answers } from '../server/answers'
import { surveyIDLong } from '../data/surveys'
import { submissionByLongID } from '../data/surveySubmissions'
import { wishlistItems, wishlistProposals, wishlistTypeNamed, wishlistTypes } from '../data/wishlist'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { mentions } from '../tools/mentions'
import { shareOfMenu } from '../shares/menuShares'
import { addNotices } from '../shares/notices'
import { individual } from '../server/who'

const noRequest = 'This request is no longer on the board.'
const requestByID = (id: number) => wishlistItems.current.find(({ WishlistItemID }) => WishlistItemID === id)

shareOfMenu('Wishlist', () => ({ WishlistTypes: wishlistTypes.current }))

addNotices('Wishlist', ({ EmployeeID }) =>
  wishlistProposals.current
    .filter((each) => each.EmployeeID === EmployeeID && !each.isWithdrawn)
    .map((proposal) => ({
      TaskID: 900_000 + proposal.WishlistProposalID,
      Category: 'WishlistProposal',
      Action: 'Processing',
      Title: 'Your request is under review',
      Description: `Our team is looking at <strong>${asMarkup(proposal.Title)}</strong>.`,
      LinkedID: proposal.WishlistProposalID,
      DateAdded: proposal.DateAdded,
      IsDismissed: false,
      UserDismissable: false,
      withdraw: () => void (proposal.isWithdrawn = true),
    })),
)

export const answers: Answers = {
  'Wishlist\\GetWishlistItems'({ type, searchText }, call) {
    const { EmployeeID } = individual(call)!
    const WishlistTypes = wishlistTypes.current.filter(({ Type }) => !type || Type === type)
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
    const request = requestByID(WishlistItemID)
    if (!request) return refuse(noRequest)
    if (request.Status === 'completed') return refuse('This request has been completed and takes no more votes.')
    if (VoteValue) request.votes.set(EmployeeID, { IsSubscribed: !!IsSubscribed })
    else request.votes.delete(EmployeeID)
    return ok()
  },

  'Wishlist\\GetWishlistComments'({ WishlistItemID }) {
    const request = requestByID(WishlistItemID)
    return request ? ok(request.comments) : refuse(noRequest)
  },

  'Wishlist\\ProposeWishlistItem'({ title, type, submissionID }, call) {
    const { EmployeeID } = individual(call)!
    const Title = String(title ?? '').trim()
    const kind = wishlistTypeNamed(type)
    const submission = submissionByLongID(submissionID)
    if (!Title || Title.length > longestProposalTitle)
      return refuse(`Please give your request a title of at most ${longestProposalTitle} characters.`)
    if (!kind) return refuse('We take no requests of this kind.')
    if (submission?.EmployeeID !== EmployeeID || surveyIDLong(submission.SurveyID) !== kind.ExternalSurveyIDLong)
      return refuse('Please answer the questions first.')
    const proposals = wishlistProposals.current
    // Sent again after a lost reply.
    if (proposals.some((each) => each.SurveySubmissionIDLong === submissionID)) return ok()
    const { WishlistTypeID } = kind
    proposals.push({
      WishlistProposalID: proposals.length + 1,
      WishlistTypeID,
      EmployeeID,
      Title,
      SurveySubmissionIDLong: submissionID,
      DateAdded: moment(0),
    })
    return ok()
  },
}
