/** A submission that waits for somebody in the member's organisation. */
export interface PendingApproval {
  ApprovalID: number
  /** Who submitted it. */
  FullName: string
  Approval: { DateAdded: string }
}

/** A submission as its approver reads it. */
export interface Submission {
  /** One for each day that it covers. */
  activities: { DateAdded: string; ActivityDate: string; IsApproved: boolean }[]
  IsReviewed: boolean
  individual: { FullName: string; UniqueID?: string }
  /** The amount stands behind the type's name, as in "Class Pass, $16.00 each". */
  ipat: { ActivityType: { Type: string }; ApprovalCriteriaHTML?: string | null }
  /** The addresses of its documents. */
  docs: string[]
}

declare module './endpoints' {
  interface Endpoints {
    /** Oldest first. */
    'Approvals\\GetPendingApprovals': { params: object; payload: PendingApproval[] }
    'Approvals\\GetApproval': { params: { approvalID: number }; payload: Submission }
    /** Decides once; answers with the submission as it is then. */
    'Approvals\\ReviewApproval': { params: { approvalID: number; isRejection: boolean; rejectReason?: string }; payload: Submission }
  }
}
