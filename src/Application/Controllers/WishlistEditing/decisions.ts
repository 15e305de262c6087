import { asText } from '#app/Services/UIKit/asText'
import type { WishlistProposal } from '#contract/WishlistEditing'

export type Decision = Pick<WishlistProposal, 'Status' | 'WishlistItemID' | 'ItemTitle'>

/** Why a screen that knows an older state of a proposal must not decide about it yet: somebody else has. */
export function decidedSince(known: Decision, { Status, WishlistItemID, ItemTitle = '' }: Decision) {
  if (Status === known.Status && WishlistItemID === known.WishlistItemID) return undefined
  const what = Status === 'Attached' ? `attached to “${asText(ItemTitle)}”` : Status === 'Rejected' && 'rejected as invalid'
  return what && `Meanwhile this proposal has been ${what}. Nothing was changed: if you still decide otherwise, please do it again.`
}
