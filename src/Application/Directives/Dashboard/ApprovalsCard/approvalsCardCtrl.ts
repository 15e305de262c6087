/*
 * Lists the pending approvals and opens the one that is chosen on its own screen.
 */
import { reactive } from 'vue'
import type { PendingApproval } from '#contract/Approvals'
import { navigation } from '#framework/navigation'
import { asking, loadCard } from '../loadCard'

/** The submissions that wait for the member's approval. */
export default function approvalsCardCtrl() {
  const card = reactive({
    approvals: [] as PendingApproval[],
    isNew: true,
    reviewSubmission: ({ ApprovalID }: PendingApproval) => void navigation.go('app.approval', { approvalID: ApprovalID }),
  })
  const pending = asking('Approvals\\GetPendingApprovals', { show: (approvals = []) => (card.approvals = approvals) })
  // Naming `approvalsChanged` replaces the default of `loadCard`, so a change in the activities
  // alone doesn't load this card again.
  loadCard('approvals-card', card, { 'approvals-card-ready': pending }, { changedBy: ['approvalsChanged'] })
  return card
}
