import type { CrudEndpoint } from './Crud'
import type { WishlistItem, WishlistType } from './Wishlist'
import type { GetEndpoint, RecordKey, SaveEndpoint } from './Workstation'

export interface GivenAnswer {
  Question: string
  Answer: string
}

/** A type as staff get it. */
export interface WishlistTypeRecord extends WishlistType {
  /** The survey that staff answer about each request of the type. */
  InternalSurveyIDLong?: string
}

/** A request as staff get it. */
export interface WishlistItemRecord extends Pick<WishlistItem, 'WishlistItemID' | 'Title' | 'DescriptionHTML' | 'Status'> {
  WishlistTypeID: number
  RejectionReason: string
  HelpPanelID: string
  InternalSurveyIDLong?: string
  InternalAnswers: GivenAnswer[]
  /** In the save of a new one: the proposal that it is made for, and that is attached to it. */
  WishlistProposalID?: number
}

export interface WishlistProposal {
  WishlistProposalID: number
  WishlistTypeID: number
  EmployeeID: number
  Title: string
  Answers: GivenAnswer[]
  DateAdded: string
  Notes: string
  /** The request that it is attached to. A save without it leaves that as it is. */
  WishlistItemID?: number | null
  Status: 'Waiting' | 'Attached' | 'Rejected' | 'Withdrawn'
  /** The title of that request. */
  ItemTitle?: string
}

/** Other screens open the board by these names. */
export const linkedTypes = ['device', 'integration', 'learn content', 'discount']

export const isWholeRequest = ({ Title, WishlistTypeID, Status, RejectionReason }: Partial<WishlistItemRecord>) =>
  !!(Title?.trim() && WishlistTypeID && Status && (Status !== 'rejected' || RejectionReason?.trim()))

export type FoundRequest = Pick<WishlistItem, 'WishlistItemID' | 'Title'>

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\WishlistItems': CrudEndpoint<FoundRequest & { Type: string; Status: string; Votes: number; Proposals: number }>
    'Workstation\\GetWishlistItem': GetEndpoint<WishlistItemRecord>
    'Workstation\\SaveWishlistItem': SaveEndpoint<WishlistItemRecord>
    /** Makes a submission of the type's internal survey the request's answers. */
    'Workstation\\AnswerWishlistItem': { params: RecordKey & { submissionID: string }; payload: undefined }
    /** Proposals, comments and votes move along, one vote a member. */
    'Workstation\\MergeWishlistItem': { params: RecordKey & { intoID: number }; payload: undefined }
    /** Its proposals wait again. */
    'Workstation\\DeleteWishlistItem': { params: RecordKey; payload: undefined }
    /** By title or id. */
    'Pickers\\WishlistItems': { params: { searchText: string }; payload: FoundRequest[] }

    'CRUD\\WishlistProposals': CrudEndpoint<WishlistProposal & { Type: string; EmployeeName: string }>
    'Workstation\\GetWishlistProposal': GetEndpoint<WishlistProposal>
    /** A new one is the staff member's own. */
    'Workstation\\SaveWishlistProposal': SaveEndpoint<WishlistProposal>
    'Workstation\\RejectWishlistProposal': { params: RecordKey & { Notes: string }; payload: undefined }

    'CRUD\\WishlistTypes': CrudEndpoint<WishlistTypeRecord & { Requests?: number }>
    'Workstation\\GetWishlistType': GetEndpoint<WishlistTypeRecord>
    'Workstation\\SaveWishlistType': SaveEndpoint<WishlistTypeRecord>
  }
}
