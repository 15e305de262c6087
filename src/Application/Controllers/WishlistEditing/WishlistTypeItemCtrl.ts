/*
 * Edits one request type in the shared editor, which complains of a blank name; after a save the
 * menu is fetched again, as its data names the types.
 */
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { menuKey } from '#app/Services/Portal/context'
import { service } from '#framework/modules'

export default function WishlistTypeItemCtrl() {
  return useEditor('WishlistType', {
    complaint: ({ Type }) => !Type?.trim() && 'A type needs a name.',
    changes: ['requestsChanged'],
    confirmation: () => 'The type has been saved. Each survey is saved by its own button.',
    // The root data names the types.
    onSaved: () => void service('Menu').get(menuKey()),
  })
}
