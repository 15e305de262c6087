import type { ActivityType, IPAT } from '#contract/AddActivity'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation, type Params } from '#framework/navigation'
import { root } from '#framework/root'
import { reportableBaseUnits, type ReportableBaseUnit } from './reportableBaseUnits'

/** A plan entry with its activity type. */
export interface TypedIPAT extends IPAT {
  ActivityType?: ActivityType
}

/** What the screens share that report an activity or check in. */
export interface AddActivityCommon {
  /** The entries of the type that the screen is for. For a type without any the dashboard opens, and nothing comes back. */
  FilterIPATsForState(ipats: IPAT[], state: { params: Params }): TypedIPAT[] | undefined
  /** One row of input for each entry; the places of an attendance row come later. */
  GetReportableBaseUnits(ipats: TypedIPAT[]): ReportableBaseUnit[]
  ClearCachesAndRefreshBadgesAfterAddingActivity(): void
}

declare module '#framework/modules' {
  interface Services {
    AddActivityCommon: AddActivityCommon
  }
}

declare module '#framework/events' {
  interface Events {
    /** A recorded activity has come or gone. */
    activitiesChanged: []
  }
}

export const addActivityCommon: AddActivityCommon = {
  FilterIPATsForState(ipats, { params: { activitytypeid } }) {
    const asked = String(activitytypeid ?? '')
    const types = root.RootData?.ActivityTypes ?? []
    const found = ipats
      .filter(({ ActivityTypeID }) => String(ActivityTypeID) === asked)
      .map((ipat) => ({ ...ipat, ActivityType: types.find((type) => type.ActivityTypeID === ipat.ActivityTypeID) }))
    if (found.length || !asked) return found
    service('UI').ShowAlert('This activity is not part of your program.')
    void navigation.go('app.dashboard', {}, { reload: true, replace: true })
  },

  GetReportableBaseUnits: reportableBaseUnits,

  ClearCachesAndRefreshBadgesAfterAddingActivity() {
    root.RefreshBadgeCounts?.()
    broadcast('activitiesChanged')
  },
}
