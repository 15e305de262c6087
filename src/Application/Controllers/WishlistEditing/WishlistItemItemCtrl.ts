/*
 * Edits one request of the board, or starts a new one from a proposal that the visit's parameters
 * bring. Saving runs through `useEditor`, and where a proposal is involved `toServer` first reads
 * it again, so that a colleague's decision can stop the save. Beside the form the controller lists
 * the request's proposals, hands over a completed survey, and merges or deletes the request.
 */
import { reactive, ref, shallowRef } from 'vue'
import { openItem, useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { askChoices } from '#app/Directives/Pickers/choices'
import { NotSaved, readStep } from '#app/Services/Forms/steps'
import { asKey } from '#app/Services/Grid/columnKinds'
import type { DataSource } from '#app/Services/Grid/Grid/DataSource'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { asText } from '#app/Services/UIKit/asText'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { isWholeRequest, type FoundRequest, type WishlistItemRecord, type WishlistProposal } from '#contract/WishlistEditing'
import { stateParams } from '#framework/screens'
import { decidedSince, type Decision } from './decisions'

export default function WishlistItemItemCtrl() {
  const { forProposal, decision } = stateParams<{ forProposal: Partial<WishlistItemRecord>; decision: Decision }>()
  let knownDecision = decision
  let triedTitle = ''
  // A new request has "new" in its address, which makes this NaN; no proposal grid is made then.
  const id = Number(useItemPlace().id)
  const editing = ref(false)
  /** Answers that the server has, though not yet for this item: they can be sent again. */
  const untiedSubmission = ref<string>()
  const wishlistProposal = shallowRef<WishlistProposal>()
  const showMergeSearch = ref(false)
  const selectedMergeItem = shallowRef<FoundRequest | null>()

  const editor = useEditor('WishlistItem', {
    blank: () => ({ InternalAnswers: [], ...forProposal }),
    complaint: (request) => !isWholeRequest(request) && 'A request needs a title, a type and a status, and a rejected one its reason.',
    async toServer(request) {
      if (request.WishlistProposalID) await heedDecision(request.WishlistProposalID)
      // Set after the check above, which therefore compares with the title of the attempt before.
      // If the reply to saving "Bike racks" was lost, the next save finds the proposal attached to
      // "Bike racks" and goes on.
      triedTitle = request.Title
      return request
    },
    changes: ['requestsChanged', 'proposalsChanged'],
  })
  const title = () => asText(editor.form.loaded!.Title)

  /** Ends a save that would undo a colleague's decision about the proposal, once. */
  async function heedDecision(proposalID: number) {
    const stored = await readStep('Workstation\\GetWishlistProposal', { id: proposalID })
    const why = decidedSince(knownDecision!, stored)
    // Must come before the throw. If it was known as rejected and is now attached elsewhere, the
    // first save stops; the second finds both states equal and passes.
    knownDecision = stored
    // After a lost reply it may be attached to this very request.
    if (why && stored.ItemTitle !== triedTitle) throw new NotSaved(why)
  }

  function proposalGrid() {
    const grid = readonlyGrid(
      'CRUD\\WishlistProposals',
      [
        { field: 'WishlistProposalID', headerName: 'ID', ...asKey },
        { field: 'Title', minWidth: 160 },
        { field: 'EmployeeName', headerName: 'Member', minWidth: 130 },
      ],
      {
        rowSelection: 'single',
        noRowsMessage: 'No proposals to show.',
        onSelectionChanged: ({ rows }) => (wishlistProposal.value = rows[0]),
      },
    )
    ;(grid.datasource as DataSource).forcedFilters = [{ property: 'WishlistItemID', value: id, type: 'equals' }]
    return grid
  }

  async function onCompletedCallback(submissionID: string) {
    editing.value = false
    const reply = await maskedCall('Workstation\\AnswerWishlistItem', { id, submissionID })
    // Kept only if no reply came. A refusal is a reply too and clears it.
    untiedSubmission.value = reply ? undefined : submissionID
    if (reply?.success) await editor.load.refresh()
  }

  function mergeWishlistItem() {
    // Needs a chosen request, so this may run only once `selectedMergeItem` is set.
    const { WishlistItemID: intoID, Title } = selectedMergeItem.value!
    const question = `Merge "${title()}" into "${asText(Title)}"? Its proposals, comments and votes move there.`
    // This request is gone after the merge, so the target's screen replaces it in the history.
    return editor.remove(question, 'Workstation\\MergeWishlistItem', { id, intoID }, (options) =>
      openItem('wishlist_items.item', intoID, {}, { replace: true, ...options }),
    )
  }

  return reactive({
    editor,
    editing,
    untiedSubmission,
    wishlistProposalGrid: editor.isNew ? undefined : proposalGrid(),
    wishlistProposal,
    showMergeSearch,
    selectedMergeItem,
    onCompletedCallback,
    mergeWishlistItem,
    toggleEdit: () => void (editing.value = !editing.value),
    toggleMergeSearch() {
      showMergeSearch.value = !showMergeSearch.value
      selectedMergeItem.value = null
    },
    async wishlistItemSearch(searchText: string) {
      const found = await askChoices('Pickers\\WishlistItems', { searchText })
      // A string is passed on untouched. From a list the request itself is dropped, as it can't be
      // merged into itself.
      return typeof found === 'string' ? found : found.filter((each) => each.WishlistItemID !== id)
    },
    deleteWishlistItem: () =>
      editor.remove(`Delete "${title()}" with its votes and comments? Its proposals will wait again.`, 'Workstation\\DeleteWishlistItem', {
        id,
      }),
  })
}
