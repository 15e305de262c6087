import { askOnlyWhatIsAnswered } from '#app/Services/MobileUnifyAPI/unconfirmed'
import { holdBefore, lacksDetails } from '#app/Services/MobileUX/holds'
import { consoleTasks } from '#contract/Dashboard'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { settings } from '#settings'

const openWords = ['logout', 'upgrade', 'login', 'error', 'inactive']

/** Whether nobody need be signed in for the screen of this path. */
export const opensToAll = (path: string) => openWords.some((word) => path.includes(word))

/** Cards of the dashboard lead here for what is done in the console; no screen has these addresses. */
const onTheWebsite: Record<string, [request: string, title: string]> = {
  '/chapprove/': ['Please complete challenge approvals on our website at', consoleTasks.challenge],
  '/reviewactivityfile/': ['Please review your activity file on our website at', consoleTasks.activityFile],
}

/** Watches every change of the address: without a session all ways lead to the log-in, with one none does. */
export function installLoginGuard() {
  on('pathChange', guardPath)
  void guardPath(navigation.current.path)
}

/** Whatever leads elsewhere, a member stays with what is outstanding. */
export function installHolds() {
  navigation.guard(({ name }) => {
    const hold = holdBefore(name)
    return hold ? navigation.href(hold)! : true
  })
  askOnlyWhatIsAnswered(() => !!root.RootData?.Individual?.NeedsConfirmation)
}

export async function guardPath(path: string) {
  const handle = await service('KvCookies').mobileLoadAndGetKey('s')
  if (!handle) {
    if (path && !opensToAll(path)) open('/login//')
    return
  }
  const task = onTheWebsite[path]
  if (task) service('UI').ShowAlert(`${task[0]} ${settings.webAppHost}.`, task[1])

  const individual = root.RootData?.Individual
  if (!individual || !path.includes('login') || lacksDetails()) return
  open(individual.NeedsConfirmation ? '/needs-confirmation' : '/dashboard/')
  if (!individual.NeedsConfirmation) service('MobileUX').SetupDynamicMenuItems()
}

function open(path: string) {
  navigation.startAnew({ disableAnimate: true })
  service('MiniCache').Flush()
  void navigation.goToPath(path)
}
