import { reactive, shallowRef } from 'vue'
import { openItem, useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { NotSaved, readStep } from '#app/Services/Forms/steps'
import { asKey } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import type { FoundRequest, WishlistProposal } from '#contract/WishlistEditing'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { decidedSince } from './decisions'

export default function WishlistProposalItemCtrl() {
  const chosen = shallowRef<FoundRequest>()
  const { state } = useItemPlace()
  let startsItem = false

  const editor = useEditor('WishlistProposal', {
    blank: () => ({ EmployeeID: root.RootData?.RealIndividual?.EmployeeID, Answers: [], Notes: '' }),
    toServer(proposal, stored) {
      const WishlistItemID = startsItem ? undefined : chosen.value?.WishlistItemID
      // After a lost reply it may be attached there already.
      if (startsItem || (WishlistItemID && WishlistItemID !== stored.WishlistItemID)) heedDecision(stored)
      return { ...proposal, WishlistItemID }
    },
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

  /** Ends a step that would undo a decision which didn't show here. From now on it does. */
  function heedDecision(stored: WishlistProposal) {
    const why = decidedSince(editor.form.loaded!, stored)
    if (!why) return
    editor.form.receive(stored)
    throw new NotSaved(why)
  }

  function clearChoice() {
    wishlistItemGrid.api?.clearTicks()
  }

  /** The proposal is attached only when that item is saved. */
  async function newWishlistItem() {
    startsItem = true
    const stored = await editor.onSave().finally(() => (startsItem = false))
    // A new proposal has moved to its own address by now; somebody who has left stays where they are.
    if (!stored || navigation.current.name !== state) return
    const { WishlistProposalID, Title, WishlistTypeID, Status, WishlistItemID } = stored
    if (Status === 'Withdrawn') service('UI').ShowAlert('The member has withdrawn this proposal.')
    else
      await openItem('wishlist_items.item', 'new', {
        forProposal: { WishlistProposalID, Title, WishlistTypeID },
        decision: { Status, WishlistItemID },
      })
  }

  function rejectInvalid() {
    if (editor.isNew) return service('UI').ShowAlert('This proposal is not saved yet, so "Cancel" is all it takes.')
    const { WishlistProposalID: id } = editor.form.record!
    return editor.remove('Reject this proposal as invalid? It will join no item.', 'Workstation\\RejectWishlistProposal', async () => {
      const stored = await readStep('Workstation\\GetWishlistProposal', { id })
      if (stored.Status !== 'Rejected') heedDecision(stored)
      editor.form.receive(stored)
      return { id, Notes: editor.form.record!.Notes }
    })
  }

  return reactive({ editor, wishlistItemGrid, chosen, clearChoice, newWishlistItem, rejectInvalid })
}
