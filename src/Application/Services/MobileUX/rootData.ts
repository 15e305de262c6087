import { local } from '#app/Apps/Local'
import { may } from '#app/Utility/may'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { makeDataLayer } from '#platform/tag-manager'

declare module '#framework/root' {
  interface Root {
    /** The signed-in context has been asked for in vain. */
    contextIsMissing?: boolean
  }
}

export function SetupDynamicMenuItems(callback?: () => void) {
  root.contextIsMissing = false
  void service('Menu')
    .get('kestrova')
    .finally(() => {
      root.contextIsMissing = !root.RootData?.Individual
      // Otherwise the page's set-up takes the mask down.
      if (root.contextIsMissing) service('UI').HideMask()
      const record = signedInPerson()
      const dataLayer = makeDataLayer()
      if (record) dataLayer.push(record)
      callback?.()
    })
}

/** The employer may have opened a closed account again since it was loaded. */
export async function renewClosedAccount() {
  if (root.RootData?.Individual?.EligibleAndActive === false) await service('Menu').get('kestrova', { aside: true })
}

/** For the tag manager: who is signed in, whomever the app acts for. */
function signedInPerson() {
  const { RealIndividual: person, Branding, isDevDb } = root.RootData ?? {}
  if (!person) return
  return {
    EmployeeID: person.EmployeeID,
    EmployerID: person.EmployerID,
    PartnerID: person.PartnerID,
    EmployeeName: person.FullName,
    EmployeeFirstName: person.FirstName,
    EmployeeLastName: person.LastName,
    EmployeeEmail: person.Email,
    BrandingName: Branding?.Name,
    IsAdmin: may('signedIn', 'org-admin'),
    EmployerName: person.EmployerName,
    EmployerStatus: person.EmployerStatus,
    IsDevDB: isDevDb,
    IsKestrovaAdmin: may('signedIn', 'kestrova-admin'),
    MobileAppVersion: local.CurrentVersion,
    Platform: root.platform,
  }
}
