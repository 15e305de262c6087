import { reactive } from 'vue'
import type { BiometricType } from '#contract/Biometrics'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { uniqueBy } from '#app/Utility/lists'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** The ways to record biometrics: by a signed form, or one group of values by hand. */
export default function AddBiometricCtrl() {
  const types = useLoad('AddActivity\\AvailableBiometricTypes', {
    errorScreen: true,
    cacheSeconds: 600,
    show: (all = []) => void (screen.availableTypes = all),
  })
  const screen = reactive({
    availableTypes: undefined as BiometricType[] | undefined,
    types,

    /** The first type of each group. */
    get groups(): BiometricType[] {
      return uniqueBy(screen.availableTypes?.filter((type) => type.DisplayGroup) ?? [], (type) => type.DisplayGroup)
    },

    BiometricGroupSelect: (group: string) => void navigation.go('app.addbiometricselfreport', { group }),
    downloadBiometricForm,
  })
  onContext(types.load)
  return screen
}

async function downloadBiometricForm() {
  const { IsRegistered, EligibleAndActive, FeatureSet, EncryptedEmployeeID = '' } = root.RootData?.Individual ?? {}
  const isAllowed =
    root.ShowKestrovaAdminTools || (IsRegistered && EligibleAndActive && FeatureSet?.AllowHealthcard && FeatureSet.AllowBiometrics)
  if (!isAllowed) return service('UI').ShowAlert('You do not have permission to use this functionality.')
  const params = { employeeIDLong: EncryptedEmployeeID, all: true, filename: 'biometric_form.pdf', outputformat: 'pdf' }
  await service('UI').masked(() => service('UnifyAPI').RequestDownload('AddActivity\\GetBiometricFormTemplate', params))
}
