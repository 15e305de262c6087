import type { IPAT } from '#contract/AddActivity'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { isState } from '#framework/states'

/** What a member may choose to report. The phone lists every type; the console shows hidden ones to staff alone, after all others. */
export function offerOf(uniqueIPATs: IPAT[]) {
  const { AllowHealthcard, AllowBiometrics } = root.RootData?.Individual?.FeatureSet ?? {}
  const hidden = (value: boolean) => uniqueIPATs.filter((ipat) => ipat.HideFromAddActivity === value)
  return {
    biometrics: !!(AllowHealthcard && AllowBiometrics) && isState('app.addbiometric'),
    types: Environment.purpose === 'mobile' ? uniqueIPATs : [...hidden(false), ...(root.ShowKestrovaAdminTools ? hidden(true) : [])],
  }
}

export function ActivitySelect(activity: number | 'biometrics') {
  if (activity === 'biometrics') void navigation.go('app.addbiometric')
  else void navigation.go('app.addactivitymethod', { activitytypeid: activity })
}
