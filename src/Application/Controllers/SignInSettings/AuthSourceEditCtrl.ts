/*
 * Edits one identity provider in a form that a load fills, and saves it in one step with its
 * metadata and filter rows. The route decides whether the source is new and who owns it, and the
 * owner goes with each request. After a save the metadata entry is reset; a new source also
 * announces its name and returns to the list.
 */
import { reactive } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { AuthSource } from '#contract/Auth'
import type { EditedSource } from '#contract/SSO'
import { broadcast } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { currentOwner } from './owner'

/** One identity provider. A new one comes from the server too, with the name that stands in its addresses. */
export default function AuthSourceEditCtrl() {
  const { AuthSourceOwnerType, home } = currentOwner()
  const isNew = navigation.current.name === `${home}.create`
  const { authSourceID = '' } = stateParams<{ authSourceID: string }>()
  const isInView = useInView()

  const load = useLoad('CompanySettings\\SSO\\GetAuthSource', {
    params: () => ({ AuthSourceOwnerType, authSourceID: isNew ? 'new' : authSourceID }),
    show({ AuthSource, ExistingMetaData }) {
      screen.ExistingMetaData = ExistingMetaData
      form.receive(AuthSource)
    },
  })

  const form = useForm<AuthSource>({
    // A new source has nothing stored under an ID yet, so no request is made for it.
    read: async () =>
      isNew ? undefined : (await readStep('CompanySettings\\SSO\\GetAuthSource', { AuthSourceOwnerType, authSourceID })).AuthSource,
    recordIn: (payload) => (payload as EditedSource).AuthSource,
    async save(authSource, { draft }): Promise<AuthSource> {
      // For an existing source, replacement metadata go along only while `ShowMetaData` is on, so
      // text left in a closed panel isn't sent. A new source sends them in any case.
      const ReplacementMetaData = isNew || screen.ShowMetaData ? screen.idp.ReplacementMetaData : undefined
      const params = { AuthSourceOwnerType, authSource, ReplacementMetaData, CyberFilters: await screen.cyberFilterCtrl.rowsToSave?.() }
      const saved = await saveStep('CompanySettings\\SSO\\SaveAuthSource', params, { draft, changes: ['authSourcesChanged'] })
      screen.ExistingMetaData = saved.ExistingMetaData
      return saved.AuthSource
    },
    onSaved({ ProviderName = '' }) {
      // Without this the next save could send the same metadata again, and the condition given to
      // `keepEntries` would stay true.
      Object.assign(screen, { ShowMetaData: false, idp: { ReplacementMetaData: '' } })
      screen.cyberFilterCtrl.refresh?.()
      // Whoever has left the screen while the save ran isn't pulled back to the list.
      if (!isNew || !isInView()) return
      broadcast('authSourceCreated', ProviderName)
      void navigation.go(home, {}, { replace: true })
    },
  })

  const screen = reactive({
    AuthSourceOwnerType,
    isNew,
    form,
    load,
    ShowMetaData: false,
    ExistingMetaData: undefined as string | undefined,
    idp: { ReplacementMetaData: '' },
    cyberFilterCtrl: {} as CyberFilterControl,
    BackHome: () => navigation.go(home),
  })
  keepEntries(() => !!screen.idp.ReplacementMetaData)
  // Started last, since `show` writes to both `form` and `screen`.
  void load.load()
  return screen
}
