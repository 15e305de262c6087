import { reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { actAs } from '#app/Services/Portal/actAs'
import { refreshOrgIndividuals, refreshOrgs, searchIndividuals } from '#app/Services/Portal/people'
import { utility } from '#app/Utility'
import { httpAddress } from '#app/Utility/addresses'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { appLauncher } from '#platform/app-launcher'
import { inShell } from '#platform/facility'
import { googleSignIn } from '#platform/google-sign-in'
import { hasPlugin } from '#platform/plugins'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'
import { seesAdminScreen } from './access'
import { dropCheckin } from './dropCheckin'
import { restartOn, updateFrom } from './hosts'

/** Our staff's tools on the phone. */
export default function AdminCtrl() {
  const vm = reactive({
    employee: '',
    employer: '',
    APIServerDomain: root.APIServerDomain ?? settings.apiOrigin,
    manifestHostname: settings.defaultUpdateHost,
    urlscheme: '://',
    goto: '',
    deeplink: '',
    gpluscert: '',
    extra: false,
  })
  let entered = false
  onContext(start)

  return {
    vm,
    APIServerChoices: settings.APIServerChoices,
    getManifestHosts: () => settings.hostChoices,
    getOrgResults: refreshOrgs,
    getEmployeeResults: (searchText: string) => searchIndividuals({ orgID: vm.employer, searchText }),
    refreshOrgIndividuals,
    Spoof: (org?: unknown) => actAs(org === true ? { organization: vm.employer } : { individual: vm.employee }),
    ReturnFromSpoofing,
    changeAPIDomain: () => restartOn(vm.APIServerDomain),
    updateAppFromInstance: () => service('UI').masked(() => updateFrom(vm.manifestHostname)),
    ReloadHTML: () => navigation.openPage('/'),
    TestURLScheme: () => appLauncher.open(vm.urlscheme).catch((error: unknown) => utility.Error(error)),
    GoToRoute: () => service('PageServ').GoTo(vm.goto),
    GoToPage: () => openPage(vm.goto),
    DeepLink: () => root.deepLink?.({ url: vm.deeplink }),
  }

  function start() {
    if (!seesAdminScreen()) return void navigation.go('app.dashboard', {}, { reload: true, replace: true })
    if (!entered) void enter()
    entered = true
    void init()
  }

  /** Each visit forgets what the app holds of the member. */
  async function enter() {
    navigation.clearCache()
    navigation.nextViewOptions({ disableBack: true })
    service('MiniCache').Flush()
    // The store reports its own failures.
    void dropCheckin().catch(() => {})
    vm.manifestHostname = (await Kestrova.LocalStorage.getItem('ManifestHostname')) ?? vm.manifestHostname
  }

  async function init() {
    vm.gpluscert = hasPlugin('GoogleSignIn') ? await googleSignIn.certificateFingerprint().catch(String) : 'Google Plus Plugin not found!'
  }
}

async function ReturnFromSpoofing() {
  const { Individual, RealIndividual } = root.RootData ?? {}
  if (Individual?.SpoofedByAdmin && RealIndividual) await actAs({ individual: RealIndividual.EmployeeID })
}

/** In the shell's own view a page would reach the device's plugins. */
function openPage(typed: string) {
  const address = httpAddress(typed.trim())
  if (!address) {
    utility.Error('The page has no http or https address.')
    service('UI').ShowAlert('Please enter a whole address that begins with http:// or https://.')
  } else if (inShell()) openInBrowser(address)
  else navigation.openPage(address)
}
