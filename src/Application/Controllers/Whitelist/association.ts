import { openItem, openNextCase } from '#app/Controllers/Workstation/places'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import type { ManualActivity } from '#contract/ManualActivities'
import type { WhitelistItem } from '#contract/Whitelist'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'

/** What the review of a check-in hands to one visit of the editor of places. */
export interface FromReview {
  startsWith?: Partial<WhitelistItem>
  associateWithManualActivity?: ManualActivity
  /** The review was under auto-progress, and goes on with its next case. */
  reviewProgresses?: boolean
}

/** Credits the check-in at a place that has just been saved, and returns to the review. Gives whether it is credited. */
export async function associate({ ActivityWhitelistID, Active }: WhitelistItem, from: FromReview, TimeTaken: number) {
  const id = from.associateWithManualActivity!.ManualActivityID
  function notCredited(why: string) {
    service('UI').ShowAlert(`The place is saved. ${why}`)
    return false
  }
  if (!Active) return notCredited('The check-in was not credited, because the place is not active.')
  const { path } = navigation.current
  const reply = await maskedCall(
    'Workstation\\AcceptManualActivity',
    { id, ActivityWhitelistID, TimeTaken },
    { changes: ['workstationChanged', 'activitiesChanged'], quiet: true, onFailure: false },
  )
  if (!reply?.success && (await isCreditedAt(ActivityWhitelistID, id))) return leave()
  if (!reply) return notCredited(unanswered('Please press "Save & Associate" again to credit the check-in.'))
  if (!reply.success) return notCredited(reply.message ?? '')
  return leave()

  async function leave() {
    if (navigation.current.path === path)
      await (from.reviewProgresses ? openNextCase('manual_activities.activity') : openItem('manual_activities.activity', id))
    return true
  }
}

/** An earlier try may have done it, or this one, whose reply was lost. */
async function isCreditedAt(ActivityWhitelistID: number, id: number) {
  const stored = (await maskedCall('Workstation\\GetManualActivity', { id }, { quiet: true, onFailure: false }))?.payload
  return !!stored?.Approved && stored.CreditedEmployeeActivity?.ActivityWhitelist?.ActivityWhitelistID === ActivityWhitelistID
}
