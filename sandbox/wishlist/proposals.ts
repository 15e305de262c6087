/*
 * Finds the stored proposals of one wishlist request, and ties a proposal to a request or frees it
 * by changing the stored object in place.
 */
import { wishlistProposals, type StoredProposal, type StoredRequest } from '../data/wishlist'

export const withdrawn = 'The member has withdrawn this proposal.'

export const proposalsOf = ({ WishlistItemID }: StoredRequest) =>
  wishlistProposals.current.filter((each) => each.WishlistItemID === WishlistItemID)

/** With null it waits again. */
export const attach = (proposal: StoredProposal, WishlistItemID: number | null) =>
  void Object.assign(proposal, { WishlistItemID, Status: WishlistItemID ? 'Attached' : 'Waiting' })
