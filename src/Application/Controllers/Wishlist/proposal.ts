import { reactive } from 'vue'
import type { WishlistType } from '#contract/Wishlist'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'

const notTaken = 'Your proposal could not be saved. Please try again.'

export type Proposal = ReturnType<typeof useProposal>

/** A new request: a title, a type unless the board has one, and the answers to that type's survey. */
export function useProposal(boardType: string | null, onLogged: (type: string) => void) {
  const draft = createDraft()
  const proposal = reactive({
    addNewWishlistItem: false,
    Title: '',
    selectProposalType: !boardType,
    type: boardType ?? '',
    surveyIDLong: undefined as string | undefined,
    /** Answers that the server has, though not yet as a proposal: they can be sent again. */
    answered: undefined as { type: string; submissionID: string } | undefined,
    isSending: false,
    /** The title has been touched, or a save attempted. */
    checksTitle: false,
    addErrorMsg: '',
    /** Changes when the survey is to start anew. */
    round: 0,

    /** The types that came with the list. */
    offer(types: WishlistType[]) {
      if (boardType && types.length === 1) proposal.surveyIDLong = types[0]!.ExternalSurveyIDLong
    },
    setType({ Type, ExternalSurveyIDLong }: WishlistType) {
      Object.assign(proposal, { type: Type, surveyIDLong: ExternalSurveyIDLong, selectProposalType: false })
    },
    onCompleted(submissionID: string) {
      proposal.answered = { type: proposal.type, submissionID }
      startOver()
      void NewItemSave()
    },
    NewItemSave,
    cancelNewItem,
  })
  return proposal

  function startOver() {
    proposal.round++
    if (!boardType) Object.assign(proposal, { type: '', surveyIDLong: undefined, selectProposalType: true })
  }

  async function NewItemSave() {
    const title = proposal.Title.trim()
    const { answered } = proposal
    proposal.checksTitle = true
    if (!title || !answered || proposal.isSending) return
    Object.assign(proposal, { isSending: true, addErrorMsg: '' })
    const sending = { message: 'Submitting your proposal..', mask: '#Wishlists', quiet: true, onFailure: false } as const
    const reply = await maskedCall(
      'Wishlist\\ProposeWishlistItem',
      { title, ...answered },
      { ...sending, draft, changes: ['proposalsChanged'] },
    )
    proposal.isSending = false
    if (reply?.success) {
      cancelNewItem(true)
      onLogged(answered.type)
    } else {
      // Back may have closed the form meanwhile, and the proposal would pass for sent.
      Object.assign(proposal, { addNewWishlistItem: true, addErrorMsg: reply ? reply.message || notTaken : unanswered() })
    }
  }

  function cancelNewItem(empties: boolean) {
    proposal.addNewWishlistItem = false
    startOver()
    if (!empties) return
    Object.assign(proposal, { Title: '', answered: undefined, checksTitle: false })
    draft.renew()
  }
}
