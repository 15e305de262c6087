import { reactive } from 'vue'
import { entriesLeft } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import type { Biometric } from '#contract/Biometrics'
import type { HealthTags } from '#contract/MyHealth'
import type { ExplainedIPAT } from '#contract/Plan'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

export type MyHealthScreen = ReturnType<typeof MyHealthCtrl>

/** What pays in the health program, the assessments with what they say, and the biometrics. */
export default function MyHealthCtrl() {
  const { tab } = stateParams<{ tab: string }>()
  const openTab = () => Object.keys(screen.tablist)[screen.active]
  const tabLeft = entriesLeft(openTab)
  const biometrics: Load = useLoad('Biometrics\\GetEmployeeBiometrics', {
    show: (reply) => (screen.biometricGroups = reply?.BiometricsGrouped ?? {}),
  })
  const tags: Load = useLoad('MyHealth\\GetHealthTags', {
    show: (reply) => (screen.healthTags = reply?.hasHRAs ? reply.HealthTags : undefined),
  })

  const screen = reactive({
    /** The tabs have been chosen, which they can be once the member is known. */
    isSetUp: false,
    active: 0,
    tablist: {
      overview: { index: 0, dynamic: true, show: () => !!root.RootData?.Individual?.FeatureSet?.HasCompleteHealth },
      assessments: { index: 1 },
      biometrics: { index: 2 },
    } as TabScreen['tablist'],
    biometrics,
    tags,
    /** Nothing until the first reply. */
    biometricGroups: undefined as Record<string, Record<string, Biometric>> | undefined,
    /** Nothing for a member without results. */
    healthTags: undefined as HealthTags['HealthTags'] | undefined,
    doRouting,
  })

  onContext(() => {
    service('UITabs').setTabs(screen, screen.isSetUp ? openTab() : (tabLeft ?? tab))
    screen.isSetUp = true
    void biometrics.load()
    void tags.load()
  })
  return screen
}

/** Leads to where an activity is done or reported. */
function doRouting({ AllowDocUploadActivity, AllowSystemReportedActivity, ActivityTypeID: activitytypeid }: ExplainedIPAT) {
  if (AllowDocUploadActivity) return navigation.go('app.addactivitydocupload', { activitytypeid })
  if (AllowSystemReportedActivity) return navigation.go('app.myhealth', { tab: 'assessments' }, { reload: true })
  return navigation.go('app.addactivitymethod', { activitytypeid })
}
