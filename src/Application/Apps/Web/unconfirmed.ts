import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { askOnlyWhatIsAnswered } from '#app/Services/MobileUnifyAPI/unconfirmed'
import { menuKey } from '#app/Services/Portal/context'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** The way out is in the account. */
const openScreens = /^(custom)?login$|^app\.(needsconfirmation|account|help|privacypolicy|\w*termsofservice)$/

const mustConfirm = () => !!root.RootData?.RealIndividual?.NeedsConfirmation

/** Until the address is confirmed the server answers little, and every other screen leads to the one that says so. */
export function holdUnconfirmed() {
  const isHeld = (name: string) => mustConfirm() && !openScreens.test(name)
  const goOn = () => {
    const waits = navigation.current.name === 'app.needsconfirmation'
    if (waits && root.RootData && !mustConfirm()) void navigation.go('app.route', { firsttime: '1' }, { replace: true })
  }
  navigation.guard(({ name }) => {
    if (!isHeld(name)) return true
    // The mail may have been answered in another window.
    void service('Menu').get(menuKey(), { aside: true })
    return navigation.href('app.needsconfirmation')!
  })
  // The answer may be faster than the screen.
  on('viewEnter', goOn)
  on('rootDataReady', () => {
    goOn()
    if (!isHeld(navigation.current.name)) return
    void navigation.go('app.needsconfirmation', {}, { replace: true })
    // The screen to be left loads on this same event, and would tell of a failure.
    queueMicrotask(beginContext)
  })
  askOnlyWhatIsAnswered(mustConfirm)
}
