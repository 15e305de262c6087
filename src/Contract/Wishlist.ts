/** A request of the board. */
export interface WishlistItem {
  WishlistItemID: number
  Title: string
  DescriptionHTML?: string | null
  Status: string
  TotalVoteValue: number
  /** The member has voted for it. */
  WishlistVotedCheck: boolean
}

export interface WishlistType {
  WishlistTypeID: number
  /** The name by which other screens open the board. */
  Type: string
  Icon: string
  /** The survey that goes with a proposal. */
  ExternalSurveyIDLong?: string
}

export interface WishlistComment {
  DateAdded: string
  Message: string
}

export const longestProposalTitle = 100

declare module './endpoints' {
  interface Endpoints {
    'Wishlist\\GetWishlistItems': {
      params: { type: string | null; searchText?: string | null }
      payload: { WishlistItems: WishlistItem[]; WishlistTypes: WishlistType[] }
    }
    /** Who is subscribed hears when the request is completed or rejected, and why. */
    'Wishlist\\UpvoteWishlistItem': { params: { WishlistItemID: number; IsSubscribed: 0 | 1; VoteValue: 0 | 1 }; payload: undefined }
    'Wishlist\\GetWishlistComments': { params: { WishlistItemID: number }; payload: WishlistComment[] }
    'Wishlist\\ProposeWishlistItem': { params: { title: string; type: string; submissionID: string }; payload: undefined }
  }
}
