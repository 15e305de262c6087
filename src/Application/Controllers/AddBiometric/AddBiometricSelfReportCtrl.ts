import { reactive, watch } from 'vue'
import type { BiometricType } from '#contract/Biometrics'
import { isSame } from '#app/Services/Forms/changes'
import { entriesLeft } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { serverDay } from '#framework/dates'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { entryOf, excessIn, reported, screeningDateError, type BiometricEntry } from './entry'

interface Entries {
  biometrics: BiometricEntry[]
  ScreeningDate: Date | null
}

/** The values of one group, measured on one day. */
export default function AddBiometricSelfReportCtrl() {
  const { group = '' } = stateParams<{ group: string }>()
  const isInView = useInView()
  const draft = createDraft()
  const underWay = useUnderWay<Entries>(`biometrics of ${group}`, draft)
  const before = entriesLeft((): Entries | undefined => (sending || isUntouched() ? undefined : entered()))
  const types = useLoad('AddActivity\\AvailableBiometricTypes', { cacheSeconds: 600, quiet: true, show })
  const screen = reactive({
    group,
    biometrics: before?.biometrics ?? [],
    ScreeningDate: before?.ScreeningDate ?? null,
    selfReportErrorMsg: '',
    /** Until the member first sends, a value may still lack its point. */
    tried: false,
    types,
    underWay,

    get isValid(): boolean {
      return !!screen.ScreeningDate && !screen.selfReportErrorMsg && !screen.biometrics.some((entry) => entry.Refusal)
    },

    faultOf: (entry: BiometricEntry): string | undefined => (screen.tried ? excessIn(entry) : undefined),
    load,
    validate,
    addBiometrics,
    back: () => void navigation.go('app.addbiometric', {}, { reload: true }),
  })
  let sending = false

  onContext(load)
  watch(() => screen.ScreeningDate, validate)
  underWay.takeOver((entries) => {
    const hasRoom = !sending && (isUntouched() || isSame(entered(), entries))
    if (hasRoom) Object.assign(screen, entries)
    return hasRoom
  })
  return screen

  function isUntouched(): boolean {
    return !screen.ScreeningDate && !reported(screen.biometrics).length
  }

  function entered(): Entries {
    return { biometrics: screen.biometrics.map((entry) => ({ ...entry, Refusal: undefined })), ScreeningDate: screen.ScreeningDate }
  }

  async function load() {
    await types.load()
    if (types.failed && !types.loading && isInView())
      service('UI').ShowAlert(types.message || 'Sorry, there was a problem retrieving the biometric types.')
  }

  function show(all: BiometricType[] = []) {
    // Loaded again, the form keeps what has been entered.
    const entered = (type: BiometricType) => screen.biometrics.find((each) => each.BiometricTypeID === type.BiometricTypeID)
    screen.biometrics = all
      .filter((type) => (type.DisplayGroup ?? '') === group)
      .map((type) => entered(type) ?? entryOf(type, root.RootData?.BaseUnits))
    if (group && !screen.biometrics.length) void navigation.go('app.dashboard', {}, { reload: true, replace: true })
  }

  function validate() {
    screen.selfReportErrorMsg = screen.ScreeningDate
      ? screeningDateError(screen.ScreeningDate, root.RootData?.Individual?.EligibilityStart)
      : ''
    return !screen.selfReportErrorMsg
  }

  async function addBiometrics() {
    screen.tried = true
    if (sending || underWay.isOn || !validate() || !screen.isValid || screen.biometrics.some(excessIn)) return
    sending = true
    const lasts = noteContext()
    const ends = underWay.begin()
    const report = { biometrics: reported(screen.biometrics), whenOccur: serverDay(screen.ScreeningDate) }
    const reply = await maskedCall('AddActivity\\AddReportBiometric', report, {
      message: 'Reporting your Biometrics...',
      refusal: 'There was a problem recording your biometric.',
      draft,
    })
    if (!lasts()) return
    ends(reply?.success ? undefined : entered())
    // Once the values are recorded the form stays closed, so that an impatient tap records them no second time.
    if (reply?.success) return service('UI').ShowAlert('Your biometric was reported!', undefined, () => isInView() && leave())
    sending = false
  }
}

/** Back is not to lead into a form that has been sent. */
function leave() {
  if (navigation.trail()[1] === 'app.addbiometric') navigation.back()
  else void navigation.go('app.addbiometric', {}, { reload: true, replace: true })
}
