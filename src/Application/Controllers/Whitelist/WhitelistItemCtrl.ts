/*
 * Drives the editor of one place, opened from the list or from the review of a check-in.
 * `useEditor` loads and stores the record, and `toServer` checks it before it is sent. Coming from
 * a review, `saveAndAssociate` also credits the check-in at the stored place. Staff can merge a
 * duplicate into the place as well.
 */
import { computed, reactive } from 'vue'
import { useActiveWorkload } from '#app/Controllers/Console/workload'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { fieldsOf, type Address } from '#app/Directives/WorkstationMap/address'
import type { MapControl } from '#app/Directives/WorkstationMap/control'
import { NotSaved } from '#app/Services/Forms/steps'
import { asText } from '#app/Services/UIKit/asText'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { cornersOf, outlineOf, type LatLng } from '#contract/Places'
import { isReserved, neededOfPlace, type WhitelistItem } from '#contract/Whitelist'
import { stateParams } from '#framework/screens'
import { associate, type FromReview } from './association'

export default function WhitelistItemCtrl() {
  const fromReview = stateParams<FromReview>()
  const { startsWith, associateWithManualActivity } = fromReview
  // The time spent counts towards the queue that the visit came from.
  const work = useActiveWorkload(associateWithManualActivity ? 'manual_activities' : 'whitelist')

  const editor = useEditor('ActivityWhitelist', {
    blank: () => ({ Active: true, ...startsWith }),
    toServer,
    changes: ['discountsChanged'],
    // During a review the work isn't counted here, because `saveAndAssociate` counts it after the
    // check-in has been credited.
    onSaved: () => associateWithManualActivity || work.count(),
  })
  const place = () => editor.form.record!

  const screen = reactive({
    editor,
    associateWithManualActivity,
    mapCtrl: {} as MapControl,
    SubmitAttempted: false,
    isMerging: false,
    polygon: computed(() => cornersOf(editor.form.record?.TextBoundingBox)),

    // Gives false until the first attempt to save, so that an untouched form shows no complaints.
    // A text of blanks alone counts as missing.
    lacks: (field: (typeof neededOfPlace)[number]): string | false => screen.SubmitAttempted && !place()[field]?.trim() && 'Required.',
    setAddressFromPlace: (address: Address) => void Object.assign(place(), fieldsOf(address)),
    onPolygonComplete: (polygon: LatLng[]) => void (place().TextBoundingBox = outlineOf(polygon)),
    saveAndAssociate,
    onMergeDelete,
  })
  return screen

  function toServer(edited: WhitelistItem): WhitelistItem {
    // Must come before the check below: until it is set, `lacks` finds nothing missing and an
    // incomplete place would pass.
    screen.SubmitAttempted = true
    if (neededOfPlace.some(screen.lacks)) throw new NotSaved('A place needs its title and its whole address.')
    // The flag survives only on a place that `isReserved` accepts; on others true is sent as
    // false, and so is a missing flag.
    return { ...edited, IgnoreGreylist: !!edited.IgnoreGreylist && isReserved(edited) }
  }

  /** A new place is under its key by the second step, so that another try saves no second one. */
  async function saveAndAssociate() {
    // Nothing is credited unless the save gave a record. If crediting fails, the place stays saved
    // and the work uncounted.
    const stored = await editor.onSave()
    if (stored && (await associate(stored, fromReview, work.seconds()))) work.count()
  }

  async function onMergeDelete(dupWhitelistID: number) {
    screen.isMerging = true
    try {
      // Fetches the duplicate first, so that the question can name what will be deleted.
      const reply = await maskedCall('Workstation\\GetActivityWhitelist', { id: dupWhitelistID }, { onFailure: notLoaded })
      if (!reply?.success) return
      const { Title, Address, City } = reply.payload!
      const question = `Delete ${asText(`${Title}, ${Address}, ${City}`)}? Its check-ins, QR codes and discount locations move to this place.`
      let isMerged = false
      const ids = { id: place().ActivityWhitelistID, dupWhitelistID }
      await editor.remove(question, 'Workstation\\MergeActivityWhitelist', ids, () => (isMerged = true))
      // Also without a reply, since it may have been done.
      await editor.load.refresh()
      // Set only if the removal called back, so a cancelled or failed merge announces nothing.
      if (isMerged) editor.form.messagegood = `${Title} has been merged into this place.`
    } finally {
      // Runs on the early return and after an error too, so that the screen doesn't stay in its
      // merging state.
      screen.isMerging = false
    }
  }
}
