import { reactive, ref, shallowRef } from 'vue'
import { openItem, useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { askChoices } from '#app/Directives/Pickers/choices'
import { asKey } from '#app/Services/Grid/columnKinds'
import type { DataSource } from '#app/Services/Grid/Grid/DataSource'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { asText } from '#app/Services/UIKit/asText'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { isWholeRequest, type FoundRequest, type WishlistItemRecord, type WishlistProposal } from '#contract/WishlistEditing'
import { stateParams } from '#framework/screens'

export default function WishlistItemItemCtrl() {
  const { forProposal } = stateParams<{ forProposal: Partial<WishlistItemRecord> }>()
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
    changes: ['requestsChanged', 'proposalsChanged'],
  })
  const title = () => asText(editor.form.loaded!.Title)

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
    untiedSubmission.value = reply ? undefined : submissionID
    if (reply?.success) await editor.load.refresh()
  }

  function mergeWishlistItem() {
    const { WishlistItemID: intoID, Title } = selectedMergeItem.value!
    const question = `Merge "${title()}" into "${asText(Title)}"? Its proposals, comments and votes move there.`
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
    wishlistItemSearch: async (searchText: string) =>
      (await askChoices('Pickers\\WishlistItems', { searchText }))?.filter((each) => each.WishlistItemID !== id),
    deleteWishlistItem: () =>
      editor.remove(`Delete "${title()}" with its votes and comments? Its proposals will wait again.`, 'Workstation\\DeleteWishlistItem', {
        id,
      }),
  })
}
