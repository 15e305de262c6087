/*
 * Lists the identity providers of the current owner and leads to the pages that create and edit
 * them. It loads at setup and whenever sources change, and refreshes when its own screen is
 * entered. Since it stays in place around those pages, it learns of their results through events.
 */
import { reactive } from 'vue'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { AuthSource } from '#contract/Auth'
import type { SSOFile } from '#contract/SSO'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { currentOwner } from './owner'

type SourceID = AuthSource['AuthSourceID']

/** The identity providers of an organisation or of a partner. */
export default function AuthSourcesCtrl() {
  // Read once at setup, so requests and routes keep to the same owner.
  const { AuthSourceOwnerType, home } = currentOwner()
  const list = useLoad('CompanySettings\\SSO\\GetAuthSources', {
    params: () => ({ AuthSourceOwnerType }),
    mask: false,
    show: ({ authSources }) => void (screen.authSources = authSources),
  })
  const screen = reactive({
    list,
    home,
    authSources: undefined as AuthSource[] | undefined,
    viewMeta: false as string | false,
    messagegood: '',

    CreateNew: () => navigation.go(`${home}.create`),
    EditAuthSource: (authSourceID: SourceID) => navigation.go(`${home}.edit`, { authSourceID }),
    DownloadSSOFile: (authSourceID: SourceID, file: SSOFile) =>
      service('UnifyAPI').RequestDownload('CompanySettings\\SSO\\DownloadSSOFile', {
        AuthSourceOwnerType,
        authSourceID: authSourceID!,
        file,
        outputformat: 'file',
      }),
  })

  on('authSourcesChanged', list.load)
  on('authSourceCreated', (name) => (screen.messagegood = `“${name}” has been created.`))
  // A source's page shows inside this one, which stays around it.
  on('viewEnter', (state) => {
    // Returning home keeps the message, so the news of a created source is still there after its
    // editor closes. Entering another screen clears it.
    if (state === home) void list.refresh()
    else screen.messagegood = ''
  })
  void list.load()
  return screen
}
