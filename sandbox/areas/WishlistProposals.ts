/*
 * Gives staff the table of wishlist proposals, an editor for single ones and a way to reject them.
 * Rows and edited proposals both pass through `view`, which adds the title of the linked item. A
 * new proposal starts as Waiting, which also puts it into the workstation's queue. Saving with a
 * WishlistItemID hands the proposal to `attach`, while rejecting clears the link.
 */
import { wishlistItems, wishlistProposals, wishlistTypes, type StoredProposal } from '../data/wishlist'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff, realIndividual } from '../server/who'
import { noAccess, table } from '../tables/table'
import { moment } from '../tools/dates'
import { attach, withdrawn } from '../wishlist/proposals'
import { editor, gone } from '../workstation/editor'
import { nameOf, waitingIn } from '../workstation/queue'

// Registered when this module loads, but the store is read at each call, so a proposal leaves the
// queue as soon as its Status changes.
waitingIn.wishlist_proposals = () =>
  wishlistProposals.current.filter(({ Status }) => Status === 'Waiting').map(({ WishlistProposalID: id, DateAdded }) => ({ id, DateAdded }))

const view = (proposal: StoredProposal) => ({ ...proposal, ItemTitle: wishlistItems.find(proposal.WishlistItemID)?.Title })

export const answers: Answers = {
  ...table('CRUD\\WishlistProposals', {
    // The `!` relies on each stored proposal naming an existing type; one that doesn't would make
    // the whole table fail.
    rows: () =>
      wishlistProposals.current.map((each) => ({
        ...view(each),
        Type: wishlistTypes.find(each.WishlistTypeID)!.Type,
        EmployeeName: nameOf(each.EmployeeID),
      })),
    columns: {
      WishlistProposalID: 'key',
      WishlistItemID: 'number',
      Title: 'text',
      Type: 'text',
      EmployeeName: 'name',
      DateAdded: 'stamp',
      Status: 'text',
    },
    mayRead: isStaff,
  }),

  ...editor('WishlistProposal', {
    stored: wishlistProposals,
    fields: ['Title', 'WishlistTypeID', 'Notes'],
    // Needs a call that comes from a real individual, who becomes the proposal's owner.
    blank: (call): Partial<StoredProposal> => ({
      EmployeeID: realIndividual(call)!.EmployeeID,
      DateAdded: moment(0),
      Answers: [],
      Notes: '',
      WishlistItemID: null,
      Status: 'Waiting',
    }),
    complaint({ Title, WishlistTypeID, Status }, { WishlistItemID }) {
      if (!Title?.trim() || !wishlistTypes.find(WishlistTypeID)) return 'A proposal needs a title and a type.'
      // The link is judged from the second argument, not from the proposal's own WishlistItemID.
      // Without one, a withdrawn proposal can still be saved.
      if (WishlistItemID && Status === 'Withdrawn') return withdrawn
      if (WishlistItemID && !wishlistItems.find(WishlistItemID)) return 'That request is no longer on the board.'
    },
    afterSave(proposal, { WishlistItemID }) {
      if (WishlistItemID) attach(proposal, Number(WishlistItemID))
    },
    view,
  }),

  'Workstation\\RejectWishlistProposal'({ id, Notes }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const proposal = wishlistProposals.find(id)
    if (!proposal) return refuse(gone)
    if (proposal.Status === 'Withdrawn') return refuse(withdrawn)
    // An attached proposal loses its link here, and rejecting once more replaces the Notes.
    Object.assign(proposal, { Notes, Status: 'Rejected', WishlistItemID: null })
    return ok()
  },
}
