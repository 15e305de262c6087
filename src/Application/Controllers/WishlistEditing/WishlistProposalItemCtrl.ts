import { reactive, shallowRef } from 'vue'
import { openItem, useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { asKey } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import type { FoundRequest } from '#contract/WishlistEditing'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

export default function WishlistProposalItemCtrl() {
  const chosen = shallowRef<FoundRequest>()
  const { state } = useItemPlace()
  let startsItem = false

  const editor = useEditor('WishlistProposal', {
    blank: () => ({ EmployeeID: root.RootData?.RealIndividual?.EmployeeID, Answers: [], Notes: '' }),
    toServer: (proposal) => ({ ...proposal, WishlistItemID: startsItem ? undefined : chosen.value?.WishlistItemID }),
    changes: ['proposalsChanged'],
    // Or the next save would attach it again, over what a colleague may have done since.
    onSaved: clearChoice,
  })

  const wishlistItemGrid = readonlyGrid(
    'CRUD\\WishlistItems',
    [
      { field: 'WishlistItemID', headerName: 'ID', ...asKey },
      { field: 'Title', minWidth: 190 },
      { field: 'Type', minWidth: 110 },
    ],
    { rowSelection: 'single', onSelectionChanged: ({ rows }) => (chosen.value = rows[0]) },
  )

  function clearChoice() {
    wishlistItemGrid.api?.clearTicks()
  }

  /** The proposal is attached only when that item is saved. */
  async function newWishlistItem() {
    startsItem = true
    const stored = await editor.onSave().finally(() => (startsItem = false))
    // A new proposal has moved to its own address by now; somebody who has left stays where they are.
    if (!stored || navigation.current.name !== state) return
    const { WishlistProposalID, Title, WishlistTypeID, Status } = stored
    if (Status === 'Withdrawn') service('UI').ShowAlert('The member has withdrawn this proposal.')
    else await openItem('wishlist_items.item', 'new', { forProposal: { WishlistProposalID, Title, WishlistTypeID } })
  }

  function rejectInvalid() {
    if (editor.isNew) return service('UI').ShowAlert('This proposal is not saved yet, so "Cancel" is all it takes.')
    const { WishlistProposalID: id, Notes } = editor.form.record!
    return editor.remove('Reject this proposal as invalid? It will join no item.', 'Workstation\\RejectWishlistProposal', { id, Notes })
  }

  return reactive({ editor, wishlistItemGrid, chosen, clearChoice, newWishlistItem, rejectInvalid })
}
