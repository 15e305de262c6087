/*
 * Lists the wishlist types with the number of items that use each, and lets them be renamed but
 * not added. A name has to pass `complaint` before the save and is trimmed after it.
 */
import { linkedTypes, type WishlistTypeRecord } from '#contract/WishlistEditing'
import { isAlike } from '../accounts/entrances'
import { wishlistItems, wishlistTypes } from '../data/wishlist'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { editor } from '../workstation/editor'

function complaint({ WishlistTypeID, Type }: WishlistTypeRecord) {
  // The stored record still has the old name, against which the edit is compared.
  const before = wishlistTypes.find(WishlistTypeID)
  if (!before) return 'Types can be edited, but not added.'
  // Comes before the check of linked types, so that one of them can be saved unchanged.
  if (Type === before.Type) return undefined
  if (linkedTypes.includes(before.Type)) return `The type "${before.Type}" keeps its name, since links lead to it.`
  // Leaving out `before` lets a type take a name that is alike to its own old one.
  if (!Type?.trim() || wishlistTypes.current.some((each) => each !== before && isAlike(each.Type, Type)))
    return 'A type needs a name of its own.'
}

export const answers: Answers = {
  ...table('CRUD\\WishlistTypes', {
    stored: wishlistTypes,
    columns: { WishlistTypeID: 'key', Type: 'text', Requests: 'shown' },
    derived: ({ WishlistTypeID }) => ({ Requests: wishlistItems.current.filter((each) => each.WishlistTypeID === WishlistTypeID).length }),
    mayRead: isStaff,
  }),

  ...editor('WishlistType', {
    stored: wishlistTypes,
    fields: ['Type'],
    blank: () => ({}),
    complaint,
    afterSave: (type) => void (type.Type = type.Type.trim()),
  }),
}
