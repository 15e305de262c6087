/*
 * Shows the board of requests and lets members search, vote and propose. Everything that changes
 * the list goes through `getWishlistItems`, which asks the server, fills the grid and gives the
 * proposal form its types. Requests may overlap, so a run number and the noted context decide
 * whether a reply still matters. Votes and proposals report through the message boxes and then
 * load the list again.
 */
import { onScopeDispose, reactive } from 'vue'
import type { WishlistItem } from '#contract/Wishlist'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { asMarkup } from '#app/Services/UIKit/asText'
import { unanswered } from '#app/Services/UIKit/maskedCall'
import { useSearchAsTyped } from '#app/Services/UIKit/searchAsTyped'
import { titleCase } from '#app/Utility/texts'
import { on } from '#framework/events'
import { useReturn } from '#framework/lifetime'
import { stateParams } from '#framework/screens'
import { createWishlistGrid } from './grid'
import { useProposal } from './proposal'

const voted = 'Vote added successfully! You have also been subscribed to future updates on this feature.'
const withdrawn = 'Vote removed. You have also been unsubscribed to future updates on this feature.'

/** What members have asked for, of one type or of all, with their votes. */
export default function WishlistCtrl() {
  const type = stateParams<{ type: string }>().type || null
  const WishlistGrid = createWishlistGrid()
  // Ids of requests with a vote under way.
  const voting = new Set<number>()
  const isReturning = useReturn()
  /** What the list answers; the field may hold more by now. */
  let searched: string | null | undefined
  // Number of the newest list request; a reply to an older one is dropped.
  let latest = 0
  // The last error that the list itself put up, kept so that a later success clears that one and
  // no other.
  let listFailure = ''

  // The callback uses `screen`, which is created only below, so it must not run during this call.
  const proposal = useProposal(type, (sentType) => {
    successMessage(`Your ${asMarkup(sentType)} request has been logged! The team will review it soon!`)
    screen.searchText = ''
    void wishlistGridRefresh()
  })
  const screen = reactive({
    title: type ? titleCase(type) : 'Feature',
    WishlistGrid,
    proposal,
    searchText: '',
    /** Whether the list has ever come. */
    list: 'awaited' as 'awaited' | 'shown' | 'failed',
    /** The message boxes, as markup. */
    vm: { updateSuccessMsg: '', updateErrorMsg: '' },
    searchGrid: useSearchAsTyped(500, (text) => void getWishlistItems(text)),
    wishlistGridRefresh,
    doUpvote,
    closeProposal() {
      proposal.cancelNewItem(false)
      screen.vm.updateSuccessMsg = ''
    },
  })

  // Asks again for what the list last searched, not for a text still being typed.
  onContext(() => void getWishlistItems(searched))
  on('requestsChanged', () => void getWishlistItems(searched))
  // Outdates a request under way, so that its reply changes nothing after the screen is gone.
  onScopeDispose(() => latest++)
  return screen

  function wishlistGridRefresh(): Promise<void> {
    return getWishlistItems(screen.searchText || null)
  }

  async function getWishlistItems(searchText: typeof searched) {
    const run = ++latest
    const lasts = noteContext()
    // On a return to a list already shown, the old rows stay without a loading sign, and a failure
    // goes unmentioned.
    const quietly = isReturning() && screen.list === 'shown'
    searched = searchText
    // Back to waiting, so that a retry that fails is marked as failed again. A list that was once
    // shown stays shown through later failures.
    if (screen.list === 'failed') screen.list = 'awaited'
    if (!quietly) WishlistGrid.showLoading(true)
    const reply = await requestAside('Wishlist\\GetWishlistItems', { type, searchText })
    WishlistGrid.showLoading(false)
    // With "a" and then "ab" searched, runs 1 and 2 are out; if the reply to 1 comes last, 1 is
    // not 2 and the rows of "ab" stay.
    if (run !== latest || !lasts()) return
    if (!reply?.success || !reply.payload) {
      if (quietly) return
      if (screen.list === 'awaited') screen.list = 'failed'
      return errorMessage((listFailure = reply?.message || 'Something went wrong! Please try again later'))
    }
    if (screen.vm.updateErrorMsg === listFailure) screen.vm.updateErrorMsg = ''
    screen.list = 'shown'
    WishlistGrid.setRows(reply.payload.WishlistItems)
    proposal.offer(reply.payload.WishlistTypes)
  }

  async function doUpvote({ WishlistItemID }: WishlistItem, VoteValue: 0 | 1) {
    // Ignores a second click until the first vote has been answered.
    if (voting.has(WishlistItemID)) return
    voting.add(WishlistItemID)
    const lasts = noteContext()
    // The subscription follows the vote: 1 also subscribes, 0 also unsubscribes.
    const reply = await requestAside('Wishlist\\UpvoteWishlistItem', { WishlistItemID, IsSubscribed: VoteValue, VoteValue })
    if (!lasts()) return
    if (reply?.success) successMessage(VoteValue ? voted : withdrawn)
    else errorMessage(reply ? reply.message : unanswered())
    // The vote is released only after the reload, so the next click acts on fresh totals.
    await wishlistGridRefresh()
    voting.delete(WishlistItemID)
  }

  function successMessage(text: string) {
    // Replaces both texts at once, so that a success and an error never stand together.
    screen.vm = { updateSuccessMsg: text, updateErrorMsg: '' }
  }

  function errorMessage(text?: string) {
    screen.vm = { updateSuccessMsg: '', updateErrorMsg: text || 'Something went wrong. Please refresh and try again.' }
  }
}
