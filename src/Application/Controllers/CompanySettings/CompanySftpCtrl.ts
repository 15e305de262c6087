/*
 * Shows the SFTP user and creates it, adds keys to it and removes them. One reactive screen object
 * is provided to the nested setup step, so both pages work on the same entries and user. After a
 * successful change the user is loaded again instead of being patched locally.
 */
import { inject, provide, reactive, watchEffect, type InjectionKey } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { SftpUser } from '#contract/CompanySettings'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'

const key: InjectionKey<ReturnType<typeof CompanySftpCtrl>> = Symbol('sftp')

/** For the setup step, which is drawn inside the SFTP page. */
export const useSftp = () => inject(key)!

/** The organisation's one SFTP user, and its keys. */
export default function CompanySftpCtrl() {
  // The callback uses screen, which is declared further down; this works because loading starts
  // after that declaration.
  const lookup = useLoad('CompanySettings\\Sftp\\GetUser', {
    show: ({ awsUser }): void => void Object.assign(screen, { awsUser, rdy: true }),
  })
  const draft = createDraft()
  const findOut = lookup.refresh

  const screen = reactive({
    lookup,
    awsUser: null as SftpUser | null,
    rdy: false,
    data: { sshkey: '', newsshkey: '' },
    tablist: { settings: { index: 0 }, files: { index: 1 } },
    active: 0,

    NextPage: () => navigation.go('app.companysettings.sftp.pagetwo'),

    async CreateUser(): Promise<void> {
      const reply = await maskedCall('CompanySettings\\Sftp\\CreateUser', { sshkey: screen.data.sshkey }, { draft, findOut })
      if (!reply?.success) return
      // Cleared after a success alone, so a failed call leaves the key in its field.
      screen.data.sshkey = ''
      await lookup.load()
    },

    async AddKeyToUser(): Promise<void> {
      // Blank text ends here without a call; any other key is sent as typed, with its surrounding
      // spaces.
      if (!screen.data.newsshkey.trim()) return
      const reply = await maskedCall('CompanySettings\\Sftp\\AddKey', { sshkey: screen.data.newsshkey }, { draft, findOut })
      if (!reply?.success) return
      screen.data.newsshkey = ''
      await lookup.load()
    },

    async RemoveKey(sshPublicKeyId: string): Promise<void> {
      const reply = await maskedCall('CompanySettings\\Sftp\\RemoveKey', { sshPublicKeyId }, { findOut })
      if (reply?.success) await lookup.load()
    },
  })
  provide(key, screen)
  service('UITabs').setTabs(screen)
  onContext(() => void lookup.load())

  // With a user there is nothing to set up, however one came to that step.
  watchEffect(() => {
    // The effect tracks awsUser, so it also runs when a load brings in a user while the setup step
    // is open, as after CreateUser.
    if (screen.awsUser && navigation.current.name === 'app.companysettings.sftp.pagetwo')
      void navigation.go('app.companysettings.sftp', {}, { replace: true })
  })
  return screen
}
